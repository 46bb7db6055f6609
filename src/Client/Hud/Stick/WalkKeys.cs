namespace Mox.Manager;

/// <summary>W A S D push the stick on the screen, so that both walk the hero in the same way. Up on the stick is away from the camera.</summary>
public sealed class WalkKeys : Component
{
    static readonly Key[] all = [Key.W, Key.A, Key.S, Key.D];

    /// <summary>The direction of the pressed keys, right and up, even while the stick is hidden; zero while a window covers the game.</summary>
    public static Vector2 Wish => WindowCover.Shows ? Vector2.Zero : new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));

    public override void FrameStep()
    {
        WorldMapMgr.Instance.MoveBy(Wish);
        GUI.GuiMgr.Instance.screenJoystick?.Push(Wish, ArePressed);
        if (GUI.GuiMgr.Instance.isOnJoystickMove) Take();
    }

    static bool ArePressed => Array.Exists(all, Keys.Pressed);

    /// <summary>Whether the player presses one that was not down already.</summary>
    internal static bool BeginAnew(StaleKeys old) => Array.Exists(all, key => Keys.Pressed(key) && !old.Contains(key));

    /// <summary>To be called by whoever moves something by these keys, so that nobody takes a press of them for one that does nothing.</summary>
    internal static void Take()
    {
        foreach (var key in all) Keys.Take(key);
    }

    static int Axis(Key more, Key less) => (Keys.Held(more) ? 1 : 0) - (Keys.Held(less) ? 1 : 0);
}

/// <summary>Sits on the cover behind a window, which keeps the mouse from the stick. While the cover shows, the keys must not walk the hero either.</summary>
public sealed class WindowCover : Component
{
    static readonly HashSet<WindowCover> shown = [];

    /// <summary>Whether a window covers the game. A window that is just closing no longer counts.</summary>
    public static bool Shows => shown.Count > 0 && shown.Any(cover => cover.Object.GetComponentInParent<Panel>() is not { Leaving: true });

    /// <summary>Whether the player has to answer to a window before he can go on: a step doesn't leave it.</summary>
    public static bool Stays => Shows && !PanelManager.FrontYields;

    public override void OnEnable() => shown.Add(this);
    public override void OnDisable() => shown.Remove(this);
}
