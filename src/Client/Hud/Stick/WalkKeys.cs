namespace Mox.Manager;

/// <summary>W A S D push the stick on the screen, so both walk the hero in the same way. Up is away from the camera.</summary>
public sealed class WalkKeys : Component
{
    public override void FrameStep() =>
        GUI.GuiMgr.Instance.screenJoystick?.Push(new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S)));

    static int Axis(Key more, Key less) => (Keys.Held(more) ? 1 : 0) - (Keys.Held(less) ? 1 : 0);
}
