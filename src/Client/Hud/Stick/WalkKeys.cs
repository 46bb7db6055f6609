namespace Mox.Manager;

/// <summary>W A S D push the stick on the screen, so that both walk the hero in the same way. Up on the stick is away from the camera.</summary>
public sealed class WalkKeys : Component
{
    static readonly Key[] all = [Key.W, Key.A, Key.S, Key.D];

    /// <summary>The direction of the pressed keys, right and up, even while the stick is hidden; zero while a window covers the game.</summary>
    public static Vector2 Wish => WindowCover.Shows ? Vector2.Zero : new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));

    /// <summary>The keys that were down before a window covered the game: with these the player doesn't want to leave it.</summary>
    readonly StaleKeys old = new();

    public override void FrameStep()
    {
        if (WindowCover.Shows) old.Step();
        else old.Begin();
        if (Array.Exists(all, key => Keys.Pressed(key) && !(WindowCover.Shows && old.Contains(key)))) PanelManager.StepOut();
        WorldMapMgr.Instance.MoveBy(Wish);
        GUI.GuiMgr.Instance.screenJoystick?.Push(Wish, Array.Exists(all, Keys.Pressed));
    }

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

    public override void OnEnable() => shown.Add(this);
    public override void OnDisable() => shown.Remove(this);
}
