using ActionDict = System.Collections.Generic.Dictionary<uint, JqClient.Actions.BaseActionConfigData>;

namespace JqClient.Utils;

// Operations on the clip of an action type. Methods that return a record return the one they found.
public static partial class AnimationUtil
{
    /// <summary>The ways to start a clip: fading it in from its start, showing it at once, or changing its weight.</summary>
    public const int CrossFadeMode = 1, PlayMode = 2, BlendMode = 3;

    const float LeastWeight = 0.01f;

    public static BaseActionConfigData? Play(uint actionType, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId,
        ActionDict? dic, int type, float fadeTime, float targetWeight)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is not { } state) return null;
        switch (type)
        {
            case CrossFadeMode:
                state.Time = 0;
                ani!.CrossFade(state.Name, fadeTime);
                break;
            case PlayMode:
                ani!.Stop(state.Name);
                ani.Play(state.Name);
                break;
            case BlendMode:
                ani!.Blend(state.Name, targetWeight, fadeTime);
                break;
        }
        return cfg;
    }

    public static BaseActionConfigData? Stop(
        uint actionType, AnimationPlayer? ani, string? modelId, ActionDict? dic, uint actionGroup, uint actionEquipId)
    {
        if (Find(actionType, modelId, actionGroup, actionEquipId, dic) is not { } cfg) return null;
        if (StateOf(ani, cfg) is { } state) ani!.Stop(state.Name);
        else LogMissingClip(cfg, modelId, actionGroup);
        return cfg;
    }

    /// <summary>Fades the action's layer out by fading the layer's empty clip in.</summary>
    public static void FadeOut(
        uint actionType, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId, ActionDict? dic, float time)
    {
        if (Find(actionType, modelId, actionGroup, actionEquipId, dic) is { } cfg && EmptyClipOf(cfg.Layer) is { } empty)
            ani.OrNull()?.CrossFade(empty, time);
    }

    public static bool CheckCrossFade(uint actionType, string? modelId, ActionDict? dic, uint actionGroup, uint actionEquipId, bool fadeIn) =>
        Find(actionType, modelId, actionGroup, actionEquipId, dic) is { } cfg && !(fadeIn ? cfg.NoPreCrossfade : cfg.NoFolCrossfade);

    /// <param name="enable">False restores the speed in the clip's record.</param>
    public static void Pause(uint actionType, string? modelId, bool enable, float speed, AnimationPlayer? ani, ActionDict? dic,
        uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Speed = enable ? Usable(speed) : cfg!.Speed;
    }

    public static BaseActionConfigData? SetSpeed(
        uint actionType, string? modelId, float speed, AnimationPlayer? ani, ActionDict? dic, uint actionGroup, uint actionEquipId)
    {
        if (Find(actionType, modelId, actionGroup, actionEquipId, dic) is not { } cfg) return null;
        if (StateOf(ani, cfg) is { } state) state.Speed = Usable(speed);
        else LogMissingClip(cfg, modelId, actionGroup);
        return cfg;
    }

    static float Usable(float speed) => float.IsNaN(speed) || float.IsPositiveInfinity(speed) ? 1 : speed;

    public static BaseActionConfigData? SetWeight(
        uint actionType, float weight, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId, ActionDict? dic)
    {
        if (Find(actionType, modelId, actionGroup, actionEquipId, dic) is not { } cfg) return null;
        if (StateOf(ani, cfg) is { } state) state.Weight = weight < LeastWeight ? 0 : Math.Min(weight, 1);
        else LogMissingClip(cfg, modelId, actionGroup);
        return cfg;
    }

    public static BaseActionConfigData? SetTime(
        uint actionType, string? modelId, float time, AnimationPlayer? ani, ActionDict? dic, uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Time = time;
        return cfg;
    }

    public static bool CheckIsPlay(
        uint actionType, string? modelId, AnimationPlayer? ani, ActionDict? dic, uint actionGroup, uint actionEquipId)
    {
        if (Find(actionType, modelId, actionGroup, actionEquipId, dic) is not { } cfg) return false;
        if (!ani.Alive()) LogMissingClip(cfg, modelId, actionGroup);
        return StateOf(ani, cfg) is { Enabled: true };
    }

    /// <summary>How many seconds the action's clip takes from start to end at its current speed.</summary>
    public static float GetAnimationTime(
        uint actiontype, string? modelId, uint actionGroup, BaseActionConfigData? actionCfg, AnimationPlayer? ani)
    {
        if (StateOf(ani, actionCfg) is { } state) return state.Speed == 0 ? state.Length : state.Length / state.Speed;
        if (actionCfg != null && ani.Alive()) LogMissingClip(actionCfg, modelId, actionGroup);
        return 0;
    }

    static void LogMissingClip(BaseActionConfigData cfg, string? modelId, uint group) =>
        LogUtils.Debug($"the model '{modelId}' has no clip '{cfg.AniName}' for the action {cfg.Key} of group {group}");
}
