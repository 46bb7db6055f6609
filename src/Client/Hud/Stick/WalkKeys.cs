namespace Mox.Manager;

/// <summary>
/// Lets W A S D push the stick on the screen, so that keys and fingers walk the hero in the same way. Up on the stick is away from the camera. The keys also
/// move the map and, while the player builds, the view. A key that is held when one of these opens or closes does nothing until it is pressed again.
/// </summary>
public sealed class WalkKeys : Component
{
    static readonly Key[] all = [Key.W, Key.A, Key.S, Key.D];
    /// <summary>Whether the map and build mode were open when each key went down.</summary>
    static readonly Dictionary<Key, (bool, bool)> begunBefore = [];

    static (bool, bool) View => (RaidUtils.CheckInWorldRaid(Data.CurrentRaidId), Build.BuildModeMgr.Instance.InBuildMode);

    /// <summary>The direction of the pressed keys, right and up, even while the stick is hidden; zero while a window covers the game.</summary>
    public static Vector2 Wish => WindowCover.Shows ? Vector2.Zero : new Vector2(Axis(Key.D, Key.A), Axis(Key.W, Key.S));

    public override void FrameStep()
    {
        WorldMapMgr.Instance.MoveBy(Wish);
        GUI.GuiMgr.Instance.screenJoystick?.Push(Wish, Array.Exists(all, Keys.Pressed));
        if (GUI.GuiMgr.Instance.isOnJoystickMove) Take("walks");
    }

    /// <summary>Call this when a key goes down. False if it isn't one of these.</summary>
    internal static bool Begin(Key key)
    {
        if (Array.IndexOf(all, key) < 0) return false;
        begunBefore[key] = View;
        return true;
    }

    /// <summary>Call this when something has been moved with these keys, so that the press counts as used.</summary>
    internal static void Take(string by)
    {
        foreach (var key in all) Keys.Take(key, by);
    }

    static int Axis(Key more, Key less) => (Moves(more) ? 1 : 0) - (Moves(less) ? 1 : 0);

    static bool Moves(Key key) => Keys.Held(key) && begunBefore.GetValueOrDefault(key, View) == View;
}

/// <summary>Marks the cover behind a window, which keeps the mouse from the stick. While it is there, keys must not walk the hero either.</summary>
public sealed class WindowCover : Component
{
    static readonly HashSet<WindowCover> shown = [];

    /// <summary>Whether a window covers the game. A window that is just closing no longer counts.</summary>
    public static bool Shows => shown.Count > 0 && shown.Any(cover => cover.Object.GetComponentInParent<Panel>() is not { Leaving: true });

    public override void OnEnable() => shown.Add(this);
    public override void OnDisable() => shown.Remove(this);
}
