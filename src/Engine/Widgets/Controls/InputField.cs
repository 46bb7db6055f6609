using System.Linq;

namespace Nerrin.Engine;

public enum InputKind { Text, Digits, Name }

/// <summary>A line of text that the player types. While the field has the keyboard, the hero stands still.</summary>
public sealed class InputField : Component
{
    /// <summary>The part of each second for which the caret is shown.</summary>
    const double Blink = 0.55;

    static InputField? focused;
    string value = "";
    int caret, firstShown, shownWidth;
    /// <summary>When the caret last moved.</summary>
    double since;
    /// <summary>Shows the caret, or covers the selected text.</summary>
    PlainBox? bar;
    /// <summary>Whether the whole text is selected, so that whatever the player types next replaces it.</summary>
    bool isMarked;
    /// <summary>Whether a key has been pressed for this field. Until then, any repeats come from a key that was already down.</summary>
    bool hasOwnKey;

    public Label? Label;
    /// <summary>The text that is shown while the field is empty.</summary>
    public string Hint
    {
        get;
        set
        {
            field = value;
            Show();
        }
    } = "";
    public Color TextColor = Color.White, HintColor = new(1, 1, 1, 0.35f);
    public InputKind Kind;
    public int CharacterLimit;
    public bool Password;
    /// <summary>Whether the field keeps the keyboard even when the player presses a button of its window.</summary>
    public bool KeepsKeyboard;
    /// <summary>
    /// Whether the field takes the keyboard as soon as the player types something suitable while no field has it. Only for a field that is alone on
    /// its screen, where such keys mean nothing else.
    /// </summary>
    public bool CatchesKeyboard;

    [NotData] public Action<InputField>? onChange, onSubmit;
    /// <summary>The button that Enter presses, so that the same rules apply to Enter as to a click.</summary>
    [NotData] public Button? Sends;

    public string Value
    {
        get => value;
        set
        {
            var next = Allowed(value ?? "", besides: 0);
            isMarked = false;
            if (next == this.value) return;
            this.value = next;
            caret = Math.Min(caret, next.Length);
            Show();
            onChange?.Invoke(this);
        }
    }

    public bool IsSelected
    {
        get => focused == this;
        set
        {
            if (value == IsSelected) return;
            if (value) focused?.IsSelected = false;
            focused = value ? this : null;
            caret = this.value.Length;
            since = Clock.UnscaledTime;
            hasOwnKey = isMarked = false;
            // The selected object loses the keyboard with the next touch elsewhere.
            if (value) WidgetEvents.Selected = Object;
            else if (WidgetEvents.Selected == Object) WidgetEvents.Selected = null;
            Keys.Typing = focused != null;
            Show();
        }
    }

    /// <summary>Takes the keyboard from the field that has it, if any.</summary>
    public static void Leave() => focused?.IsSelected = false;

    /// <summary>
    /// Whether the field that has the keyboard keeps it when this object is touched: touching the window outside its fields doesn't interrupt the typing.
    /// </summary>
    internal static bool Outlasts(SceneObject? touched) =>
        focused is { } field && touched != null && touched.GetComponent<InputField>() == null && (field.KeepsKeyboard || touched.GetComponent<Button>() == null)
        && WindowOf(touched) is { } window && window == WindowOf(field.Object);

    /// <summary>The window that contains the object: the outermost stack above it.</summary>
    static Stack? WindowOf(SceneObject part)
    {
        Stack? window = null;
        for (var above = part.Transform; above != null; above = above.Parent) window = above.Object.GetComponent<Stack>() ?? window;
        return window;
    }

    public override void OnEnable() => Show();
    public override void OnDisable() => IsSelected = false;

    /// <summary>Called when the player touches the field, or something else. The field ignores anything typed before it was touched.</summary>
    public void OnSelect(bool selected)
    {
        if (selected && !IsSelected) RawInput.Keystrokes.Clear();
        IsSelected = selected;
    }

