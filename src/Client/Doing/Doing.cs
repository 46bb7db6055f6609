namespace Mox.Engine;

/// <summary>
/// What the player's hero is doing, which is one thing at a time. Everything that the player wants him to do, by a click, a key, a script's button or
/// "Auto", is a <see cref="Wish(Activity)"/>; nothing else moves him. <see cref="Step"/> has the conditions that end any activity.
/// </summary>
public sealed class Doing : Singleton<Doing>
{
    Activity? now;
    PlayerUnit? hero;
    /// <summary>The number of the press that started the current activity. All clicks and presses of keys and buttons are numbered.</summary>
    int press;
    int presses;
    /// <summary>The last press that was answered, and the target that it was for.</summary>
    (int Press, long Target) answered;
    bool isEnding;
    /// <summary>Whether the hero is on "Auto". This stays true while a skill interrupts it for a moment.</summary>
    bool isOnAuto;
    /// <summary>The hero stands still until this time, because an NPC has spoken to him on his way.</summary>
    double listensUntil;

    /// <summary>The current activity; null while the hero is just standing.</summary>
    public static Activity? Now => Instance.now;

    internal static bool IsOnAuto => Instance.isOnAuto;

    /// <summary>
    /// Whether the player has turned to something else while the hero carries on: he is building, typing, or has opened a window. What the hero
    /// achieves must not open another window on top of that.
    /// </summary>
    internal static bool IsUnwatched => BuildModeMgr.Instance.InBuildMode || Keys.Typing || PanelManager.IsWindowAwaited || WindowCover.Shows && !Unasked.Instance.Shows;

    /// <summary>What the hero will continue with after an <see cref="Interruption"/>.</summary>
    internal static Activity? Anew => IsOnAuto ? new AutoPlay(goesOn: true) : Now?.Anew;

    /// <summary>
    /// Whether the player is steering the hero with the stick. If the player pushed it before he started the current activity, the stick has to wait
    /// until that is over.
    /// </summary>
    public static bool IsSteered => IsWalkedSince(Now is null or { GoesWithWalking: true } ? 0 : Instance.press);

    /// <summary>Whether the player is steering, with the stick or the walking keys, and started to do so after the given press.</summary>
    internal static bool IsWalkedSince(int press) => GuiMgr.Instance is { isOnJoystickMove: true, screenJoystick: { } stick } && stick.Press > press;

    /// <summary>The direction in which the player is steering the hero; null if he isn't.</summary>
    internal static Vector3? SteeredTo => IsWalkedSince(0) ? GuiMgr.Instance.screenJoystick?.Ahead : null;

    /// <summary>
    /// Everything that the player wants the hero to do goes through here. If the hero can't do it now, the player is told why, and the hero carries
    /// on. If he first has to walk there or finish an attack, he does that. Otherwise the old activity ends and the new one begins.
    /// </summary>
    /// <returns>Whether the hero is now doing it, or is on his way.</returns>
    public static bool Wish(Activity wish) => Wish(wish, NewPress());

    /// <summary>Call this when the player presses a button that he may hold down. Later presses get higher numbers.</summary>
    internal static int NewPress() => ++Instance.presses;

    /// <summary>
    /// The wish of a key that is held down; call this in every frame. It waits for anything that the player has started since he pressed the key, and
    /// for what that press itself started. The player is told only once per target why the hero can't do it.
    /// </summary>
    internal static bool WishOn(Activity wish, int press)
    {
        var mayReplace = Now is null || press > Instance.press || Now is Walking && wish.GoesWithWalking;
        return mayReplace && Wish(wish, press);
    }

    static bool Wish(Activity wish, int press)
    {
        if (Data.myPlayerUnit is not { IsDead: false, IsDestroy: false } hero) return false;
        CurrentTarget.TakeHeed();
        var isNew = Instance.answered != (press, wish.Target);
        Instance.answered = (press, wish.Target);
        switch (ObjectionTo(wish, hero))
        {
            case null: Begin(wish, hero, press); return true;
            case NotYet: Begin(new Errand(wish), hero, press); return true;
            case var refusal:
                if (isNew) refusal.Tell();
                return false;
        }
    }

