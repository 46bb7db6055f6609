using ActionDict = System.Collections.Generic.Dictionary<uint, JqClient.Actions.BaseActionConfigData>;

namespace JqClient.Utils;

/// <summary>Finds the record and the clip of an action type, and works on that clip. Nothing happens if the model lacks the action.</summary>
public static partial class AnimationUtil
{
    /// <summary>The key under which an action's record is stored. No two records share a key as long as group and equipment stay below 100.</summary>
    public static uint GetActionType(uint actionType, uint actionGruop, uint actionEquip) =>
        actionType == 0 || actionGruop == 0 && actionEquip == 0 ? actionType : actionType * 10000 + actionGruop * 100 + actionEquip;

    /// <summary>
    /// The key of the most specific record: one for this group and equipment, then one for the equipment, for the group, or for any unit. 0 if there
    /// is none.
    /// </summary>
    public static uint GetActionType(uint actionType, string? modelId, uint actiongroup, uint actionEquip, ActionDict? dic)
    {
        if (dic == null)
        {
            LogUtils.Debug($"the table Action has no rows for the model '{modelId}'");
            return 0;
        }
        if (actionType == 0) return 0;
        foreach (var (group, equip) in (ReadOnlySpan<(uint, uint)>)[(actiongroup, actionEquip), (0, actionEquip), (actiongroup, 0), (0, 0)])
            if (GetActionType(actionType, group, equip) is var key && dic.ContainsKey(key)) return key;
        return 0;
    }

    /// <summary>The state of the record's clip on this model. If the record has its own copy of the clip, the state of that copy.</summary>
    public static AnimState? StateOf(AnimationPlayer? ani, BaseActionConfigData? cfg) =>
        ani.Alive() && cfg != null && !string.IsNullOrEmpty(cfg.AniName) ? ani[cfg.GetAnimClipName()] ?? ani[cfg.AniName] : null;

    internal static BaseActionConfigData? Find(uint actionType, string? modelId, uint group, uint equip, ActionDict? dic) =>
        GetActionType(actionType, modelId, group, equip, dic) is not 0 and var key ? dic![key] : null;

    /// <summary>The records that use the same clip as an earlier record of the model.</summary>
    public static IEnumerable<BaseActionConfigData> Repeats(ActionDict dic)
    {
        var seen = new HashSet<string>();
        foreach (var cfg in dic.Values)
            if (!string.IsNullOrEmpty(cfg.OriginalAniName) && !seen.Add(cfg.OriginalAniName)) yield return cfg;
    }

    /// <summary>The name of a layer's empty clip. Only the layers that have one can fade out.</summary>
    internal static string? EmptyClipOf(uint layer) => layer switch { 4 => "layer4", 5 => "layer5", 6 => "layer6", _ => null };

    public static void AddEmptyAnimationClip(AnimationPlayer animationComponent, string name, int layer)
    {
        var state = animationComponent[name] ?? animationComponent.AddClip(new Clip { Name = name, Wrap = WrapMode.Once }, name);
        state.Layer = layer;
        state.Wrap = WrapMode.Once;
    }

    /// <summary>A line of text for each action that plays, for debugging.</summary>
    public static List<string> GetPlayAnimation(AnimationPlayer? ani, ActionDict? dic)
    {
        var lines = new List<string>();
        if (dic == null) return lines;
        foreach (var cfg in dic.Values)
            if (StateOf(ani, cfg) is { Enabled: true } s)
                lines.Add(FormattableString.Invariant($"{s.Name} w {s.Weight} ly {s.Layer} t {s.Time} s {s.Speed}"));
        return lines;
    }
}
