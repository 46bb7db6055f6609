namespace Mox.Actions;

public class ActionConfigData : BaseActionConfigData
{
    /// <summary>The name of the action's sound, or two names joined by ";": the second sound plays when the action hits a target.</summary>
    public string? ActionAudioName;

    public ActionConfigData(ActionConfig cfg)
    {
        DataMembers.Copy(cfg, this);
        AniName = OriginalAniName = AniName?.ToLowerInvariant();
        FootEffectIds = cfg.FootEffectId;
        BaseSpeed = ((Vector3)cfg.Velocity).Length();
        MinSpeedPer = 0.1f;
        MaxSpeedPer = 2;
        ActionAudioName = cfg.Audios;
    }
}
