using Raylib_cs;

namespace Nerrin.Engine;

public static partial class Window
{
    static readonly Dictionary<KeyboardKey, Key> keys = Map();
    static readonly Queue<KeyboardKey> presses = [];
    static readonly Queue<string> letters = [];

    static Dictionary<KeyboardKey, Key> Map()
    {
        var map = new Dictionary<KeyboardKey, Key>
        {
            [KeyboardKey.Enter] = Key.Enter, [KeyboardKey.KpEnter] = Key.Enter, [KeyboardKey.Escape] = Key.Escape,
            [KeyboardKey.Tab] = Key.Tab, [KeyboardKey.Space] = Key.Space,
            [KeyboardKey.Comma] = Key.Comma, [KeyboardKey.Period] = Key.Period,
            [KeyboardKey.Backspace] = Key.Backspace, [KeyboardKey.Delete] = Key.Delete, [KeyboardKey.Insert] = Key.Insert,
            [KeyboardKey.Home] = Key.Home, [KeyboardKey.End] = Key.End,
            [KeyboardKey.Up] = Key.Up, [KeyboardKey.Down] = Key.Down, [KeyboardKey.Left] = Key.Left, [KeyboardKey.Right] = Key.Right,
            [KeyboardKey.LeftShift] = Key.Shift, [KeyboardKey.RightShift] = Key.Shift,
            [KeyboardKey.LeftAlt] = Key.Alt, [KeyboardKey.RightAlt] = Key.Alt,
            [KeyboardKey.LeftControl] = Key.Control, [KeyboardKey.RightControl] = Key.Control,
        };
        if (OperatingSystem.IsMacOS()) map[KeyboardKey.LeftSuper] = map[KeyboardKey.RightSuper] = Key.Control;
        for (var i = 0; i < 26; i++) map[KeyboardKey.A + i] = Key.A + i;
        for (var i = 0; i < 10; i++) map[KeyboardKey.Zero + i] = Key.Digit0 + i;
        for (var i = 0; i < 12; i++) map[KeyboardKey.F1 + i] = Key.F1 + i;
        return map;
    }

    static void FeedPointer()
    {
        var mouse = Raylib.GetMousePosition() * PixelsPerPoint;
        RawInput.Pointer = new Vector2(mouse.X, Screen.Height - mouse.Y);
        var (isClicked, isPressedAnew) = QuickClicks.Poll();
        RawInput.Left = isClicked || Raylib.IsMouseButtonDown(MouseButton.Left);
        RawInput.PressedAnew = isPressedAnew;
        // It isn't known where the button was pressed again, since raylib's vector then starts in the corner.
        var moved = Raylib.GetGestureDragVector() * new Vector2(Screen.Width, Screen.Height);
        RawInput.MovedSincePress = isPressedAnew ? default : moved with { Y = -moved.Y };
        // After a release, raylib's vector starts in the corner.
        RawInput.MovedSinceRelease = !RawInput.Left && Vector2.Distance(moved, mouse) < 1;
        RawInput.Wheel = Raylib.GetMouseWheelMove();
        // The game has no use for these buttons, but they show that someone is there.
        if (Raylib.IsMouseButtonDown(MouseButton.Right) || Raylib.IsMouseButtonDown(MouseButton.Middle)) Sight.NoteHands();
    }

    internal static void FeedKeys()
    {
        // Keys that were pressed and released between two frames are still in the queue. Their letters are in a queue of their own, with one
        // letter for each key that types.
        var typing = 0;
        while ((KeyboardKey)Raylib.GetKeyPressed() is var pressed and not KeyboardKey.Null)
        {
            presses.Enqueue(pressed);
            if (Types(pressed)) typing++;
        }
        while (Raylib.GetCharPressed() is var letter and not 0) letters.Enqueue(char.ConvertFromUtf32(letter));
        // A key that was already down repeats until another one is pressed, so its letters come first.
        if (letters.Count > typing && IsRepeating()) while (letters.Count > typing) RawInput.Type(letters.Dequeue(), repeats: true);
        // In a slow frame Control may already be up again, but keys pressed with it have no letter. The letters alone aren't enough to tell: raylib
        // takes a letter that is quickly typed twice for a repeated one, which has no press.
        var (silent, last) = (typing - letters.Count, Key.None);
        while (presses.TryDequeue(out var pressed))
        {
            var isChord = Types(pressed) && Keys.RawHeld(Key.Control) && (silent-- > 0 || last == Key.Control);
            last = keys.GetValueOrDefault(pressed);
            if (Types(pressed) && !isChord && letters.TryDequeue(out var letter)) RawInput.Type(letter);
            if (!keys.TryGetValue(pressed, out var key)) continue;
            Keys.NotePress(key);
            RawInput.Strike(key, isChord: isChord);
        }
        while (letters.TryDequeue(out var letter)) RawInput.Type(letter);
        foreach (var (theirs, key) in keys)
        {
            if (Raylib.IsKeyPressedRepeat(theirs)) RawInput.Strike(key, repeats: true, isChord: Keys.RawHeld(Key.Control));
            if (Keys.RawHeld(key) && !HeldByAny(key)) Keys.NoteUp(key);
        }
    }

    static bool IsRepeating()
    {
        for (var key = KeyboardKey.Space; key < KeyboardKey.KpEnter; key++) if (Types(key) && Raylib.IsKeyPressedRepeat(key)) return true;
        return false;
    }

    static bool Types(KeyboardKey key) => key is <= KeyboardKey.Grave or >= KeyboardKey.Kp0 and < KeyboardKey.KpEnter;

    static bool HeldByAny(Key key)
    {
        foreach (var (theirs, ours) in keys) if (ours == key && Raylib.IsKeyDown(theirs)) return true;
        return false;
    }
}