    /// <summary>Whether the wish would be refused now. If so, the player is told why, and the hero carries on.</summary>
    internal static bool Refuses(Activity wish)
    {
        if (Data.myPlayerUnit is not { IsDead: false, IsDestroy: false } hero || ObjectionTo(wish, hero) is not { } refusal || refusal is NotYet) return false;
        refusal.Tell();
        return true;
    }

    static Refusal? ObjectionTo(Activity wish, PlayerUnit hero) => hero.IsRideOn && !wish.GoesWithRiding ? Refusal.Riding : wish.Objection(hero);

    static void Begin(Activity next, PlayerUnit hero, int press)
    {
        if (next.IsInPassing)
        {
            next.Begin(hero);
            return;
        }
        (Instance.press, Instance.listensUntil) = (press, 0);
        // The player has only asked for the same thing again.
        if (next == Now) return;
        var isOnAuto = next is AutoPlay || next.HelpsAuto && IsOnAuto;
        Stop();
        Instance.isOnAuto = isOnAuto;
        // The player may still be holding the stick, which now has to wait.
        if (hero.State.IsMove && !next.GoesWithWalking) hero.State.OnMoveEnd();
        next.Begin(hero);
        // Beginning this activity may already have led to another one.
        if (Now == null) (Instance.hero, Instance.now) = (hero, next);
    }

    public static void Stop()
    {
        if (Instance is not { now: { } last, hero: { } hero, isEnding: false } doing) return;
        doing.isEnding = true;
        try { last.End(hero); }
        finally { (doing.now, doing.isEnding, doing.isOnAuto) = (null, false, false); }
        if (hero.State.IsMove && !IsSteered) hero.State.OnMoveEnd();
    }

    /// <summary>Call this when the interface disappears, since the player can then no longer be holding any of its buttons.</summary>
    internal static void LetGo()
    {
        FightManager.IsAttackHeld = GatherMgr.Instance.IsPressingGatherBtn = false;
        if (Now is { GoesOnBehindWindows: false } && !Instance.Listens()) Stop();
    }

    /// <summary>Whether an NPC is speaking to the hero on his way, or was a moment ago.</summary>
    bool Listens()
    {
        if (now is not { WaitsForTalks: true }) return false;
        if (PanelManager.IsPanelOpened(PanelId.DIALOG)) listensUntil = Clock.Time + GameConfig.PlayerResumeNavTime;
        return Clock.Time < listensUntil;
    }

    /// <summary>Ends the current activity if Escape can end it, such as work, an errand or an aimed cast. False if there is nothing to end.</summary>
    internal static bool Escape()
    {
        if (Now is not { EndsByEscape: true }) return false;
        LetGo();
        Stop();
        return true;
    }

    internal static void Step()
    {
        if (Instance is not { now: { } activity, hero: { } hero } doing) return;
        var listens = doing.Listens();
        var mayGoOn = hero is { IsDead: false, IsDestroy: false }
            && !Data.IsLeaveScene
            && !BuildModeMgr.Instance.InBuildMode
            && (!hero.IsRideOn || activity.GoesWithRiding)
            && (!WindowCover.Shows || activity.GoesOnBehindWindows || listens);
        if (mayGoOn && listens)
        {
            if (hero.State.IsMove) hero.State.OnMoveEnd();
        }
        else if (!mayGoOn) Stop();
        // The step may have begun another activity, which mustn't be stopped here.
        else if (!activity.Step(hero) && Now == activity) Finish(activity);
    }

    /// <summary>
    /// If the activity only interrupted "Auto", the hero returns to it, unless the player is steering him by now. Otherwise he would just stand there
    /// and be hit.
    /// </summary>
    static void Finish(Activity last)
    {
        var goesOn = last.HelpsAuto && IsOnAuto && !IsWalkedSince(Instance.press);
        Stop();
        if (goesOn) Wish(new AutoPlay(goesOn: true));
    }
}
