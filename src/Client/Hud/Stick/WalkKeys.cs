using System.Linq;

namespace Mox.Manager;

/// <summary>W A S D push the stick on the screen, so both walk the hero in the same way. Up is away from the camera.</summary>
public sealed class WalkKeys : Component
{
    /// <summary>To the right and up, also while the stick is hidden; zero behind a window.</summary>
    public static Vector2 Wish => WindowCover.Shows ? Vector2.Zero : new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));

    public override void FrameStep() => GUI.GuiMgr.Instance.screenJoystick?.Push(Wish);

    static int Axis(Key more, Key less) => (Keys.Held(more) ? 1 : 0) - (Keys.Held(less) ? 1 : 0);
}

/// <summary>On the cover behind a window: it keeps the mouse from the stick, and so the keys as well.</summary>
public sealed class WindowCover : Component
{
    static readonly HashSet<WindowCover> shown = [];

    /// <summary>One that is just closing is in nobody's way.</summary>
    public static bool Shows => shown.Any(cover => cover.Object.GetComponentInParent<Panel>() is not { Leaving: true });

    public override void OnEnable() => shown.Add(this);
    public override void OnDisable() => shown.Remove(this);
}
