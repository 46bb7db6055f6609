namespace Mox.Actions;

/// <summary>The action record made from a table row.</summary>
public class ActionConfigData : BaseActionConfigData
{
    /// <summary>One sound name, or two joined by ";": the second when the action hits a target.</summary>
    public string? ActionAudioName;

    public ActionConfigData(ActionConfig cfg)
    {
        Id = cfg.Id;
        (ActionEffect, ActionEffectFrames) = (cfg.ActionEffect, cfg.ActionEffectFrames);
        AniName = OriginalAniName = cfg.AniName?.ToLowerInvariant();
        (BlendMode, Enable, Equip, Group, Layer) = (cfg.BlendMode, cfg.Enable, cfg.Equip, cfg.Group, cfg.Layer);
        (NoFolCrossfade, NoPreCrossfade) = (cfg.NoFolCrossfade, cfg.NoPreCrossfade);
        (OnlyBone, OnlyBoneWhenMove, OnlyBreakBone) = (cfg.OnlyBone, cfg.OnlyBoneWhenMove, cfg.OnlyBreakBone);
        (Speed, Type, Velocity, WrapMode) = (cfg.Speed, cfg.Type, cfg.Velocity, cfg.WrapMode);
        (FootEffectIds, FootPlayPer) = (cfg.FootEffectId, cfg.FootPlayPer);
        BaseSpeed = ((Vector3)cfg.Velocity).Length();
        (MinSpeedPer, MaxSpeedPer) = (0.1f, 2);
        ActionAudioName = cfg.Audios;
    }
}
