using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// A lost line, after which the place is loaded again, or an end of the game. It remembers what the hero was doing and whether he sneaked, and lets him go
/// on with it when he is back. If he can't, the player is told why, as for any wish. The words that the player is typing stay in their window: see
/// PanelMgr.CloseAll.
/// </summary>
sealed class Interruption : Singleton<Interruption>
{
    /// <summary>The setting that says what the hero was doing when the game ended: his player, the place in which he sneaked, and whether he was on "Auto".</summary>
    const string Setting = "whatHeDid";
    const string AutoHasEnded = "5300007";

    sealed record Interrupted(uint Place, Activity? Doing, bool Sneaks, bool Builds);

    Interrupted? last;
    (ulong Player, uint SneaksIn, bool IsOnAuto) noted;

    /// <summary>To be called when the line is lost. If it is lost again before the hero is back, what he did before the first time counts.</summary>
    internal static void Begin()
    {
        if (Data.myPlayerUnit is { IsDead: false } me)
            Instance.last ??= new(Data.CurrentRaidId, Doing.Anew ?? Talk, IsSneaking(me), Build.BuildModeMgr.Instance.InBuildMode);
        Doing.Stop();
    }

    static bool IsSneaking(BaseUnit me) => me.StateMachine.HasState(States.Sneak);

    /// <summary>A dialogue that the player has begun; he begins it again.</summary>
    static Activity? Talk => PanelManager.IsPanelOpened(PanelId.DIALOG) && !Unasked.Instance.Shows && GuiMgr.Instance.ActiveNpc is { } npc
        ? GUI.TouchPickMgr.DeedWith(npc.Pid) : null;

    /// <summary>To be called in every frame in which the player sees his hero, since nobody may hear of the end of the game.</summary>
    internal static void Note()
    {
        if (Instance.last != null || Data.myPlayerUnit is not { IsDestroy: false } me) return;
        var now = (Data.myId, IsSneaking(me) ? Data.CurrentRaidId : 0, Data.IsInAuto);
        if (now == Instance.noted) return;
        Instance.noted = now;
        Prefs.SetString(Setting, FormattableString.Invariant($"{now.Item1} {now.Item2} {now.Item3}"));
    }

    /// <summary>To be called when the player sees the hero in a place.</summary>
    /// <param name="isBack">Whether only a lost line has brought him there.</param>
    /// <param name="isLogin">Whether the player has just logged in. Otherwise nothing is left of what the hero did before.</param>
    internal static void End(bool isBack, bool isLogin)
    {
        var last = Instance.last;
        Instance.last = null;
        if (Data.myPlayerUnit is not { IsDead: false } me) return;
        if (isBack && last?.Place == Data.CurrentRaidId) GoOn(last, me);
        else if ((isBack || isLogin) && Prefs.GetString(Setting).Split(' ') is [var player, var place, var auto] && player == $"{Data.myId}")
        {
            if (place == $"{Data.CurrentRaidId}") Sneak(me);
            if (auto == $"{true}") GuiUtils.ShowNotice(AutoHasEnded);
        }
    }

    static void GoOn(Interrupted last, PlayerUnit me)
    {
        if (last.Sneaks) Sneak(me);
        if (last.Builds) Build.BuildModeMgr.Instance.Enter();
        else if (last.Doing is { } activity) CoroutineMgr.Instance.StartCoroutine(Resume(activity, me));
    }

    /// <summary>Lets the hero go on with it, as soon as that with which he was busy has been loaded again, unless the player wants something else.</summary>
    static IEnumerator Resume(Activity activity, PlayerUnit me)
    {
        const double LongestLoad = 3;
        var end = Clock.Time + LongestLoad;
        while (Doing.Now == null && Clock.Time < end && activity.Objection(me) == Refusal.Plain) yield return null;
        if (Doing.Now == null) Doing.Wish(activity);
    }

    static void Sneak(PlayerUnit me)
    {
        if (!IsSneaking(me)) me.OnChangeCurSneakState();
    }
}
