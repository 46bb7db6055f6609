namespace Mox.Engine;

partial class GameDataMgr
{
    public ulong mouseClickTargetId, autoCheckLockUnitId, autoFollowingUnitId, autoskillaimid, lastAutoSkillAimId;
    public bool canCheckLockUnit = true, IsUseSmallCheckRange, openAutoGetEnemy;

    /// <summary>Targets already cycled through, and the timer that empties the list.</summary>
    public List<BaseUnit> autoGetUnitListB = [];
    public ulong clearAutoGetUnitListBDelayId;

    public Vector3 skillMouseWorldPosition, skillMouseDirection, mouseWorldPosition, mousePosition, mouseDirection;
    public float currentDirMagnitude;

    public static uint autoGetMode = 1;
    public static uint AUTOGETMODE_PLAYER = 1, AUTOGETMODE_All = 2;
    public static uint normalAttackMode = 3;
    public static uint NORMALATTACKMODE_PLAYER = 1, NORMALATTACKMODE_PLAYERFIRST = 2, NORMALATTACKMODE_DISTANCE = 3;
    public static uint selectTargetModel = 1;
    public static uint SELECT_TARGETMODEL_DISTANCE = 1, SELECT_TARGETMODEL_HP = 2;
    public static uint openAutoGetEnemyModel = 1, OPENAUTOGETENEMYMODEL_FREE = 1;
    public static uint lockEnemyModel, LOCKENEMYMODEL_FREE = 1, LOCKENEMYMODEL_LOCK = 2;
    public static bool LockEnemyModelTempLock { get; set; }
}
