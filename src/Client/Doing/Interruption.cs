using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// Handles everything that takes the player away from his hero: a look at the map, a lost connection, another window, a journey, or the end of the
/// game. It remembers what the hero was doing, and lets him continue when the player is back. After a journey, only "Auto" continues. If the hero
/// can't continue, the player is told why, as for any wish. A message that the player is typing stays in its window: see PanelMgr.CloseAll.
/// </summary>
sealed class Interruption : Singleton<Interruption>
{
    /// <summary>
    /// The setting that says what the hero was doing when the game ended: the player's id, the place where the hero was sneaking, and whether he was
    /// busy.
    /// </summary>
    const string Setting = "whatHeDid";
    const string HasEnded = "5300007";

    sealed record Interrupted(uint Place, Activity? Doing, bool Sneaks, bool Builds, bool Fights, bool HasFriend, Poise Poise, ulong Picked, Enemy[] Enemies);

    /// <summary>An enemy that this client controls, since the hero is alone there.</summary>
    sealed record Enemy(ulong Id, Vector3 Place, float Yaw, bool Hunts, Poise Poise);

    bool isAway;
    Interrupted? last;
    /// <summary>What the hero was doing before. He continues it as soon as he can.</summary>
    Activity? next;
    /// <summary>What has to be restored on each unit, by its id, once its model has loaded.</summary>
    readonly List<(ulong Unit, Action<BaseUnit> GiveBack)> owed = [];
    /// <summary>When the hero stops waiting for units and objects that are still loading.</summary>
    double until;
    (ulong Player, uint SneaksIn, bool IsBusy) noted;
    /// <summary>The activity that was last checked, and whether the hero would continue it after an interruption.</summary>
    (Activity? Doing, bool GoesOn) known;

    /// <summary>
    /// Whether the player can't see the hero in a place, because he is travelling or looking at the map. Enemies that are already there wait until
    /// the loading screen has closed.
    /// </summary>
    internal static bool IsAway => Instance.isAway;

    /// <summary>
    /// Call this when the player stops seeing the hero in his place. If it is called several times, only the first call records what the hero was
    /// doing.
    /// </summary>
    internal static void Begin()
    {
        if (!IsAway)
        {
            Instance.GiveBack(isLast: true);
            Instance.isAway = true;
            Instance.last = Data.myPlayerUnit is not { IsDead: false } me ? null
                : new(Data.CurrentRaidId, Doing.Anew ?? Talk ?? Instance.next, IsSneaking(me), IsBuilding, FightManager.IsInFight, HasFriend, Poise.Of(me), CurrentTarget.Picked,
                    Data.IsInPvpRaid ? [] : [.. Data.playerUnits.GetUnits().OfType<EnemyUnit>()
                        .Select(enemy => new Enemy(enemy.Pid, enemy.LocalPosition, enemy.LocalEulerAngles.Y, enemy.HuntsHero, Poise.Of(enemy)))]);
            (Instance.next, Instance.known) = (null, default);
        }
        Doing.Stop();
        // If the player presses Escape now, he still means the place that he can no longer see.
        Sight.NoteGone(Key.Escape);
    }

    /// <summary>Whether the hero is back, but hasn't yet continued what he was doing.</summary>
    internal static bool GoesOn => Instance.next != null;

    static bool HasFriend => Data.playerUnits.GetUnits().Exists(static unit => unit is PlayerUnit { ClientData.Type: EntityType.Player, State.IsMe: false, IsDead: false } friend && Foes.IsAtPeace(friend));

    /// <summary>Whether the hero has left a fight that a friend is still in.</summary>
    internal static bool HasLeftFriend => IsAway && Instance.last is { Fights: true, HasFriend: true };

    static bool IsSneaking(BaseUnit me) => me.StateMachine.HasState(States.Sneak);
    static bool IsBuilding => Build.BuildModeMgr.Instance.InBuildMode;

    /// <summary>The dialogue that the player had started, to be started again.</summary>
    static Activity? Talk => IsTalking ? GUI.TouchPickMgr.DeedWith(GuiMgr.Instance.ActiveNpc!.Pid) : null;
    static bool IsTalking => PanelManager.IsPanelOpened(PanelId.DIALOG) && !Unasked.Instance.Shows && GuiMgr.Instance.ActiveNpc != null;

