using Mox.Build;
using Mox.GUI;

namespace Mox.Engine;

/// <summary>
/// What the own hero does: one thing at a time. Clicks, keys, scripts and "Auto" all begin an activity here, which ends the last one;
/// nothing else moves him. What ends every activity stands in <see cref="Step"/>.
/// </summary>
public sealed class Doing : Singleton<Doing>
{
    Activity? now;
    PlayerUnit? hero;
    bool isEnding;

    /// <summary>Null while he only stands.</summary>
    public static Activity? Now => Instance.now;

    /// <summary>The player pushes the stick, or holds a key for it.</summary>
    public static bool IsSteered => GuiMgr.Instance.isOnJoystickMove;

    /// <summary>Tells the player why, if the hero can't do it on the motorbike.</summary>
    public static void Begin(Activity next)
    {
        if (GameDataMgr.Instance.myPlayerUnit is not { IsDead: false, IsDestroy: false } hero) return;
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

    /// <summary>The interface has gone, and with it the buttons from under the player's fingers.</summary>
    internal static void LetGo()
    {
        FightManager.IsAttackHeld = GatherMgr.Instance.IsPressingGatherBtn = false;
        if (Now is { GoesOnBehindWindows: false }) Stop();
    }

    /// <summary>The player steers him.</summary>
    internal static void Steer()
    {
        if (Now is not { GoesWithWalking: true }) Begin(new Walking());
    }

    /// <summary>In every frame.</summary>
    internal static void Step()
    {
        if (Instance is not { now: { } activity, hero: { } hero }) return;
        var mayGoOn = hero is { IsDead: false, IsDestroy: false }
            && !GameDataMgr.Instance.IsLeaveScene
            && !BuildModeMgr.Instance.InBuildMode
            && (!hero.IsRideOn || activity.GoesWithRiding)
            && (!WindowCover.Shows || activity.GoesOnBehindWindows);
        // What he has just done may have begun something else.
        if ((!mayGoOn || !activity.Step(hero)) && Now == activity) Stop();
    }
}
