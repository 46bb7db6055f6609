namespace JqClient.Config;

/// <summary>The part of a skill's row that a running cast needs. It is a struct, so that delayed calls keep their own copy.</summary>
public struct BaseSkillStateConfigData
{
    public uint[]? ActionId, CompleteTrigger, CreationTemplate, EffectIds, NextSkillId, RequireBuffIds, RequireSkillId, TriggerEndFrame,
        TriggerSkillId, TriggerStartFrame;
    public float[]? ActionListTime, CreationAngle, CreationDelayTime, EffectTimes;
    public float ActionTime, CameraChangeDelay, CameraChangeLast, EffectArea, EnduCost, InvincibleDelayTime, InvincibleStateTime,
        NoBreakTime, NoMoveTime, NoSkillTime, PauseSpeed, PauseStartTime, PauseTime, TargetDistance, TargetVerticalAngle,
        CameraChangeSpeed;
    public string? AniName;
    public uint ColliderAfterSkill, ColliderOnSkill, ComboSkillId, CreationNumber, HitSkillId, HurtTemplate, Id, InvincibleState,
        MouseChangeDir, SelectAreaType, StartPoint;
    public Zr.Game.Vector3[]? CreationInitialOffset;
    public bool ForceCast, HideShieldSlot, IsHideUi, IsTouchCast, NoBreakAction, NoRotation, NoShootAfterCast, RotationCrossFade,
        ShowMessageOnBreak, IsRotating, IsSkeletonCollision;
    public string[]? TriggerKey;
    public Zr.Game.Vector3 CameraOffset;

    public static BaseSkillStateConfigData Of(SkillConfig cfg)
    {
        object data = new BaseSkillStateConfigData();
        DataMembers.Copy(cfg, data);
        return (BaseSkillStateConfigData)data;
    }
}
