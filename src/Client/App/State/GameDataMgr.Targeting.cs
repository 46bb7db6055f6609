namespace Mox.Engine;

partial class GameDataMgr
{
    // These members only pass on CurrentTarget, which decides which unit the hero is targeting. Only scripts and tests set them.
    public ulong mouseClickTargetId => CurrentTarget.Chosen;
    public ulong MouseClickTargetId { get => CurrentTarget.Chosen; set => CurrentTarget.Choose(value); }
    public ulong autoCheckLockUnitId => CurrentTarget.Ring;
    public ulong AutoCheckLockUnitId { get => CurrentTarget.Ring; set => CurrentTarget.GiveRing(value); }
    public ulong autoskillaimid => CurrentTarget.Aim;
    public ulong AutoSkillAimId { get => CurrentTarget.Aim; set => CurrentTarget.Aim = value; }
    public bool canCheckLockUnit { get => !CurrentTarget.IsHeld; set => CurrentTarget.IsHeld = !value; }
    public bool IsUseSmallCheckRange { get => CurrentTarget.IsWary; set => CurrentTarget.IsWary = value; }

    // For scripts of other worlds.
    public ulong lastAutoSkillAimId;
    public bool openAutoGetEnemy;

    /// <summary>The targets that the player has recently cycled through, and the timer that clears the list.</summary>
    public List<BaseUnit> autoGetUnitListB = [];
    public ulong clearAutoGetUnitListBDelayId;
    /// <summary>This list is reused, since the search runs in every frame.</summary>
    readonly List<BaseUnit> candidates = [];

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

    public bool OpenAutoGetEnemy { get => openAutoGetEnemy; set => openAutoGetEnemy = value; }

    /// <summary>The unit that the player's hero is walking up to or attacking; 0 if none.</summary>
    public ulong AutoFollowingUnitId
    {
        get => Doing.Now is Striking striking ? striking.Followed : 0;
        set
        {
            if (value != 0) FightManager.QuickMenuAttack();
            if (Doing.Now is Striking striking) striking.Followed = value;
        }
    }
    public ulong autoFollowingUnitId { get => AutoFollowingUnitId; set => AutoFollowingUnitId = value; }

    /// <summary>Whether the game may choose another target by itself. It doesn't while the hero follows a unit; setting this to true ends that.</summary>
    public bool CanCheckLockUnit
    {
        get => AutoFollowingUnitId == 0 && !CurrentTarget.IsHeld;
        set
        {
            if (value) AutoFollowingUnitId = 0;
            CurrentTarget.IsHeld = !value;
        }
    }

    public float GetCheckEnemyRange() => IsUseSmallCheckRange ? GameConfig.AutoAttackRange : GameConfig.MoveAttackRange;

    static bool LeavesOutMinions(bool asked) => asked && openAutoGetEnemyModel != OPENAUTOGETENEMYMODEL_FREE && lockEnemyModel == 0;

    /// <summary>
    /// Finds the best target around a point; the origin means the position of the player's hero. It becomes the current target unless the caller says
    /// otherwise.
    /// </summary>
    /// <param name="inListB">Whether to go on to a target that wasn't chosen recently, as Tab does.</param>
    public BaseUnit? ChangeLockTarget(Vector3 startPt, float range, bool needCheckIgnoreMinion, uint selectcfgId,
        bool playerFirst, bool hpFirst, bool noSetMouseClick, bool inListB)
    {
        var chosen = BestTarget(startPt, range, needCheckIgnoreMinion, playerFirst, hpFirst, inListB);
        if (inListB && myPlayerUnit != null) RememberChosen(chosen);
        if (chosen != null && !noSetMouseClick) MouseClickTargetId = chosen.Pid;
        return chosen;
    }

    /// <summary>The unit that <see cref="ChangeLockTarget"/> would choose.</summary>
    internal BaseUnit? BestTarget(Vector3 startPt, float range, bool needCheckIgnoreMinion, bool playerFirst, bool hpFirst, bool inListB)
    {
        if (myPlayerUnit == null) return null;
        var from = OriginOr(startPt);
        var noMinions = LeavesOutMinions(needCheckIgnoreMinion);
        var units = candidates;
        foreach (var other in playerUnits.GetUnits())
        {
            if (other is not BaseUnit unit || !CanBeAimedAt(unit) || noMinions && unit.IgnoreAutoGetAim) continue;
            if (unit.DistanceFrom(from) <= range) units.Add(unit);
        }
        units.RemoveAll(FightManager.IsSpared);
        if (playerFirst && units.Exists(IsPlayer)) units.RemoveAll(u => !IsPlayer(u));

        // Tab skips units that are off the screen, and skips animals while there are enemies.
        if (inListB) units.RemoveAll(static unit => !IsOnScreen(unit));
        if (inListB && !units.TrueForAll(Foes.IsHarmless)) units.RemoveAll(Foes.IsHarmless);
        if (inListB && TargetChooser.AllSeen(units, autoGetUnitListB)) autoGetUnitListB.Clear();
        // Recent targets are left out only while the player cycles through them. Otherwise the ring would leave the target that he has just chosen.
        if (inListB) TargetChooser.DropSeen(units, autoGetUnitListB);
        TargetChooser.KeepFirst(units, inListB ? Turns.ForTab : Turns.ForRing);
        var chosen = hpFirst ? TargetChooser.Weakest(units, from, range) : TargetChooser.Nearest(units, from, range);
        units.Clear();
        return chosen;
    }

    /// <summary>The nearest unit that is attacking the hero's friends or the home where he is, if the player can see it and could click it.</summary>
    internal BaseUnit? NearestAssailant()
    {
        if (myPlayerUnit is not { } me) return null;
        var (nearest, least) = ((BaseUnit?)null, FightManager.ClickRange);
        foreach (var other in playerUnits.GetUnits())
        {
            if (other is not BaseUnit unit || !Foes.IsAssailant(unit) || !CanBeAimedAt(unit) || !IsOnScreen(unit)) continue;
            if (unit.DistanceFrom(me.LocalPosition) is var distance && distance < least) (nearest, least) = (unit, distance);
        }
        return nearest;
    }

    static bool IsPlayer(BaseUnit unit) => unit.ClientData.Type == EntityType.Player;

    bool CanBeAimedAt(BaseUnit unit) =>
        unit.CanUseRes && unit.CanBeLocked && unit.Pid != myPlayerUnit!.Pid && CanBeSeen(unit)
        && !IsUntouchable(unit) && Foes.MayHurt(unit, isMeant: true);

    /// <summary>Whether the unit can neither be targeted nor hit by an attack that covers an area.</summary>
    internal static bool IsUntouchable(BaseUnit unit) =>
        unit.ClientData.Type == EntityType.Enemy && EnemyConfig.GetConfig(unit.ClientData.SubType) is { IsUntouchable: true };

    void RememberChosen(BaseUnit? chosen)
    {
        if (chosen != null) autoGetUnitListB.Add(chosen);
        TimerMgr.Instance.Cancel(clearAutoGetUnitListBDelayId);
        clearAutoGetUnitListBDelayId = TimerMgr.Instance.Delay(GameConfig.SearchGapTime, DelayClearListB);
    }

    public void DelayClearListB(object? data)
    {
        autoGetUnitListB.Clear();
        clearAutoGetUnitListBDelayId = 0;
    }
}
