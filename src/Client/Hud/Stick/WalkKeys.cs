namespace Mox.Manager;

/// <summary>
/// W A S D push the stick on the screen, so that both walk the hero in the same way. Up on the stick is away from the camera. They also move the map, and the
/// view while he builds; a key only moves that before which it went down.
/// </summary>
public sealed class WalkKeys : Component
{
    static readonly Key[] all = [Key.W, Key.A, Key.S, Key.D];
    /// <summary>Whether the map or the view for building was there when each key went down.</summary>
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

    /// <summary>To be called when a key goes down. False if it is none of these.</summary>
    internal static bool Begin(Key key)
    {
        if (Array.IndexOf(all, key) < 0) return false;
        begunBefore[key] = View;
        return true;
    }

    /// <summary>To be called by whoever moves something by these keys, so that nobody takes a press of them for one that does nothing.</summary>
    internal static void Take(string by)
    {
        foreach (var key in all) Keys.Take(key, by);
    }

    static int Axis(Key more, Key less) => (Moves(more) ? 1 : 0) - (Moves(less) ? 1 : 0);

    static bool Moves(Key key) => Keys.Held(key) && begunBefore.GetValueOrDefault(key, View) == View;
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
