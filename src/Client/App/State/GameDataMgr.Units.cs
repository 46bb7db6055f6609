namespace Mox.Engine;

partial class GameDataMgr
{
    public MapUnitsManager playerUnits = null!;
    public PlayerUnit? myPlayerUnit;
    public PlayerInfo myPlayerInfo = new();
    public List<EnemyUnit> myMinionUnit = [];
    public OccurManager occurManager = new();

    /// <summary>Extra scale of unit models when they are refreshed.</summary>
    public float modelExtraScale = 1;
    /// <summary>Invisible units that the player sees all the same.</summary>
    public ulong[]? visibleHiddens;
    public bool isObserve, isVehicleState, showServerCreation;

    // Touches of creations, as the effects' triggers report them: one entry per touch in each list of a group.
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
