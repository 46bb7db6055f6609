namespace Mox.Engine;

partial class GameDataMgr
{
    public MapUnitsManager playerUnits = null!;
    public PlayerUnit? myPlayerUnit;
    public PlayerInfo myPlayerInfo = new();
    public List<EnemyUnit> myMinionUnit = [];
    public OccurManager occurManager = new();

    /// <summary>The factor by which a unit's model is enlarged when it is refreshed.</summary>
    public float modelExtraScale = 1;
    /// <summary>Invisible units that the player can see all the same.</summary>
    public ulong[]? visibleHiddens;
    public bool isObserve, isVehicleState, showServerCreation;

    // Contacts between units and the objects that skills create in the scene. Each contact has an entry in every list of its group.
    public List<ulong> AskCreationEnterOrLeaveHitIdList = [], AskCreationEnterOrLeaveCreationInstanceIdList = [];
    public List<CreationEventType> AskCreationEnterOrLeaveColliderEnterList = [];
    public List<ulong> AskCreationTouchPlayerHitIdList = [], AskCreationTouchPlayerCreationInstanceIdList = [];

    void ForgetTouches()
    {
        foreach (var list in (List<ulong>[])[AskCreationEnterOrLeaveHitIdList, AskCreationEnterOrLeaveCreationInstanceIdList,
            AskCreationTouchPlayerHitIdList, AskCreationTouchPlayerCreationInstanceIdList]) list.Clear();
        AskCreationEnterOrLeaveColliderEnterList.Clear();
    }

    public uint SHESHOU_JOBTYPE = 2, JIASHI_JOBTYPE = 1, YISHI_JOBTYPE = 3;
    public bool InSimpleChatMode;
    public DelayShowMgr? _createUnitDelay;
}
