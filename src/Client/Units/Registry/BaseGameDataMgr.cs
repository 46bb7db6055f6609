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

    protected static BaseGameDataMgr? base_m_instance;

    /// <summary>Null until the game has made its store.</summary>
    public static BaseGameDataMgr? BaseInstance => base_m_instance;
    public static BaseGameDataMgr? BaseGetInstance() => base_m_instance;

    public virtual Unit? GetUnit(ulong pid) => pid == 0 ? null : basePlayerUnits?.GetUnit(pid);

    // TODO BaseGameDataMgr.AddCreationUnit, GetCreationUnit, RemoveCreationUnit, ExplodeCreationUnit: they need EffectData
}