    public void OnPress(bool pressed)
    {
        if (!pressed || Label == null || Touches.Current is not { } touch) return;
        var local = PanelSpace.OfScreen(Label.Transform, touch.Position);
        caret = Math.Min(firstShown + Label.CharacterAt(local.X), value.Length);
        // Text in brackets was inserted as a whole, such as the name of a place. After a click on it, the caret goes behind it.
        if (caret > 0 && value.LastIndexOf('[', caret - 1) is >= 0 and var name && value.IndexOf(']', name) is var end && end >= caret) caret = end + 1;
        isMarked = false;
        since = Clock.UnscaledTime;
    }

    public override void FrameStep()
    {
        // A field that fills its row gets its width only when it is laid out.
        if (GetComponent<Widget>() is { } frame && (int)frame.Size.X != shownWidth)
        {
            shownWidth = (int)frame.Size.X;
            Show();
        }
        if (CatchesKeyboard && focused == null && RawInput.Keystrokes.Exists(stroke => stroke is { Key: Key.None, Repeats: false } && stroke.Text.Any(Takes)) && WidgetEvents.InReach(Object))
        {
            // The player wants to write a new text, not to add to the old one.
            Value = "";
            IsSelected = true;
        }
        if (!IsSelected) return;
        Hear(RawInput.Keystrokes);
        if (RawInput.Keystrokes.Count > 0) Show();
        else ShowCaret();
    }

    /// <summary>
    /// Gives the field that has the keyboard everything typed since the last frame, before a click or Escape can take the keyboard from it. It isn't
    /// known whether that was typed before or after the click.
    /// </summary>
    internal static void HearOut()
    {
        if (focused is not { } field) return;
        var escape = RawInput.Keystrokes.FindIndex(static stroke => stroke.Key == Key.Escape);
        var count = escape < 0 ? RawInput.Keystrokes.Count : escape;
        var earlier = RawInput.Keystrokes[..count];
        RawInput.Keystrokes.RemoveRange(0, count);
        field.Hear(earlier);
    }

    void Hear(List<Keystroke> strokes)
    {
        foreach (var (key, text, repeats, isChord) in strokes)
        {
            if (!IsSelected) break;
            // The field's window has only just opened, so the key was meant for what was there before.
            if (key != Key.Escape && Sight.HasJustCome(Object)) continue;
            hasOwnKey |= !repeats;
            if (!hasOwnKey) continue;
            if (key == Key.None) Insert(text);
            // A key that is held down repeats. The Enter that has sent a line must not also close the chat, which is now empty.
            else if (!repeats || key is not (Key.Enter or Key.Escape)) Edit(key, isChord);
            Keys.TakeTyped(key);
        }
    }

    public void Insert(string text)
    {
        var (kept, at) = isMarked ? ("", 0) : (value, caret);
        var fitting = Allowed(text, besides: kept.Length);
        if (fitting == "") return;
        caret = at + fitting.Length;
        Value = kept.Insert(at, fitting);
        since = Clock.UnscaledTime;
    }

    void Edit(Key key, bool isChord)
    {
        since = Clock.UnscaledTime;
        switch (key)
        {
            case Key.A when isChord: isMarked = value != ""; return;
            case Key.Backspace or Key.Delete when isMarked: Erase(0, value.Length); break;
            case Key.Left: caret = isMarked ? 0 : Step(-1); break;
            case Key.Right: caret = isMarked ? value.Length : Step(1); break;
            case Key.Home: caret = 0; break;
            case Key.End: caret = value.Length; break;
            case Key.Backspace when caret > 0: Erase(Step(-1), caret); break;
            case Key.Delete when caret < value.Length: Erase(caret, Step(1)); break;
            case Key.V when isChord: Insert(Window.Clipboard); break;
            case Key.Enter:
                Keys.Swallow(key, Object.Path);
                Object.SendMessage("OnSubmit");
                onSubmit?.Invoke(this);
                if (Sends.OrNull() is { Usable: true } button) WidgetEvents.Execute(button.Object, "OnClick");
                break;
            case Key.Escape:
                Keys.Swallow(key, Object.Path);
                IsSelected = false;
                break;
        }
        if (key is Key.Left or Key.Right or Key.Home or Key.End) isMarked = false;
    }