    /// <summary>Call this when the player sees the hero in a place again. The map doesn't count as one, so it changes nothing.</summary>
    /// <param name="isBack">Whether the hero never left the place, or has only been brought back by a reconnect.</param>
    /// <param name="isLogin">Whether the player has just logged in, so that only the stored setting is known.</param>
    /// <returns>Whether this is the first place since the game was started. The player may have left it when he last closed the game.</returns>
    internal static bool End(bool isBack, bool isLogin)
    {
        if (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId)) return false;
        Instance.isAway = false;
        var last = Instance.last;
        Instance.last = null;
        if (Data.myPlayerUnit is not { IsDead: false } me) return last == null;
        if (isLogin || isBack && last == null) Instance.GoOnAsNoted(me);
        else if (last != null) Instance.GoOn(last, me, isBack && last.Place == Data.CurrentRaidId);
        return last == null;
    }

    void GoOn(Interrupted last, PlayerUnit me, bool isBack)
    {
        const double LongestLoad = 3;
        until = Clock.Time + LongestLoad;
        if (isBack && !Data.IsInPvpRaid) TakeUpFight(last, me);
        if (isBack && last.Fights) FightManager.GoOn();
        if (isBack && MoxMain.HasStayed) owed.Add((last.Picked, picked => { if (CurrentTarget.Picked == 0 && !Foes.IsAtPeace(picked)) CurrentTarget.Pick(picked); }));
        if (isBack && last.Sneaks) Sneak(me);
        if (isBack && last.Builds) Build.BuildModeMgr.Instance.Enter();
        else if (last.Doing is { } activity && (isBack || activity is AutoPlay)) next = activity;
        GiveBack(isLast: false);
    }

    /// <summary>If the hero is alone in a place, time has stopped there for him and his enemies while the player was away.</summary>
    void TakeUpFight(Interrupted last, PlayerUnit me)
    {
        last.Poise.GiveBack(me);
        foreach (var was in last.Enemies)
            owed.Add((was.Id, enemy =>
            {
                enemy.SetPositionAndDirection(was.Place, was.Yaw, 0, true, true, 0);
                if (was.Hunts) enemy.SetAttacker(me);
                was.Poise.GiveBack(enemy);
                if (last.Fights) FightManager.GoOn();
            }));
        // More zombies may have come to the hero's home in the meantime.
        if (MoxMain.HasStayed && RaidUtils.CheckInHomeRaid(last.Place)
            && Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit enemy && enemy.IsZombieType() && !Array.Exists(last.Enemies, was => was.Id == enemy.Pid)))
            MoxMain.WarnOfRaid();
    }

    /// <summary>Restores the units' state as soon as their models have loaded. The last call doesn't wait for models.</summary>
    void GiveBack(bool isLast) => owed.RemoveAll(due =>
    {
        if (Data.GetPlayerUnit(due.Unit) is not { IsDead: false } unit || !unit.CanUseRes && !isLast) return isLast;
        due.GiveBack(unit);
        return true;
    });

    void GoOnAsNoted(PlayerUnit me)
    {
        if (Prefs.GetString(Setting).Split(' ') is not [var player, var place, var isBusy] || player != $"{Data.myId}") return;
        if (place == $"{Data.CurrentRaidId}") Sneak(me);
        if (isBusy == $"{true}") GuiUtils.ShowNotice(HasEnded);
    }

    static void Sneak(PlayerUnit me)
    {
        if (!IsSneaking(me)) me.OnChangeCurSneakState();
    }

    /// <summary>
    /// Call this in every frame. The hero continues what he was doing as soon as everything needed for it has loaded, unless the player wants
    /// something else.
    /// </summary>
    internal static void Step()
    {
        if (IsAway || Data.myPlayerUnit is not { IsDestroy: false } me) return;
        var isLate = Clock.Time >= Instance.until;
        Instance.GiveBack(isLate);
        if (Instance.next is not { } activity) Instance.Note(me);
        else if (Doing.Now is not (null or Entering)) Instance.next = null;
        else if (isLate || activity.Objection(me) != Refusal.Plain)
        {
            Instance.next = null;
            Doing.Wish(activity);
        }
    }

    /// <summary>Stores what the hero is doing. This can't wait until the game ends, since the end may come without warning.</summary>
    void Note(PlayerUnit me)
    {
        if (known.Doing != Doing.Now) known = (Doing.Now, Doing.Anew != null);
        var now = (Data.myId, IsSneaking(me) ? Data.CurrentRaidId : 0, known.GoesOn || IsBuilding || IsTalking);
        if (now == noted) return;
        noted = now;
        Prefs.SetString(Setting, FormattableString.Invariant($"{now.Item1} {now.Item2} {now.Item3}"));
    }
}
