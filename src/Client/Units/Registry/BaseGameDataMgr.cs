namespace JqClient.Engine;

/// <summary>The part of the client's game state that units and effects need.</summary>
public class BaseGameDataMgr
{
    /// <summary>The id of the local player's unit; 0 before the login.</summary>
    public ulong myId;
    public BaseMapUnitsManager? basePlayerUnits;
    public bool printLog;
    /// <summary>Whether the local player's unit outlives the next change of scene.</summary>
    public bool dontDestroyMy;
    /// <summary>The id of an effect to debug: the log says why it wasn't played.</summary>
    public uint debugEffectId;

    /// <summary>The effects of each creation in the scene, by the creation's instance id.</summary>
    private protected readonly Dictionary<ulong, List<EffectData>> creationUnits = [];

    protected static BaseGameDataMgr? base_m_instance;

    public static BaseGameDataMgr? BaseInstance => base_m_instance;
    public static BaseGameDataMgr? BaseGetInstance() => base_m_instance;

    public virtual Unit? GetUnit(ulong pid) => pid == 0 ? null : basePlayerUnits?.GetUnit(pid);

    public void AddCreationUnit(ulong creationId, EffectData? effect)
    {
        if (effect == null) return;
        if (!creationUnits.TryGetValue(creationId, out var effects)) creationUnits[creationId] = effects = [];
        effects.Add(effect);
    }

    public List<EffectData>? GetCreationUnit(ulong pid) => creationUnits.GetValueOrDefault(pid);

    /// <summary>Ends a creation's effects. Those that end with their skill fade out; the others stop emitting particles.</summary>
    public void RemoveCreationUnit(ulong creationId) => EndCreation(creationId, whole: false);

    public void ExplodeCreationUnit(ulong creationId) => EndCreation(creationId, whole: true);

    void EndCreation(ulong creationId, bool whole)
    {
        if (!creationUnits.Remove(creationId, out var effects)) return;
        foreach (var effect in effects)
        {
            if (whole || effect.StopForSkillState) effect.IsDestroy = true;
            else effect.noEmitPlay = true;
        }
        effects.Clear();
    }

    /// <summary>Records that one of a creation's effects has ended. True if the creation still has others.</summary>
    internal bool RemoveCreationEffect(ulong creationId, EffectData effect)
    {
        if (GetCreationUnit(creationId) is not { } effects) return false;
        while (effects.Remove(effect)) { }
        return effects.Count > 0 || !creationUnits.Remove(creationId);
    }
}
