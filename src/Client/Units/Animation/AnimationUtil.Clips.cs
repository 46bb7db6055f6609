
namespace JqClient.Utils;

public static partial class AnimationUtil
{
    /// <param name="type">1 fades in from the clip's start, 2 plays at once, 3 moves the weight to targetWeight.</param>
    public static BaseActionConfigData? Play(uint actionType, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId,
        Dictionary<uint, BaseActionConfigData>? dic, int type, float fadeTime, float targetWeight)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is not { } state) return null;
        switch (type)
        {
            case 1: state.Time = 0; ani!.CrossFade(state.Name, fadeTime); break;
            case 2: ani!.Stop(state.Name); ani.Play(state.Name); break;
            case 3: ani!.Blend(state.Name, targetWeight, fadeTime); break;
        }
        return cfg;
    }

    public static BaseActionConfigData? Stop(uint actionType, AnimationPlayer? ani, string? modelId, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) ani!.Stop(state.Name);
        else if (cfg != null) LogUtils.Debug($"停止{actionType}的动作资源找不到!!!! actionGroup= {actionGroup},modelId= {modelId}");
        return cfg;
    }

    /// <summary>Fades the action's layer out by fading the layer's empty clip in.</summary>
    public static void FadeOut(uint actionType, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId, Dictionary<uint, BaseActionConfigData>? dic, float time)
    {
        var layer = Find(actionType, modelId, actionGroup, actionEquipId, dic)?.Layer switch { 4 => "layer4", 5 => "layer5", 6 => "layer6", _ => null };
        if (layer != null && ani.Alive()) ani.CrossFade(layer, time);
    }

    public static bool CheckCrossFade(uint actionType, string? modelId, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId, bool fadeIn) =>
        Find(actionType, modelId, actionGroup, actionEquipId, dic) is { } cfg && !(fadeIn ? cfg.NoPreCrossfade : cfg.NoFolCrossfade);

    public static void Pause(uint actionType, string? modelId, bool enable, float speed, AnimationPlayer? ani, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Speed = enable ? Sound(speed) : cfg!.Speed;
    }

    public static BaseActionConfigData? SetSpeed(uint actionType, string? modelId, float speed, AnimationPlayer? ani, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Speed = Sound(speed);
        else if (cfg != null) LogUtils.Debug($"设置速度的{actionType}动作资源找不到!!!! actionGroup= {actionGroup},modelId= {modelId}");
        return cfg;
    }

    static float Sound(float speed) => float.IsNaN(speed) || float.IsPositiveInfinity(speed) ? 1 : speed;

    public static BaseActionConfigData? SetWeight(uint actionType, float weight, AnimationPlayer? ani, string? modelId, uint actionGroup, uint actionEquipId, Dictionary<uint, BaseActionConfigData>? dic)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Weight = weight < 0.01f ? 0 : Math.Min(weight, 1);
        else if (cfg != null) LogUtils.Debug($"modelId={modelId}的{cfg.AniName}动作不存在 , actionType= {actionType}, actionGroup= {actionGroup}");
        return cfg;
    }

    public static BaseActionConfigData? SetTime(uint actionType, string? modelId, float time, AnimationPlayer? ani, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId)
    {
        var cfg = Find(actionType, modelId, actionGroup, actionEquipId, dic);
        if (StateOf(ani, cfg) is { } state) state.Time = time;
        return cfg;
    }

    public static bool CheckIsPlay(uint actionType, string? modelId, AnimationPlayer? ani, Dictionary<uint, BaseActionConfigData>? dic, uint actionGroup, uint actionEquipId) =>
        StateOf(ani, Find(actionType, modelId, actionGroup, actionEquipId, dic)) is { Enabled: true };

    /// <summary>How long one pass takes at the speed of now.</summary>
    public static float GetAnimationTime(uint actiontype, string? modelId, uint actionGroup, BaseActionConfigData? actionCfg, AnimationPlayer? ani) =>
        StateOf(ani, actionCfg) is { } state ? state.Speed == 0 ? state.Length : state.Length / state.Speed : 0;
}
