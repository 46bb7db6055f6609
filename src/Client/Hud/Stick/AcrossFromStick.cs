namespace Mox.GUI;

/// <summary>Sits on a part of the HUD at the left or right of the screen, and moves it to the other side while the stick is on the right.</summary>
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
            // Only the large parts change their order. The small ones that lie side by side within a part keep theirs.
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
