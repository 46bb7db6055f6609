namespace Mox.Actions;

/// <summary>The action record made from a table row.</summary>
public class ActionConfigData : BaseActionConfigData
{
    /// <summary>One sound name, or two joined by ";": the second when the action hits a target.</summary>
    public string? ActionAudioName;

    public ActionConfigData(ActionConfig cfg)
    {
        Id = cfg.Id;
        AniName = OriginalAniName = cfg.AniName?.ToLowerInvariant();
        Type = cfg.Type;
        Group = cfg.Group;
        Equip = cfg.Equip;
        Enable = cfg.Enable;
        Layer = cfg.Layer;
        BlendMode = cfg.BlendMode;
        WrapMode = cfg.WrapMode;
        Speed = cfg.Speed;
        Velocity = cfg.Velocity;
        NoPreCrossfade = cfg.NoPreCrossfade;
        NoFolCrossfade = cfg.NoFolCrossfade;
        OnlyBone = cfg.OnlyBone;
        OnlyBoneWhenMove = cfg.OnlyBoneWhenMove;
        OnlyBreakBone = cfg.OnlyBreakBone;
        ActionEffect = cfg.ActionEffect;
        ActionEffectFrames = cfg.ActionEffectFrames;
        FootPlayPer = cfg.FootPlayPer;
        FootEffectIds = cfg.FootEffectId;
        BaseSpeed = ((Vector3)cfg.Velocity).Length();
        MinSpeedPer = 0.1f;
        MaxSpeedPer = 2;
        ActionAudioName = cfg.Audios;
    }
}
