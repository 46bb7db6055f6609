namespace Mox.Units;

// Helpers that several kinds of units share.
public partial class BaseUnit
{
    /// <summary>Marks the unit's hit box, so that taps and hits know whom they meet.</summary>
    protected void Identify(ColliderType type, int layer)
    {
        var source = HitBox.GetComponent<ColliderSource>() ?? HitBox.AddComponent<ColliderSource>();
        source.info = new ColliderInfo { pid = Pid, name = ClientData.Name, type = type };
        if (layer >= 0) HitBox.Layer = layer;
    }

    /// <summary>Limits how many effects are played on the unit at once. Only effects that may be left out count toward the limit.</summary>
    protected void CapEffects()
    {
        playEffectMax = (uint)GameConfig.EnemyEffectVisiableCount;
        playSoundMax = 3;
        canDestroyEffectList = [];
    }

    /// <summary>The row that the unit's sub type names; a missing one is logged.</summary>
    protected T? Expect<T>(T? row, string table) where T : class
    {
        if (row == null) LogUtils.Error($"{table} not found, ID ={ClientData.SubType}");
        return row;
    }

    /// <summary>A value of a model's row; a missing row is logged and gives 0.</summary>
    protected static T FromModel<T>(uint modelId, Func<GeneralModelConfig, T> column) where T : struct =>
        Rows.Found(GeneralModelConfig.GetConfig(modelId), modelId) is { } row ? column(row) : default;

    /// <summary>Lets an agent drive the loaded unit. Null where players fight: there the server moves everybody.</summary>
    protected T? AddAgent<T>() where T : UnitAgent<T>, new() =>
        CanUseRes && !Data.IsInPvpRaid ? PlayerObj.Object.AddComponent<T>() : null;

    /// <summary>Like <see cref="AddAgent"/>, but a unit that has an agent gets no second one with its next model.</summary>
    protected T? AddOnlyAgent<T>() where T : UnitAgent<T>, new() => PlayerObj.Object.GetComponent<T>() == null ? AddAgent<T>() : null;

    protected void SelectByTap()
    {
        if (FightManager.CheckCanOnHitUnit()) FightManager.CheckSelectUnit(this);
    }
}
