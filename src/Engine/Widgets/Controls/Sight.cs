using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// A press belongs to what the player saw when he pressed. Whoever presses the same key or the same place again within half a second hasn't seen yet
/// that something else is there now, or that the button has another meaning: such a press is dropped.
/// </summary>
public static class Sight
{
    /// <summary>Seconds that a player needs to see a change before he presses.</summary>
    public const double Reaction = 0.5;
    /// <summary>How many pixels the mouse may have moved between two presses on the same place.</summary>
    const float SamePlace = 12;

    sealed class Press
    {
        public SceneObject? Target;
        public Panel? Window;
        public bool IsControl, IsOfWorld;
        public string Look = "";
        public Vector2 Place;
        public double At;
        /// <summary>When the first press was dropped that came after the change; 0 before that.</summary>
        public double ChangeSeenAt;
    }

    /// <summary>The last press of each key; that of the mouse stands under "None".</summary>
    static readonly Dictionary<Key, Press> last = [];

    static long pressedIn = -1;

    /// <summary>
    /// Called when the player presses a key or the mouse, before anybody gets the press: what he can't have seen yet may still make room for what he means.
    /// </summary>
    public static Action? Pressing { get; set; }

    /// <summary>Whether the player presses something in this frame, or lets the mouse button go, and so brings himself what appears now.</summary>
    public static bool IsPressing => pressedIn == Clock.Frame;

    static Sight() => GameLoop.Resetting += () => { last.Clear(); pressedIn = -1; };

    internal static void BeginPress()
    {
        NotePress();
        GameLoop.Serve(Pressing);
    }

    internal static void NotePress() => pressedIn = Clock.Frame;

    /// <summary>What tells the player the meaning of a button: its words and the pictures of things. Numbers and colours don't change it.</summary>
    public static string Of(SceneObject? target)
    {
        if (target?.GetComponent<Button>() == null) return "";
        var look = new StringBuilder();
        foreach (var widget in target.GetComponentsInChildren<Widget>())
        {
            if (widget is Picture picture) look.Append(picture.Source);
            if (widget is not Label label) continue;
            foreach (var letter in label.Text) if (char.IsLetter(letter)) look.Append(letter);
        }
        return look.ToString();
    }

    /// <summary>Whether a press would be meant for what the key or the mouse presses now. Changes nothing.</summary>
    public static bool Allows(Key key, Vector2 place, SceneObject? target) =>
        !IsUnseen(key, target) && (!last.TryGetValue(key, out var before) || IsMeant(before, key, place, target, Of(target)));

    /// <summary>The same for a real press, which is remembered.</summary>
    public static bool Take(Key key, Vector2 place, SceneObject? target)
    {
        if (IsUnseen(key, target)) return false;
        var look = Of(target);
        if (last.TryGetValue(key, out var before) && !IsMeant(before, key, place, target, look))
        {
            if (before.ChangeSeenAt == 0) before.ChangeSeenAt = Clock.RealNow;
            return false;
        }
        last[key] = new Press
        {
            Target = target, Window = SpentKeys.WindowOf(target), IsControl = IsControl(target), Look = look, Place = place, At = Clock.RealNow,
            IsOfWorld = SpentKeys.ActsInWorld(target?.GetComponent<KeyTwin>()),
        };
        return true;
    }

    /// <summary>Whether the press would be meant for a window that the player can't have seen yet. Escape is to close whatever is in front.</summary>
    static bool IsUnseen(Key key, SceneObject? target) => key != Key.Escape && SpentKeys.WindowOf(target) is { IsUnseen: true };

    /// <summary>Whether a press does something else here than in the world around.</summary>
    static bool IsControl(SceneObject? target) => target?.GetComponent<Button>() != null || SpentKeys.WindowOf(target) is { Depth: > 0 };

    static bool IsMeant(Press before, Key key, Vector2 place, SceneObject? target, string look)
    {
        if (Clock.RealNow - (before.ChangeSeenAt > 0 ? before.ChangeSeenAt : before.At) >= Reaction) return true;
        if (before.Target == target && before.Look == look) return true;
        // With a key, the player goes on in the next window at once, but not in one that opens while he still uses something in the world. What lies
        // behind the windows is the business of SpentKeys.
        if (key != Key.None) return before.Window != SpentKeys.WindowOf(target) && !(before.IsOfWorld && key != Key.Escape && SpentKeys.WindowOf(target) is { Depth: > 0 });
        return Vector2.Distance(before.Place, place) > SamePlace || !before.IsControl && !IsControl(target);
    }

    /// <summary>To be called when the server has answered the request of a button, which may have another meaning from then on.</summary>
    public static void NoteAnswer(SceneObject button)
    {
        foreach (var press in last.Values) if (press.Target == button) press.At = Clock.RealNow;
    }

    /// <summary>To be called when a press of the mouse has become a drag: the next one may well begin at the same place.</summary>
    public static void NoteDrag() => last.Remove(Key.None);
}
