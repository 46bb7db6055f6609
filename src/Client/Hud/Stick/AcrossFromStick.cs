namespace Mox.GUI;

/// <summary>Moves its part of the HUD, which is on the left or right of the screen, to the other side while the stick is on the right.</summary>
public sealed class AcrossFromStick : Component
{
    bool isSwapped;

    public override void FrameStep()
    {
        var swaps = GuiMgr.Instance.screenJoystick is { mode: ScreenJoystick.Mode.RIGHT };
        if (swaps == isSwapped || GetComponent<Widget>() is not { } frame) return;
        isSwapped = swaps;
        frame.Pivot = Opposite(frame.Pivot);
        frame.Margins = new Vector4(frame.Margins.Z, frame.Margins.Y, frame.Margins.X, frame.Margins.W);
        foreach (var stack in Object.GetComponentsInChildren<Stack>(includeInactive: true))
        {
            // Only the large parts swap their order. Small ones that lie side by side within a part keep theirs.
            if (stack.Object != Object && stack.Transform.Parent != Transform) continue;
            if (!stack.Vertical) stack.Reversed = !stack.Reversed;
            else if (stack.Across != Alignment.Center) stack.Across = stack.Across == Alignment.Start ? Alignment.End : Alignment.Start;
        }
    }

    static Side Opposite(Side side) => side switch
    {
        Side.BottomLeft => Side.BottomRight,
        Side.BottomRight => Side.BottomLeft,
        Side.Left => Side.Right,
        Side.Right => Side.Left,
        _ => side,
    };
}
