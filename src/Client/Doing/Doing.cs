namespace Mox.Engine;

/// <summary>
/// What the own hero is doing: one thing at a time. Whatever the player wants of him, by a click, a key, a held key, a script's button or "Auto", is a
/// <see cref="Wish(Activity)"/>; nothing else moves him. The conditions that end any activity are in <see cref="Step"/>.
/// </summary>
public sealed class Doing : Singleton<Doing>
{
    Activity? now;
    PlayerUnit? hero;
    /// <summary>The presses of keys and buttons, and clicks, are numbered. This one has led to the present activity.</summary>
    int press;
    int presses;
    /// <summary>The last press that has been answered, and for which thing.</summary>
    (int Press, long Target) answered;
    bool isEnding;
    /// <summary>Whether the hero is on "Auto". He stays on it while he only helps it by a skill.</summary>
    bool isOnAuto;
    /// <summary>The hero stands until then, since somebody has spoken to him on his way.</summary>
    double listensUntil;

    /// <summary>The present activity; null while the hero only stands.</summary>
    public static Activity? Now => Instance.now;

    internal static bool IsOnAuto => Instance.isOnAuto;

    /// <summary>
    /// Whether the player has turned to something else while the hero goes on: he builds, types, or has opened a window. What the hero gets done must not lay a
    /// window over that.
    /// </summary>
    internal static bool IsUnwatched => BuildModeMgr.Instance.InBuildMode || Keys.Typing || PanelManager.IsWindowAwaited || WindowCover.Shows && !Unasked.Instance.Shows;

    /// <summary>What the hero goes on with when he is back after a lost line.</summary>
    internal static Activity? Anew => IsOnAuto ? new AutoPlay(goesOn: true) : Now?.Anew;

    /// <summary>Whether the player walks the hero by the stick. While he does what the player has wished since he pushed it, the stick waits.</summary>
    public static bool IsSteered => IsWalkedSince(Now is null or { GoesWithWalking: true } ? 0 : Instance.press);

    /// <summary>Whether the player pushes the stick, or holds one of its keys, and has begun to do so after that press.</summary>
    internal static bool IsWalkedSince(int press) => GuiMgr.Instance is { isOnJoystickMove: true, screenJoystick: { } stick } && stick.Press > press;

    /// <summary>
    /// The one gate for all that the player wants. If the hero can't do it now, the player is told why, and the hero goes on with what he does. If he has
    /// to go there first, or to finish a stroke, he does that. Only otherwise the old activity ends and the new one begins.
    /// </summary>
    /// <returns>Whether the hero now does it, or is on his way.</returns>
    public static bool Wish(Activity wish) => Wish(wish, NewPress());

    /// <summary>To be called when a button goes down that the player may hold. Later presses have higher numbers.</summary>
    internal static int NewPress() => ++Instance.presses;

    /// <summary>
    /// The wish of a key that is held down, to be repeated in every frame. It waits for what the player has wished since he pressed the key, and for
    /// what that press itself has begun. For each thing it is refused aloud only once.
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

    /// <summary>Whether the wish would be refused now, which the player is told then. The hero goes on with what he does.</summary>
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
        var isOnAuto = next is AutoPlay || next.HelpsAuto && IsOnAuto;
        Stop();
        Instance.isOnAuto = isOnAuto;
        // The player may still hold the stick, which now has to wait.
        if (hero.State.IsMove && !next.GoesWithWalking) hero.State.OnMoveEnd();
        next.Begin(hero);
        // What he has begun may have led to another activity already.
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

    /// <summary>To be called when the interface disappears: the player's fingers then no longer hold any buttons.</summary>
    internal static void LetGo()
    {
        FightManager.IsAttackHeld = GatherMgr.Instance.IsPressingGatherBtn = false;
        if (Now is { GoesOnBehindWindows: false } && !Instance.Listens()) Stop();
    }

    /// <summary>Whether somebody speaks to the hero on his way, or has done so a moment ago.</summary>
    bool Listens()
    {
        if (now is not { WaitsForTalks: true }) return false;
        if (PanelManager.IsPanelOpened(PanelId.DIALOG)) listensUntil = Clock.Time + GameConfig.PlayerResumeNavTime;
        return Clock.Time < listensUntil;
    }

    /// <summary>Ends what Escape can end: work, an errand, or a cast for which the player has to show where. False if the hero does nothing of that.</summary>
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
        // The step may have begun another activity, which must not be stopped here.
        else if (!activity.Step(hero) && Now == activity) Finish(activity);
    }

    /// <summary>What has only helped "Auto" leads back to it, unless the player walks the hero by now. He would stand idle under the blows otherwise.</summary>
    static void Finish(Activity last)
    {
        var goesOn = last.HelpsAuto && IsOnAuto && !IsWalkedSince(Instance.press);
        Stop();
        if (goesOn) Wish(new AutoPlay(goesOn: true));
    }
}
