using System.Linq;
using System.Text;

namespace Nerrin.Engine;

/// <summary>
/// Decides what a press is meant for: a press belongs to what the player saw. So for a moment, anything that appeared by itself takes no press, and a
/// press for something that has disappeared or changed its meaning does nothing. A key that is being held belongs to what was there when it went
/// down. Only this class judges what the player has seen.
/// </summary>
public static class Sight
{
    /// <summary>How many seconds a player needs to see a change before he can react to it.</summary>
    public const double Moment = 0.5;
    /// <summary>Longer frames count as this many seconds for <see cref="Stillness"/>: the machine was asleep, or a test has moved the clock.</summary>
    internal const float LongestFrame = 1;
    /// <summary>How many pixels the mouse may move between two presses that still count as being in the same place.</summary>
    const float SamePlace = 12;

    sealed class Use
    {
        public SceneObject? Target;
        public string Look = "";
        public Vector2 Place;
        public double At;
        public bool IsLetter, IsControl;
    }

    /// <summary>What each key last pressed; the mouse is listed under "None".</summary>
    static readonly Dictionary<Key, Use> last = [];
    static readonly Dictionary<SceneObject, double> came = [];
    /// <summary>Everything that was under the mouse when it went down, front to back, before anything made room; and what is still there now.</summary>
    static readonly List<SceneObject> seen = [], left = [];
    /// <summary>The part of the interface that last came back without the player pressing anything.</summary>
    static (SceneObject? What, double At) back;
    /// <summary>When a button with that key last disappeared without the player's doing, and what it showed.</summary>
    static readonly Dictionary<Key, (double At, string Look)> gone = [];
    /// <summary>When each key was last pressed for something in a window, or kept being tapped after that without a pause.</summary>
    static readonly Dictionary<Key, double> readOn = [];
    static long pressedIn = -1;
    /// <summary>The frame in which a window last disappeared without the player's doing.</summary>
    static long goneIn = -1;
    /// <summary>When the player last pressed a key for something that isn't there, such as a text field that has closed or hasn't opened.</summary>
    static double strayAt = double.NegativeInfinity;
    /// <summary>When the player last used keys, buttons or the wheel.</summary>
    static double usedAt;

    static Sight() => GameLoop.Resetting += () =>
    {
        last.Clear();
        came.Clear();
        gone.Clear();
        readOn.Clear();
        seen.Clear();
        back = default;
        (Now, pressedIn, goneIn, strayAt, MakingRoom) = (0, -1, -1, double.NegativeInfinity, null);
        NoteHands();
    };

    /// <summary>For how many seconds the player has been shown images. A slow frame shows him only one, so it counts for half a moment at most.</summary>
    public static double Now { get; private set; }

    /// <summary>Whether that time, by <see cref="Now"/>, is so recent that the player may not have noticed the change.</summary>
    public static bool IsNew(double at) => Now - at < Moment;

    /// <summary>Whether the player is pressing something in this frame or releasing the mouse button, so that anything appearing now is his own doing.</summary>
    public static bool IsPressing => pressedIn == Clock.Frame;

    /// <summary>Called before anything gets a press of this key, or of the mouse ("None"). Things that cover what the player is aiming at may make room.</summary>
    public static Action<Key>? MakingRoom { get; set; }

    /// <summary>
    /// For how many seconds the player hasn't held, pressed, turned or typed anything. Moving the mouse over the window doesn't count: a passing hand
    /// does that, and so does a bump to the table.
    /// </summary>
    public static double Stillness { get; private set; }

    /// <summary>Whether the player holds nothing, and hasn't pressed anything for a moment.</summary>
    public static bool HandsAreStill => !IsNew(usedAt);

    /// <summary>Call this when the player does something that doesn't reach the game through a key, such as bringing its window to the front.</summary>
    public static void NoteHands() => (usedAt, Stillness) = (Now, 0);

    internal static void NotePress()
    {
        pressedIn = Clock.Frame;
        NoteHands();
    }

