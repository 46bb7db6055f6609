using JqClient.Expression;
using Mox.Expression;

namespace Mox.Engine;

// The faces that models can make.
partial class GameDataMgr
{
    public static Dictionary<string, Dictionary<uint, BaseExpressionConfigData>>? expressionDict;
    public static Dictionary<uint, BaseExpressionFrameConfigData>? expressionFrameDict;

    public static void CreateExpressionDict()
    {
        if (expressionDict != null) return;
        expressionDict = [];
        Singletons.OnReset(() => expressionDict = null);
        foreach (var data in ExpressionConfig.All.Select(row => new ExpressionConfigData(row)))
        {
            if (string.IsNullOrEmpty(data.ModelId)) continue;
            if (!expressionDict.TryGetValue(data.ModelId, out var types)) expressionDict[data.ModelId] = types = [];
            if (!types.TryAdd(data.TypeId, data)) LogUtils.Error($"the table Expression has two rows for the model '{data.ModelId}' with the TypeId {data.TypeId}");
        }
    }

    public static void CreateExpressionFrameDict()
    {
        if (expressionFrameDict != null) return;
        expressionFrameDict = [];
        Singletons.OnReset(() => expressionFrameDict = null);
        foreach (var data in ExpressionFrameConfig.All.Select(row => new ExpressionFrameConfigData(row)))
            if (!expressionFrameDict.TryAdd(data.Id, data)) LogUtils.Error($"there are two expressions {data.Id}");
    }

    public static Dictionary<uint, BaseExpressionConfigData>? GetExpressionDictByModelId(string model)
    {
        CreateExpressionDict();
        if (expressionDict!.TryGetValue(model, out var types)) return types;
        LogUtils.Error($"the table Expression has no rows for the model '{model}'");
        return null;
    }

    public static Dictionary<uint, BaseExpressionFrameConfigData> GetExpressionFrameData()
    {
        CreateExpressionFrameDict();
        return expressionFrameDict!;
    }
}
