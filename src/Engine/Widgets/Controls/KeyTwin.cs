using System.Linq;

namespace Nerrin.Engine;

/// <summary>
/// A key that does what touching this object does: pressing it presses and clicks, releasing it lets go. It works only where the mouse would: not if
/// something covers the object, not on a dull button, and not while a text field has the keyboard. If several objects have the same key, the one in
/// front reacts, and nothing else sees the press. Escape also closes a window while the player is typing in it.
/// </summary>
public sealed class KeyTwin : Component
{
    static readonly List<KeyTwin> all = [];

    /// <summary>The buttons that were hidden in the middle of a press, each with its key, until the key is released.</summary>
    static readonly Dictionary<KeyTwin, Key> interrupted = [];

    static KeyTwin() => GameLoop.Resetting += interrupted.Clear;

    /// <summary>The key whose press is being handled; "None" while the mouse clicks.</summary>
    public static Key Acting { get; private set; }

    /// <summary>Whether a click comes from a key, and not from the mouse.</summary>
    public static bool IsActing => Acting != Key.None;

    /// <summary>Whether a key was pressed in this frame whose button is there, but can't be used now and doesn't say why.</summary>
    public static bool WasVain { get; private set; }

    Key held;
    /// <summary>Since when a key has been held down for this button alone.</summary>
    double freeSince;

    /// <summary>
    /// Whether the button also reacts to a key that was pressed for something else, once the player has held it for a moment with this button in
    /// front. This is for actions that go on for as long as the key is held, such as attacking.
    /// </summary>
    public bool TakesKeptKeys;

    /// <summary>The name of the key, or of several: "I", "1", "Space", "Escape I".</summary>
    public string Names
    {
        get;
        set => (Bound, field) = ([.. value.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Parse)], value);
    } = "";

    internal Key[] Bound { get; private set; } = [];

    static Key Parse(string name) => name is [>= '0' and <= '9'] ? (Key)name[0] : Enum.Parse<Key>(name, ignoreCase: true);

    public override void OnEnable()
    {
        all.Add(this);
        freeSince = Sight.Now;
    }

    public override void OnDisable()
    {
        all.Remove(this);
        if (held != Key.None) interrupted[this] = held;
        LetGo();
    }

    /// <summary>
    /// Call this when the loading screen has gone. It resumes the press during which the button was hidden, if the key has been down ever since. A
    /// button that takes kept keys also reacts to one that was pressed during the loading, since it had no other meaning.
    /// </summary>
    public void GoOn()
    {
        if (!interrupted.Remove(this, out var key) && TakesKeptKeys) key = Array.Find(Bound, static key => Keys.Held(key) && !IsAnswered(key));
        if (key == Key.None) return;
        held = key;
        WidgetEvents.Execute(Object, "OnPress", true);
    }

    void LetGo()
    {
        if (held == Key.None) return;
        held = Key.None;
        WidgetEvents.Execute(Object, "OnPress", false);
    }

    /// <summary>Called after the touches have been handled, and before the frame steps of all components.</summary>
    internal static void Step()
    {
        WasVain = false;
        foreach (var (twin, key) in interrupted) if (!Keys.RawHeld(key)) interrupted.Remove(twin);
        // A key that is pressed again must have been released before, unseen in a slow frame.
        while (all.Find(static twin => twin.held != Key.None && Keys.RawPressed(twin.held)) is { } again) again.LetGo();
        foreach (var key in Keys.Presses)
        {
            // Enter always counts, since it starts a new line. So does every key in a text field, because the field is there.
            if (key != Key.Enter && !Keys.Typing && Sight.IsStray(key)) Keys.PutOff(key, "nobody, since the player goes on with something that isn't there");
            else Press(key);
            // After Enter the player types a line. If no text field has opened, its letters must not press any buttons.
            if (key == Key.Enter && !Keys.Typing) Sight.NoteStray();
        }
        foreach (var key in Keys.TakeUp()) Press(key);
        while (all.Find(static twin => twin.held != Key.None && !Keys.RawHeld(twin.held)) is { } released) released.LetGo();
        if (all.Find(static twin => twin.TakesKeptKeys && twin.HasKeptKey()) is { } patient) patient.Act(Array.Find(patient.Bound, Keys.Held));
    }

    /// <summary>Whether the key is this button's, but something covers it, so that neither this button nor any other would react.</summary>
    public bool IsMissed(Key key) => Bound.Contains(key) && Front(key) == null;

    /// <summary>
    /// Whether one of the keys has been held for a moment while this button was in front and no other button reacted to the key. This is called in
    /// every frame, so it must create no garbage.
    /// </summary>
    bool HasKeptKey()
    {
        var isKept = false;
        foreach (var key in Bound) isKept |= Keys.Held(key) && !IsAnswered(key) && Front(key) == this;
        if (!isKept) freeSince = Sight.Now;
        return !Sight.IsNew(freeSince);
    }

    static bool IsAnswered(Key key)
    {
        foreach (var twin in all) if (twin.held == key) return true;
        return false;
    }

    static KeyTwin? Front(Key key) => all.Where(twin => twin.Bound.Contains(key) && WidgetEvents.InReach(twin.Object)).MaxBy(twin => WidgetTree.Rank(twin.Object));

    static bool IsPressed(Key key) => Keys.Pressed(key) || key == Key.Escape && Keys.RawPressed(key);

    static void Press(Key key)
    {
        Sight.MakeRoom(key);
        if (!Keys.RawPressed(key)) DropKeystrokes(key);
        if (!IsPressed(key)) return;
        var front = Front(key);
        var isMeant = Sight.Take(key, default, front?.Object);
        if (isMeant && front == null) return;
        Keys.Swallow(key, isMeant ? front!.Object.Path : $"nobody, since he can't have seen yet that it means {front?.Object.Path ?? "the game now"}");
        DropKeystrokes(key);
        if (isMeant) front!.Act(key);
        else WasVain |= front != null;
    }

    /// <summary>Removes the key from what the player is typing, since its press may open a text field. Anything typed after it stays.</summary>
    static void DropKeystrokes(Key key) => RawInput.Keystrokes.RemoveRange(0, 1 + RawInput.Keystrokes.FindLastIndex(stroke => stroke.Key == key));

    void Act(Key key)
    {
        var button = GetComponent<Button>();
        button?.Explain();
        WasVain |= button is { Usable: false, Busy: false, WhyNot: null };
        if (button is { Usable: false, TakesClicksAhead: false }) return;
        Touches.Current = null;
        Acting = key;
        try
        {
            if (button is not { TakesClicksAhead: true })
            {
                held = key;
                WidgetEvents.Execute(Object, "OnPress", true);
            }
            WidgetEvents.Execute(Object, "OnClick");
        }
        finally { Acting = Key.None; }
    }
}
