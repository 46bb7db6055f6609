namespace Mox.Engine;

// If other players have summoned more helpers than the settings allow to be shown, some are hidden for good, starting with those that have the lowest
// "UnitCost" in the table Enemy.
public partial class FightManager
{
    static TimedLock checkModelHideForMaxTime;
    public static int needHideUnitMax, reduceIndex;

    /// <summary>Seconds until the next check. Setting this can only prolong the wait.</summary>
    public static float CheckModelHideForMaxTime
    {
        get => checkModelHideForMaxTime.Left;
        set => checkModelHideForMaxTime.Extend(value);
    }

    static readonly List<EnemyUnit> visibleMinions = [];

    public static void CheckModelHideForMax()
    {
        // The game's clock restarts each time the game is started. A lock from before would then last for ages, so a lock that is too long is
        // ignored.
        if (CheckModelHideForMaxTime is > 0 and var left && left <= GameConfig.ModelHidingCheckInterval || !Data.modelHidingEnable) return;
        checkModelHideForMaxTime.Set(GameConfig.ModelHidingCheckInterval);
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is EnemyUnit { IsMinion: true, modelHideForMax: false } minion && minion.ClientData.OwnerId != Data.myId) visibleMinions.Add(minion);
        needHideUnitMax = visibleMinions.Count;
        if (needHideUnitMax > Data.modelHidingMax)
        {
            reduceIndex = 0;
            foreach (var cost in (ReadOnlySpan<float>)[GameConfig.ModelHidingThreshold1, GameConfig.ModelHidingThreshold2, GameConfig.ModelHidingThreshold3])
                if (ModelHide(visibleMinions, cost, true) || ModelHide(visibleMinions, cost, false)) break;
        }
        visibleMinions.Clear();
    }

    /// <summary>Hides the units that cost less than the threshold. True once few enough are left.</summary>
    /// <param name="checkInfight">Whether to spare helpers that are fighting the player's hero or one of his own helpers.</param>
    public static bool ModelHide(List<EnemyUnit> list, float threshold, bool checkInfight)
    {
        foreach (var minion in list)
        {
            if (!(threshold > minion.enemyConfig?.UnitCost) || checkInfight && CheckModelHideInFightIgnore(minion)) continue;
            minion.modelHideForMax = true;
            minion.HideOrShowAllRender(false, controlShadow: true, force: false);
            if (Data.modelHidingMax >= needHideUnitMax - ++reduceIndex) return true;
        }
        return false;
    }

    public static bool CheckModelHideInFightIgnore(EnemyUnit enemy)
    {
        return Fights(Data.myPlayerUnit) || Data.myMinionUnit.Exists(Fights);

        bool Fights(BaseUnit? ours) => ours != null && (enemy.lockTargetId == ours.Pid || ours.lockTargetId == enemy.Pid);
    }
}
