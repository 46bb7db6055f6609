namespace Mox.Engine;

// Which actions each model has.
partial class GameDataMgr
{
    public static Dictionary<string, Dictionary<uint, BaseActionConfigData>>? actionList;

    /// <summary>For each model, the actions that play the same clip as an earlier action; null if there are none.</summary>
    public Dictionary<uint, List<BaseActionConfigData>?> animationRepeats = [];

    /// <summary>Builds the actions of all models from the action table, once.</summary>
    public static void CreateActionDict()
    {
        if (actionList != null) return;
        actionList = [];
        Singletons.OnReset(() => actionList = null);
        foreach (var row in ActionConfig.All)
        {
            if (row.IsUI == 1) continue;
            var data = new ActionConfigData(row);
            var key = AnimationUtil.GetActionType(row.Type, row.Group, row.Equip);
            foreach (var model in row.ModelId)
            {
                if (!actionList.TryGetValue(model, out var actions)) actionList[model] = actions = [];
                if (!actions.TryAdd(key, data))
                    LogUtils.Error($"the table Action has two rows for the model '{model}' with the same type ({row.Type}), group and equipment");
            }
        }
    }

    /// <summary>The model's actions by key, shared by all its units; null if it has none.</summary>
    public static Dictionary<uint, BaseActionConfigData>? GetActionDicForModleId(string modleId)
    {
        CreateActionDict();
        if (actionList!.TryGetValue(modleId, out var actions)) return actions;
        LogUtils.Warn($"the table Action has no rows for the model '{modleId}'");
        return null;
    }

    public static Dictionary<string, Dictionary<uint, BaseActionConfigData>> GetAllActionDict()
    {
        CreateActionDict();
        return actionList!;
    }

    public static void ClearActionDict() => actionList = null;

    /// <summary>Rebuilds the actions, if they have been built before.</summary>
    public static void ResetActionDict()
    {
        if (actionList == null) return;
        actionList = null;
        CreateActionDict();
    }
}
