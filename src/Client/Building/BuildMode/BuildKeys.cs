namespace Mox.Build;

/// <summary>
/// What the keys without a button do in build mode: the walking keys move the view, R turns what the player holds, and E puts it down where it is.
/// </summary>
public sealed class BuildKeys : Component
{
    const float MetresPerSecond = 10;
    const string ChooseFirst = "1000368";

    static BuildModeMgr Mode => BuildModeMgr.Instance;

    public override void FrameStep()
    {
        Data.cameraManager?.MoveView(WalkKeys.Wish, MetresPerSecond);
        if (!Keys.AnyPressed || WindowCover.Shows) return;
        WalkKeys.Take("moves the view");
        if (Mode.EnterShareMode) return;
        if (Keys.Take(Key.R, "turns what he holds")) Turn();
        if (Mode.HasYetToSetDown && Keys.Take(Key.E, "leaves what he holds there")) Mode.LeaveHere();
    }

    static void Turn()
    {
        if (Mode.InHand == null) Held.Tip(ChooseFirst);
        else Mode.RotateBuilding();
    }
}