    void Erase(int from, int to)
    {
        caret = from;
        Value = value.Remove(from, to - from);
    }

    /// <summary>Where the letter next to the caret ends, or begins.</summary>
    int Step(int by) => by > 0 ? Ends(value).Find(at => at > caret) is > 0 and var end ? end : caret : Ends(value).FindLast(at => at < caret);

    /// <summary>
    /// The positions between the letters, from the beginning of the text to its end. A letter may take several characters, such as "#12" for a smiley.
    /// </summary>
    List<int> Ends(string text)
    {
        List<int> ends = [0];
        while (ends[^1] < text.Length) ends.Add(ends[^1] + (Label?.LengthAt(text, ends[^1]) ?? 1));
        return ends;
    }

    /// <summary>The part of a text that the field accepts if it already has that many other characters.</summary>
    string Allowed(string text, int besides)
    {
        text = new string([.. text.Where(Takes)]);
        var room = CharacterLimit > 0 ? Math.Max(0, CharacterLimit - besides) : int.MaxValue;
        if (text.Length <= room) return text;
        return text[..(room > 0 && char.IsLowSurrogate(text[room]) ? room - 1 : room)];
    }

    bool Takes(char c) => Kind switch
    {
        InputKind.Digits => char.IsAsciiDigit(c),
        InputKind.Name => char.IsLetterOrDigit(c) || c is '_' or '-',
        _ => !char.IsControl(c),
    };

    void Show()
    {
        if (Label == null) return;
        Label.Markup = false;
        var empty = value == "";
        Label.Text = empty ? Label.InWords(Hint) : Visible(Password ? new string('•', value.Length) : value);
        Label.Color = empty ? HintColor : TextColor;
        ShowCaret();
    }

    /// <summary>The part of the text around the caret, if the text is longer than the field.</summary>
    string Visible(string text)
    {
        if (Label!.Transform.Parent != Transform || GetComponent<Widget>() is not { } frame) return text;
        // The text keeps the same distance from both ends of the field.
        var margin = Label.Pivot.Direction().X < 0 ? Label.Transform.LocalPosition.X - frame.Rectangle.Min.X : Label.FontSize / 2;
        var room = (int)frame.Size.X - 2 * margin;
        if (room <= 0) return text;
        var ends = Ends(text);
        var first = ends.FindLastIndex(at => at <= Math.Min(firstShown, caret));
        while (first > 0 && Fits(ends[first - 1], text.Length)) first--;
        while (ends[first] < caret && !Fits(ends[first], caret)) first++;
        firstShown = ends[first];
        return text[firstShown..ends.FindLast(end => end <= caret || Fits(firstShown, end))];

        bool Fits(int from, int to) => Label.WidthOf(text.AsSpan(from, to - from)) <= room;
    }

    void ShowCaret()
    {
        if (Label == null) return;
        if (!IsSelected)
        {
            bar.OrNull()?.Object.SetActive(false);
            return;
        }
        if (!bar.Alive())
        {
            bar = new SceneObject("Caret", Label.Transform) { Layer = Object.Layer }.AddComponent<PlainBox>();
            bar.Height = (int)(Label.FontSize * 1.2f);
            bar.Depth = Label.Depth + 1;
        }
        var (from, to) = isMarked ? (0, Label.Text.Length) : (caret - firstShown, caret - firstShown);
        var (start, end) = (Label.CharacterPlace(from), Label.CharacterPlace(to));
        bar.Width = 2 + (int)(end.X - start.X);
        bar.Color = isMarked ? TextColor.WithAlpha(0.3f) : TextColor;
        bar.Transform.LocalPosition = (start + end) / 2;
        bar.Object.SetActive(isMarked || (Clock.UnscaledTime - since) % 1 < Blink);
    }
}