    /// <summary>Call this for every press, before anything gets it.</summary>
    internal static void MakeRoom(Key key)
    {
        // A letter typed into a text field doesn't make anything appear.
        if (key is Key.None or Key.Enter or Key.Escape || Keys.Pressed(key)) NotePress();
        else NoteHands();
        if (key == Key.None) WidgetEvents.HitAll(Touches.Current!.Position, seen);
        if (key is Key.None or Key.Escape) InputField.HearOut();
        try { MakingRoom?.Invoke(key); }
        catch (Exception e) { Log.Error($"making room for {key} failed", e); }
    }

    internal static void Step()
    {
        Now += Math.Min(Clock.UnscaledDelta, Moment / 2);
        Stillness += Math.Min(Clock.UnscaledDelta, LongestFrame);
        if (Keys.AnyHeld || Touches.All.Count > 0 || RawInput.Wheel != 0 || RawInput.Keystrokes.Count > 0) NoteHands();
        foreach (var (what, at) in came) if (!IsNew(at)) came.Remove(what);
    }

    /// <summary>
    /// Call this when something appears, or shows something else, without the player pressing anything. Also for an answer that ends or loses something, even if the
    /// player opened the question: one hand may have pressed Escape while the other was still clicking on an enemy.
    /// </summary>
    public static void NoteCome(SceneObject what) => came[what] = Now;

    /// <summary>
    /// Call this when a hidden part of the interface comes back. Its keys have their usual meaning, but a click may still be meant for what the
    /// player saw in its place. If that was a window, <see cref="NoteGone(SceneObject)"/> decides about the click.
    /// </summary>
    public static void NoteBack(SceneObject what)
    {
        if (!IsPressing && goneIn != Clock.Frame) back = (what, Now);
    }

    /// <summary>
    /// The widget that the player pressed there with the mouse: the front one of those that he can have seen. Null for the world behind the widgets.
    /// </summary>
    internal static SceneObject? Pressed(Vector2 place)
    {
        WidgetEvents.HitAll(place, left);
        return left.Find(static hit => seen.Contains(hit) && !(back.What.OrNull() is { } what && IsNew(back.At) && IsPartOf(hit, what)));
    }

    /// <summary>
    /// Call this when something disappears or moves away without the player pressing anything. If he has seen its buttons, he may still be aiming at them.
    /// </summary>
    public static void NoteGone(SceneObject what)
    {
        goneIn = Clock.Frame;
        if (came.ContainsKey(what)) return;
        if (what.GetComponentsInChildren<InputField>().Exists(static field => field.IsSelected)) NoteStray();
        foreach (var twin in what.GetComponentsInChildren<KeyTwin>()) foreach (var key in twin.Bound) gone[key] = (Now, Of(twin.Object));
        // The next click is blocked only if the mouse is over what disappears, unless the player closed it himself with a click that the server was slow to answer.
        if (IsPartOf(WidgetEvents.Hit(Touches.Pointer), what) && !last.Values.Any(use => IsPartOf(use.Target, what))) NoteGone(Key.None);
    }

    /// <summary>Call this when a key has ended something that had no button.</summary>
    public static void NoteGone(Key key) => gone[key] = (Now, "");

    /// <summary>Call this when a press of the mouse has become a drag: the next one may well begin at the same place.</summary>
    internal static void NoteDrag() => last.Remove(Key.None);

    /// <summary>Call this when the server has answered a button's request. The button may have a different meaning from then on.</summary>
    internal static void NoteAnswer(SceneObject button)
    {
        foreach (var use in last.Values) if (use.Target == button) use.At = Now;
    }

    /// <summary>
    /// Call this when the player's keys are meant for something that isn't there. They do nothing until he has paused for a moment, or
    /// has held one of them for as long.
    /// </summary>
    public static void NoteStray() => strayAt = Now;

    /// <summary>
    /// Whether a key that is pressed now is still meant for something that isn't there. Pressing Space again and again doesn't prolong this: the
    /// player is attacking, not writing.
    /// </summary>
    internal static bool IsStray(Key key)
    {
        if (!IsNew(strayAt)) return false;
        if (key != Key.Space) NoteStray();
        return true;
    }

