namespace JqClient.Config;

/// <summary>What a running cast needs of its skill's row. A value: delayed calls keep their own copy.</summary>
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

    public static BaseSkillStateConfigData Of(SkillConfig cfg) => new()
    {
        ActionId = cfg.ActionId, ActionListTime = cfg.ActionListTime, ActionTime = cfg.ActionTime, AniName = cfg.AniName,
        CameraChangeDelay = cfg.CameraChangeDelay, CameraChangeLast = cfg.CameraChangeLast, ColliderAfterSkill = cfg.ColliderAfterSkill,
        ColliderOnSkill = cfg.ColliderOnSkill, ComboSkillId = cfg.ComboSkillId, CompleteTrigger = cfg.CompleteTrigger,
        CreationAngle = cfg.CreationAngle, CreationDelayTime = cfg.CreationDelayTime, CreationInitialOffset = cfg.CreationInitialOffset,
        CreationNumber = cfg.CreationNumber, CreationTemplate = cfg.CreationTemplate, EffectArea = cfg.EffectArea,
        EffectIds = cfg.EffectIds, EffectTimes = cfg.EffectTimes, EnduCost = cfg.EnduCost, ForceCast = cfg.ForceCast,
        HideShieldSlot = cfg.HideShieldSlot, HitSkillId = cfg.HitSkillId, HurtTemplate = cfg.HurtTemplate, Id = cfg.Id,
        InvincibleDelayTime = cfg.InvincibleDelayTime, InvincibleState = cfg.InvincibleState,
        InvincibleStateTime = cfg.InvincibleStateTime, IsHideUi = cfg.IsHideUi, IsTouchCast = cfg.IsTouchCast,
        MouseChangeDir = cfg.MouseChangeDir, NextSkillId = cfg.NextSkillId, NoBreakAction = cfg.NoBreakAction,
        NoBreakTime = cfg.NoBreakTime, NoMoveTime = cfg.NoMoveTime, NoRotation = cfg.NoRotation,
        NoShootAfterCast = cfg.NoShootAfterCast, NoSkillTime = cfg.NoSkillTime, PauseSpeed = cfg.PauseSpeed,
        PauseStartTime = cfg.PauseStartTime, PauseTime = cfg.PauseTime, RequireBuffIds = cfg.RequireBuffIds,
        RequireSkillId = cfg.RequireSkillId, RotationCrossFade = cfg.RotationCrossFade, SelectAreaType = cfg.SelectAreaType,
        ShowMessageOnBreak = cfg.ShowMessageOnBreak, StartPoint = cfg.StartPoint, TargetDistance = cfg.TargetDistance,
        TargetVerticalAngle = cfg.TargetVerticalAngle, TriggerEndFrame = cfg.TriggerEndFrame, TriggerKey = cfg.TriggerKey,
        TriggerSkillId = cfg.TriggerSkillId, TriggerStartFrame = cfg.TriggerStartFrame, IsRotating = cfg.IsRotating,
        IsSkeletonCollision = cfg.IsSkeletonCollision, CameraChangeSpeed = cfg.CameraChangeSpeed, CameraOffset = cfg.CameraOffset,
    };
}
