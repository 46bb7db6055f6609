namespace Mox.Units;

// Helpers that several kinds of units share.
public partial class BaseUnit
{
    /// <summary>Marks the unit's hit box, so that taps and hits can tell which unit they have met.</summary>
    protected void Identify(ColliderType type, int layer)
    {
        var source = HitBox.GetComponent<ColliderSource>() ?? HitBox.AddComponent<ColliderSource>();
        source.info = new ColliderInfo { pid = Pid, name = ClientData.Name, type = type };
        if (layer >= 0) HitBox.Layer = layer;
    }

    /// <summary>Limits how many effects are played on the unit at once. Only optional effects count towards the limit.</summary>
    protected void CapEffects()
    {
        playEffectMax = (uint)GameConfig.EnemyEffectVisiableCount;
        playSoundMax = 3;
        canDestroyEffectList = [];
    }

    /// <summary>Returns the row of the unit's sub type. If it is missing, logs an error.</summary>
    protected T? Expect<T>(T? row, string table) where T : class
    {
        if (row == null) LogUtils.Error($"{table} not found, ID ={ClientData.SubType}");
        return row;
    }

    /// <summary>A value from a model's row. If the row is missing, logs an error and returns 0.</summary>
    protected static T FromModel<T>(uint modelId, Func<GeneralModelConfig, T> column) where T : struct =>
        Rows.Found(GeneralModelConfig.GetConfig(modelId), modelId) is { } row ? column(row) : default;

    /// <summary>Adds an agent, which controls the loaded unit. Returns null where players fight, since the server moves every unit there.</summary>
    protected T? AddAgent<T>() where T : UnitAgent<T>, new() =>
        CanUseRes && !Data.IsInPvpRaid ? PlayerObj.Object.AddComponent<T>() : null;

    /// <summary>Like <see cref="AddAgent"/>, but a unit that already has an agent doesn't get a second one when its model changes.</summary>
    protected T? AddOnlyAgent<T>() where T : UnitAgent<T>, new() => PlayerObj.Object.GetComponent<T>() == null ? AddAgent<T>() : null;

    protected void SelectByTap()
    {
        if (FightManager.CheckCanOnHitUnit()) FightManager.CheckSelectUnit(this);
    }
}
