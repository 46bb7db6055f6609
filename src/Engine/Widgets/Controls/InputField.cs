using System.Linq;
using System.Text;

namespace Nerrin.Engine;

public enum InputKind { Text, Digits, Name }

/// <summary>A line of text that the player types. While it has the keyboard the hero stands still.</summary>
public sealed class InputField : Component
{
    static InputField? focused;
    string value = "";
    int caret, firstShown;
    double since;
    SceneObject? caretObject;

    public Label? Label;
    /// <summary>Shown while nothing is typed.</summary>
    public string Hint = "";
    public Color HintColor = new(1, 1, 1, 0.35f);
    public InputKind Kind;
    public int CharacterLimit;
    public bool Password;

    [NotData] public Action<InputField>? onChange, onSubmit;

    static InputField() => GameLoop.Resetting += () => focused = null;

    public string Value
    {
        get => value;
        set
        {
            var next = new string([.. (value ?? "").Where(Fits)]);
            if (CharacterLimit > 0 && next.Length > CharacterLimit) next = next[..CharacterLimit];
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
            if (value) { if (focused is { } other) other.IsSelected = false; focused = this; caret = this.value.Length; since = Clock.UnscaledTime; }
            else focused = null;
            Keys.Typing = focused != null;
            Show();
        }
    }

    public override void OnEnable() => Show();
    public override void OnDisable() => IsSelected = false;

    public void OnSelect(bool selected) => IsSelected = selected;

    public void OnPress(bool pressed)
    {
        if (!pressed || Label == null || Touches.Current is not { } touch || UIRoot.Of(this) is not { } root) return;
        var local = Label.Transform.ToLocal(root.FromPixels(touch.Position));
        caret = Math.Min(firstShown + Label.CharacterAt(local.X), value.Length);
        since = Clock.UnscaledTime;
    }

    public override void FrameStep()
    {
        if (!IsSelected) return;
        if (RawInput.Text.Length > 0) Insert(RawInput.Text.ToString());
        for (var i = 0; i < RawInput.Strokes.Count && IsSelected; i++) Stroke(RawInput.Strokes[i]);
        if (RawInput.Strokes.Count > 0) Show();
        else ShowCaret();
    }

    public void Insert(string text)
    {
        var fitting = new string([.. text.Where(Fits)]);
        if (CharacterLimit > 0) fitting = fitting[..Math.Min(fitting.Length, Math.Max(0, CharacterLimit - value.Length))];
        if (fitting == "") return;
        var at = caret;
        caret += fitting.Length;
        Value = value.Insert(at, fitting);
        since = Clock.UnscaledTime;
    }

    void Stroke(Key key)
    {
        since = Clock.UnscaledTime;
        switch (key)
        {
            case Key.Left: caret = Step(-1); break;
            case Key.Right: caret = Step(1); break;
            case Key.Home: caret = 0; break;
            case Key.End: caret = value.Length; break;
            case Key.Backspace when caret > 0: { var from = Step(-1); var text = value.Remove(from, caret - from); caret = from; Value = text; break; }
            case Key.Delete when caret < value.Length: Value = value.Remove(caret, Step(1) - caret); break;
            case Key.V when Keys.RawHeld(Key.Control): Insert(Window.Clipboard); break;
            case Key.Enter: Object.SendMessage("OnSubmit"); onSubmit?.Invoke(this); break;
            case Key.Escape: WidgetEvents.Selected = null; IsSelected = false; break;
        }
    }

    // One letter may be two characters long.
    int Step(int by)
    {
        var next = Math.Clamp(caret + by, 0, value.Length);
        return next > 0 && next < value.Length && char.IsLowSurrogate(value[next]) ? next + by : next;
    }

    bool Fits(char c) => !char.IsControl(c) && Kind switch { InputKind.Digits => char.IsAsciiDigit(c), InputKind.Name => char.IsLetterOrDigit(c) || c is '_' or '-', _ => true };

    void Show()
    {
        if (Label == null) return;
        Label.Markup = false;
        var empty = value == "" && !IsSelected;
        Label.Text = empty ? Hint : Visible(Password ? new string('•', value.Length) : value);
        Label.Color = empty ? HintColor : Color.White;
        ShowCaret();
    }

    /// <summary>Of a text that is longer than the field, the part around the caret.</summary>
    string Visible(string text)
    {
        if (Label!.Transform.Parent != Transform || GetComponent<Widget>() is not { } frame) return text;
        // The same distance from both ends.
        var margin = Label.Pivot.Direction().X < 0 ? Label.Transform.LocalPosition.X - frame.Rectangle.Min.X : Label.FontSize / 2;
        var room = frame.Width - 2 * margin;
        if (room <= 0) return text;
        firstShown = Math.Min(firstShown, caret);
        while (firstShown > 0 && Fits(firstShown - 1, text.Length)) firstShown--;
        while (firstShown < caret && !Fits(firstShown, caret)) firstShown++;
        var end = text.Length;
        while (end > caret && !Fits(firstShown, end)) end--;
        return text[firstShown..end];

        bool Fits(int from, int to) => Label.WidthOf(text.AsSpan(from, to - from)) <= room;
    }

    void ShowCaret()
    {
        if (Label == null) return;
        if (!IsSelected) { caretObject.OrNull()?.SetActive(false); return; }
        if (!caretObject.Alive())
        {
            caretObject = new SceneObject("Caret", Label.Transform) { Layer = Object.Layer };
            var bar = caretObject.AddComponent<PlainBox>();
            (bar.Width, bar.Height, bar.Depth) = (2, (int)(Label.FontSize * 1.2f), Label.Depth + 1);
        }
        caretObject.SetActive((Clock.UnscaledTime - since) % 1 < 0.55);
        caretObject.Transform.LocalPosition = Label.CharacterPlace(caret - firstShown);
    }
}
