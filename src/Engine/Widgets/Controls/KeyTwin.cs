using System.Linq;

namespace Nerrin.Engine;

/// <summary>
/// A key that does what a touch on this object does: going down it presses and clicks, going up it lets go.
/// It acts only where the mouse could: not under a cover, not on a dull button, and not while a field has the keyboard.
/// Of several twins of one key the front one acts, and nobody else sees the press. A key that was down before the button was there
/// presses nothing; Escape also closes a window in which somebody types.
/// </summary>
public sealed class KeyTwin : Component
{
    static readonly List<KeyTwin> all = [];

    /// <summary>The buttons that were hidden in the middle of a press, each with its key, until that comes up.</summary>
    static readonly Dictionary<KeyTwin, Key> interrupted = [];

    static KeyTwin() => GameLoop.Resetting += interrupted.Clear;

    /// <summary>The key whose press is being handled; "None" while the mouse clicks.</summary>
    public static Key Acting { get; private set; }

    /// <summary>Whether a key that has gone down in this frame belongs to a button that can't be used now, and doesn't say why.</summary>
    public static bool MetDullButton { get; private set; }

    /// <summary>Whether a click comes from a key, and not from the mouse.</summary>
    public static bool IsActing => Acting != Key.None;

    /// <summary>
    /// Whether the player may still mean a window that has just closed by the press that is being handled. To be asked by what would open another one, of which
    /// he knows nothing.
    /// </summary>
    public static bool IsReadingOn => SpentKeys.IsHabit(Acting);

    /// <summary>Seconds after which a key counts that the player keeps down, or has left alone. A slow frame, in which he sees nothing, counts for half at most.</summary>
    const float Pause = 1;
    /// <summary>Seconds after which who presses on must have seen the button.</summary>
    const float Insisting = 1.5f;

    Key[] keys = [];
    readonly StaleKeys old = new();
    Key held;
    float keptFor;

    /// <summary>
    /// Whether the button also reacts to a key that went down for a window, once the key has been kept down for a second after the window has gone.
    /// This is for what a player goes on doing as long as he holds the key, such as attacking.
    /// </summary>
    public bool TakesKeptKeys;

    /// <summary>The name of the key, or of several: "I", "1", "Space", "Escape I".</summary>
    public string Names
    {
        get;
        set => (keys, field) = (Parsed(value), value);
    } = "";

    /// <summary>
    /// The names of those keys with which the player may still be reading on when the button appears, and by which he must not agree to anything unread. Each
    /// counts only after a pause of a second, or once he has pressed on for so long that he must mean the button.
    /// </summary>
    public string NamesAfterPause
    {
        get;
        set => (keysAfterPause, field) = (Parsed(value), value);
    } = "";

    Key[] keysAfterPause = [];
    float quietFor, stoodFor;

    static Key[] Parsed(string names) => [.. names.Split(' ', StringSplitOptions.RemoveEmptyEntries).Select(Parse)];

    static Key Parse(string name) => name is [>= '0' and <= '9'] ? (Key)name[0] : Enum.Parse<Key>(name, ignoreCase: true);

    public override void OnEnable()
    {
        all.Add(this);
        old.Begin();
        quietFor = stoodFor = 0;
    }

    public override void OnDisable()
    {
        all.Remove(this);
        if (held != Key.None) interrupted[this] = held;
        LetGo();
    }

    /// <summary>Goes on with the press in which the button was hidden, if the key has been down ever since. Otherwise does nothing.</summary>
    public void GoOn()
    {
        if (!interrupted.Remove(this, out var key)) return;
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
        MetDullButton = false;
        if (Keys.AnyPressed) Sight.BeginPress();
        foreach (var twin in all) twin.old.Step();
        foreach (var (twin, key) in interrupted) if (!Keys.RawHeld(key)) interrupted.Remove(twin);
        // The keys that are down are noted before any press is handled: a button that a press brings must know which keys were down already.
        StaleKeys.NoteHeld();
        foreach (var key in SpentKeys.Step()) Press(key);
        if (all.Find(static twin => twin.TakesKeptKeys && twin.HasKeptKey()) is { } patient) patient.TakeKeptKey();
        // A key that goes down again has come up before, in a slow frame unseen.
        while (all.Find(static twin => twin.held != Key.None && Keys.RawPressed(twin.held)) is { } again) again.LetGo();
        foreach (var key in Keys.Presses) if (IsPressed(key)) Press(key);
        while (all.Find(twin => twin.held != Key.None && !Keys.Held(twin.held)) is { } released) released.LetGo();
        foreach (var twin in all) twin.NotePause();
    }

    static float Seen => Math.Min(Clock.UnscaledDelta, Pause / 2);

    void NotePause()
    {
        stoodFor += Seen;
        quietFor = Array.Exists(keysAfterPause, Keys.RawHeld) ? 0 : quietFor + Seen;
    }

    bool Takes(Key key) => keys.Contains(key) || (quietFor >= Pause || stoodFor >= Insisting) && keysAfterPause.Contains(key);

    /// <summary>Whether one of the keys has just gone down, and something lies before this button, so that neither it nor any other would answer.</summary>
    public bool IsMissed => Array.Exists(keys, key => Keys.Pressed(key) && !old.Contains(key) && Front(key) == null);

    /// <summary>Takes the press of the button's key from all others, though something lies before the button. False if there is none.</summary>
    public bool TakePress() => Array.Exists(keys, Keys.Take);

    /// <summary>Whether one of the keys has been kept down for long enough, while this button lay in front and no button reacted to the key.</summary>
    bool HasKeptKey()
    {
        var key = Unanswered;
        keptFor = key != Key.None && Front(key) == this ? keptFor + Seen : 0;
        return keptFor >= Pause && Keys.Held(key);
    }

    void TakeKeptKey()
    {
        var key = Unanswered;
        keptFor = 0;
        old.Forget(key);
        Press(key);
    }

    Key Unanswered => Array.Find(keys, static key => !StaleKeys.IsUp(key) && !IsTaken(key));

    static bool IsTaken(Key key)
    {
        foreach (var twin in all) if (twin.held == key) return true;
        return false;
    }

    static KeyTwin? Front(Key key) => all.Where(twin => twin.Takes(key) && twin.InReach).MaxBy(twin => WidgetTree.Rank(twin.Object));

    static bool IsPressed(Key key) => Keys.Pressed(key) || key == Key.Escape && Keys.RawPressed(key);

    static void Press(Key key)
    {
        var front = Front(key);
        var isSpent = SpentKeys.Take(key, front);
        if (front == null && !isSpent) return;
        Keys.Swallow(key);
        // The click may open a text field, which must not be given the same key as its first letter.
        RawInput.Strokes.Clear();
        var button = front?.GetComponent<Button>();
        button?.StayDeaf();
        if (isSpent) return;
        SpentKeys.Note(key, front!);
        if (front!.old.Contains(key)) return;
        button?.Explain();
        MetDullButton |= button is { Usable: false, Busy: false, WhyNot: null };
        if (button is { Usable: false, TakesClicksAhead: false } || !Sight.Take(key, default, front.Object)) return;
        Touches.Current = null;
        Acting = key;
        try
        {
            if (button is not { TakesClicksAhead: true })
            {
                front.held = key;
                WidgetEvents.Execute(front.Object, "OnPress", true);
            }
            WidgetEvents.Execute(front.Object, "OnClick");
        }
        finally { Acting = Key.None; }
    }

    bool InReach => WidgetEvents.InReach(Object);
}
