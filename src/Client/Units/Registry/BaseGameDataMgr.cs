using JqClient.Effect;

namespace JqClient.Engine;

/// <summary>The client's store of game state as the code below the game sees it.</summary>
public class BaseGameDataMgr
{
    /// <summary>The id of the local player's unit; 0 before the login.</summary>
    public ulong myId;
    public BaseMapUnitsManager? basePlayerUnits;
    public bool printLog;
    /// <summary>The local player's unit outlives the next scene switch.</summary>
    public bool dontDestroyMy;
    /// <summary>Log why this effect was not played.</summary>
    public uint debugEffectId;

    /// <summary>The effects of each creation that is in the scene, by its instance id.</summary>
    private protected readonly Dictionary<ulong, List<EffectData>> creationUnits = [];

    protected static BaseGameDataMgr? base_m_instance;

    /// <summary>Null until the game has made its store.</summary>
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

    /// <summary>What ends with its skill fades out; the rest only stops emitting.</summary>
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

    /// <summary>One effect has ended. True while its creation has others.</summary>
    internal bool RemoveCreationEffect(ulong creationId, EffectData effect)
    {
        if (GetCreationUnit(creationId) is not { } effects) return false;
        while (effects.Remove(effect)) { }
        return effects.Count > 0 || !creationUnits.Remove(creationId);
    }
}
