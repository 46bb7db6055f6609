using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// Whatever takes the player's eyes from his hero's place: a look at the map, a lost line, another window, a journey, the end of the game. It remembers what the
/// hero was doing until that has begun again. After a journey only "Auto" goes on. If he can't go on, the player is told why, as for any wish. The words that the
/// player is typing stay in their window: see PanelMgr.CloseAll.
/// </summary>
sealed class Interruption : Singleton<Interruption>
{
    /// <summary>The setting that says what the hero was doing when the game ended: his player, the place in which he sneaked, and whether he was busy.</summary>
    const string Setting = "whatHeDid";
    const string HasEnded = "5300007";

    sealed record Interrupted(uint Place, Activity? Doing, bool Sneaks, bool Builds, bool Fights, bool HasFriend, Poise Poise, ulong Picked, Enemy[] Enemies);

    /// <summary>An enemy whom this client plays, since the hero is alone with him.</summary>
    sealed record Enemy(ulong Id, Vector3 Place, float Yaw, bool Hunts, Poise Poise);

    bool isAway;
    Interrupted? last;
    /// <summary>What the hero did before, and goes on with as soon as he can.</summary>
    Activity? next;
    /// <summary>What units get back as soon as they have been loaded, by their numbers.</summary>
    readonly List<(ulong Unit, Action<BaseUnit> GiveBack)> owed = [];
    /// <summary>Until when the hero waits for units and things that are still being loaded.</summary>
    double until;
    (ulong Player, uint SneaksIn, bool IsBusy) noted;
    /// <summary>The activity for which it was last found out whether he would go on with it.</summary>
    (Activity? Doing, bool GoesOn) known;

    /// <summary>
    /// Whether the player doesn't see the hero in a place: he is on the way to another one, or the player looks at the map. Enemies may be there before the loading
    /// screen has gone, and wait for that.
    /// </summary>
    internal static bool IsAway => Instance.isAway;

    /// <summary>To be called when the player ceases to see the hero in his place. Of several calls, only the first notes what the hero was doing.</summary>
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
        // Who presses Escape now still means the place that he no longer sees.
        Sight.NoteGone(Key.Escape);
    }

    /// <summary>Whether the hero is back, and goes on with what he did before as soon as he can.</summary>
    internal static bool GoesOn => Instance.next != null;

    static bool HasFriend => Data.playerUnits.GetUnits().Exists(static unit => unit is PlayerUnit { ClientData.Type: EntityType.Player, State.IsMe: false, IsDead: false } friend && Foes.IsAtPeace(friend));

    /// <summary>Whether the hero has left a fight in which a friend still is.</summary>
    internal static bool HasLeftFriend => IsAway && Instance.last is { Fights: true, HasFriend: true };

    static bool IsSneaking(BaseUnit me) => me.StateMachine.HasState(States.Sneak);
    static bool IsBuilding => Build.BuildModeMgr.Instance.InBuildMode;

    /// <summary>A dialogue that the player has begun; he begins it again.</summary>
    static Activity? Talk => IsTalking ? GUI.TouchPickMgr.DeedWith(GuiMgr.Instance.ActiveNpc!.Pid) : null;
    static bool IsTalking => PanelManager.IsPanelOpened(PanelId.DIALOG) && !Unasked.Instance.Shows && GuiMgr.Instance.ActiveNpc != null;

    /// <summary>To be called when the player sees the hero in a place. The map is no place: what the hero did before waits until the player sees him again.</summary>
    /// <param name="isBack">Whether the hero has been there all the time, or only a lost line has brought him there.</param>
    /// <param name="isLogin">Whether the player has just logged in, so that only what has been noted is known.</param>
    /// <returns>Whether the player sees a place for the first time since the game has started: he may have left it before that.</returns>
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

    /// <summary>Where the hero is alone, time has stood still for him and his enemies since the player ceased to see them.</summary>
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
        // More of the dead may have come to the hero's home meanwhile.
        if (MoxMain.HasStayed && RaidUtils.CheckInHomeRaid(last.Place)
            && Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit enemy && enemy.IsZombieType() && !Array.Exists(last.Enemies, was => was.Id == enemy.Pid)))
            MoxMain.WarnOfRaid();
    }

    /// <summary>Gives the units back their state as soon as their models have been loaded. The last call doesn't wait for models.</summary>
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
    /// To be called in every frame. The hero goes on with what he did as soon as the things for it have been loaded, unless the player wants something else.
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

    /// <summary>Notes what the hero does, since nobody may hear of the end of the game.</summary>
    void Note(PlayerUnit me)
    {
        if (known.Doing != Doing.Now) known = (Doing.Now, Doing.Anew != null);
        var now = (Data.myId, IsSneaking(me) ? Data.CurrentRaidId : 0, known.GoesOn || IsBuilding || IsTalking);
        if (now == noted) return;
        noted = now;
        Prefs.SetString(Setting, FormattableString.Invariant($"{now.Item1} {now.Item2} {now.Item3}"));
    }
}
