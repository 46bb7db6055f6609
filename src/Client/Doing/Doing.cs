namespace Mox.Engine;

/// <summary>
/// What the own hero is doing: one thing at a time. Clicks, keys, scripts and "Auto" all begin an activity here, which ends the last one;
/// nothing else moves him. The conditions that end any activity are in <see cref="Step"/>.
/// </summary>
public sealed class Doing : Singleton<Doing>
{
    Activity? now;
    PlayerUnit? hero;
    bool isEnding;

    /// <summary>The present activity; null while the hero only stands.</summary>
    public static Activity? Now => Instance.now;

    public static bool IsSteered => GuiMgr.Instance.isOnJoystickMove;

    /// <summary>Begins an activity. If the hero can't do it on the motorbike, the player is told so.</summary>
    public static void Begin(Activity next)
    {
        if (Data.myPlayerUnit is not { IsDead: false, IsDestroy: false } hero) return;
        if (hero.IsRideOn && !next.GoesWithRiding)
        {
            GuiUtils.ShowMessage(MessageConfig.OperationForbiddenWhenMounting);
            return;
        }
        Stop();
        next.Begin(hero);
        (Instance.hero, Instance.now) = (hero, next);
    }

    public static void Stop()
    {
        if (Instance is not { now: { } last, hero: { } hero, isEnding: false } doing) return;
        doing.isEnding = true;
        try { last.End(hero); }
        finally { (doing.now, doing.isEnding) = (null, false); }
        if (hero.State.IsMove && !IsSteered) hero.State.OnMoveEnd();
    }

    /// <summary>To be called when the interface disappears: the player's fingers then no longer hold any buttons.</summary>
    internal static void LetGo()
    {
        FightManager.IsAttackHeld = GatherMgr.Instance.IsPressingGatherBtn = false;
        if (Now is { GoesOnBehindWindows: false }) Stop();
    }

    internal static void Steer()
    {
        if (Now is not { GoesWithWalking: true }) Begin(new Walking());
    }

    internal static void Step()
    {
        if (Instance is not { now: { } activity, hero: { } hero }) return;
        var mayGoOn = hero is { IsDead: false, IsDestroy: false }
            && !Data.IsLeaveScene
            && !BuildModeMgr.Instance.InBuildMode
            && (!hero.IsRideOn || activity.GoesWithRiding)
            && (!WindowCover.Shows || activity.GoesOnBehindWindows);
        // The step may have begun another activity, which must not be stopped here.
        if ((!mayGoOn || !activity.Step(hero)) && Now == activity) Stop();
    }
}