    /// <summary>Whether a press of the key, or of the mouse at that place, is meant for this target; null for the world behind the widgets.</summary>
    public static bool Allows(Key key, Vector2 place, SceneObject? target)
    {
        // Escape closes whatever is in front.
        if (key == Key.Escape && WindowOf(target) != null) return true;
        // A button with the same words and pictures does the same thing. For example, there is a food button both in the bag's window and on the HUD.
        if (gone.TryGetValue(key, out var lost) && IsNew(lost.At) && (lost.Look == "" || lost.Look != Of(target))) return false;
        if (HasJustCome(target)) return false;
        if (!last.TryGetValue(key, out var before) || !IsNew(before.At) || before.Target == target && before.Look == Of(target)) return true;
        if (key != Key.None) return before.IsLetter || IsLetter(target);
        return Vector2.Distance(before.Place, place) > SamePlace || !before.IsControl && !IsControl(target);
    }

    /// <summary>Whether the player is still tapping the key as he did in a window, even if that has gone. He hasn't paused for a moment since.</summary>
    public static bool ReadsOn(Key key) => key != Key.None && readOn.TryGetValue(key, out var at) && IsNew(at);

    /// <summary>
    /// Whether a real press is meant for this target. The press is remembered: when a window shows something else, a key that the player keeps
    /// tapping does nothing there until he has paused for a moment.
    /// </summary>
    internal static bool Take(Key key, Vector2 place, SceneObject? target)
    {
        var isMeant = Allows(key, place, target);
        if (isMeant && WindowOf(target) != null || ReadsOn(key)) readOn[key] = Now;
        if (isMeant) last[key] = new Use { Target = target, Look = Of(target), Place = place, At = Now, IsLetter = IsLetter(target), IsControl = IsControl(target) };
        else if (key != Key.None && WindowOf(target) is { } window && last.GetValueOrDefault(key) is { } before && WindowOf(before.Target) == window) before.At = Now;
        return isMeant;
    }

    /// <summary>What tells the player the meaning of a button: its words and the pictures on it. Numbers and colours make no difference.</summary>
    public static string Of(SceneObject? target)
    {
        if (target.OrNull()?.GetComponent<Button>() == null) return "";
        var look = new StringBuilder();
        foreach (var widget in target!.GetComponentsInChildren<Widget>())
        {
            if (widget is Picture picture) look.Append(picture.Source);
            if (widget is not Label label) continue;
            foreach (var letter in label.Text) if (char.IsLetter(letter)) look.Append(letter);
        }
        return look.ToString();
    }

    /// <summary>Whether the target, or something that it is part of, appeared by itself less than a moment ago.</summary>
    public static bool HasJustCome(SceneObject? target)
    {
        if (came.Count == 0) return false;
        for (var at = target?.Transform; at != null; at = at.Parent) if (came.ContainsKey(at.Object)) return true;
        return false;
    }

    static bool IsPartOf(SceneObject? part, SceneObject whole)
    {
        for (var at = part.OrNull()?.Transform; at != null; at = at.Parent) if (at.Object == whole) return true;
        return false;
    }

    /// <summary>The window that the object is part of; null for the HUD, which is behind all windows.</summary>
    static Panel? WindowOf(SceneObject? part)
    {
        for (var at = part.OrNull()?.Transform; at != null; at = at.Parent)
            if (at.Object.GetComponent<Panel>() is { Nested: false } window) return window.Depth > 0 ? window : null;
        return null;
    }

    /// <summary>Whether a press does something different here than in the world around it.</summary>
    static bool IsControl(SceneObject? target) => target.OrNull()?.GetComponent<Button>() != null || WindowOf(target) != null;

    /// <summary>Whether the button opens a window by its letter. The same letter closes the window, so it may be pressed twice in quick succession.</summary>
    static bool IsLetter(SceneObject? target) => target.OrNull()?.GetComponent<KeyTwin>() is { Names.Length: 1 } && target!.GetComponent<IOpensWindow>() != null;
}

/// <summary>Marks components whose buttons open a window.</summary>
public interface IOpensWindow;
