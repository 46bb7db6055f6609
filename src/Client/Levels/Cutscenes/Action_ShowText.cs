namespace Mox.Cutscenes;

/// <summary>Shows the texts of a cutscene: a subtitle, or a line in the middle of the screen. Texts can be typed letter by letter.</summary>
public sealed class Action_ShowText : ScreenAction
{
    const int Bottom = 0, Center = 1, EscSize = 20, EscRim = 14, EscHeight = 48, KeySize = 15, KeyHeight = 23;
    /// <summary>The positions of the texts, as shares of the screen's width and height.</summary>
    static readonly Vector2 BottomPlace = new(0.5f, 0.06f), CenterPlace = new(0.5f, 0.55f), EscPlace = new(0.9f, 0.02f);

    /// <summary>How bold the letters are. The game has only one font.</summary>
    public FontWeight font;
    public int centerTextSize = 24, bottomTextSize = 20;
    public string escText = "Skip";

    /// <summary>How many real seconds typing a letter takes; 0 if no text is being typed.</summary>
    float showSingleTime;
    double startTime;
    Label? centerText, bottomText;
    /// <summary>The button that skips the cutscene, with its key.</summary>
    Widget? esc;
    /// <summary>The label that shows the newest text.</summary>
    Label? shown;

    public override void Awake() => Object.SendMessage("GetCurrentFont");

    public void SetFont(FontWeight f)
    {
        LogUtils.Debug("targetFont =", f);
        font = f;
        bottomText?.Weight = f;
    }

    public Label GetBottomTextFiled() => bottomText ??= Line("Subtitle", bottomTextSize);
    public Label GetCenterTextFiled() => centerText ??= Line("Title", centerTextSize);

    /// <param name="type">Where the text appears: 0 at the bottom of the screen, 1 in the middle.</param>
    /// <param name="value">How many seconds typing a letter takes; with 0, the whole text appears immediately.</param>
    public void SetTextValue(string text, int type, float value)
    {
        (showSingleTime, startTime) = (value, RealTime);
        if (type is not (Bottom or Center)) return;
        shown = type == Center ? GetCenterTextFiled() : GetBottomTextFiled();
        shown.Text = LanguageString.Say(text);
        shown.Typed = value > 0 ? 0 : int.MaxValue;
    }

    public void ShowTextByTime(Label element)
    {
        var letters = (RealTime - startTime) / showSingleTime;
        if (letters > element.Text.Length) showSingleTime = 0;
        element.Typed = (int)Math.Min(letters, element.Text.Length);
    }

    public void FadeTextValue(float value) => shown?.Alpha = value;

    /// <summary>Shows the button that skips the cutscene, which does the same as Escape.</summary>
    public void ShowEscText()
    {
        if (esc != null) return;
        esc = Add<Widget>("Skip", depth: 1);
        Frame(esc, "ButtonQuiet", EscRim, EscHeight);
        Write(esc, LanguageString.Say(escText), EscSize, font);
        var key = new SceneObject("Key", esc.Transform).AddComponent<Widget>();
        Frame(key, "KeyCap", 6, KeyHeight);
        Write(key, "Esc", KeySize, FontWeight.Bold);
        EventListener.Get(esc.Object).onClick = _ => Object.GetComponentInParent<Cutscene>()?.Skip();
        esc.Object.AddComponent<GUI.Beckons>();

        static void Frame(Widget frame, string sprite, int side, int height)
        {
            (frame.WidthRule, frame.Height, frame.Pivot) = (SizeRule.Hug, height, Side.Left);
            var row = frame.Object.AddComponent<Stack>();
            (row.Gap, row.Padding) = (8, new Vector4(side, 0, side, 0));
            var back = new SceneObject("Back", frame.Transform).AddComponent<AdvancedSprite>();
            (back.SpriteName, back.Stretch) = (sprite, Stretch.Both);
        }

        static void Write(Widget frame, string text, int size, FontWeight weight)
        {
            var label = new SceneObject("Text", frame.Transform).AddComponent<Label>();
            (label.Text, label.FontSize, label.Weight) = (text, size, weight);
        }
    }

    /// <summary>If the player presses Escape or clicks "Skip" just as the cutscene ends by itself, the press still belongs to the cutscene.</summary>
    public override void OnDisable()
    {
        if (esc.OrNull() is { } skip)
        {
            Sight.NoteGone(skip.Object);
            Sight.NoteGone(Key.Escape);
        }
        base.OnDisable();
    }

    Label Line(string name, int size)
    {
        var label = Add<Label>(name, depth: 1);
        (label.FontSize, label.Weight, label.Pivot, label.Markup, label.Effect) = (size, font, Side.Left, false, TextEffect.Shadow);
        return label;
    }

    protected override void Arrange()
    {
        if (showSingleTime > 0 && shown != null) ShowTextByTime(shown);
        var skip = new Vector2(Math.Min(EscPlace.X * Screen.Width, Screen.Width - (esc?.Size.X ?? 0)) - EscRim, Math.Max(EscPlace.Y * Screen.Height, 2 * EscRim));
        if (esc != null) Place(esc, skip.X, skip.Y);
        Put(bottomText, BottomPlace);
        Put(centerText, CenterPlace);

        void Put(Label? line, Vector2 place)
        {
            if (line == null) return;
            var width = line.PrintedSize.X;
            var left = place.X * Screen.Width - width / 2;
            // In a narrow window, a long line would overlap the button, so it is placed above it.
            var least = esc != null && left + width > skip.X ? skip.Y + (EscHeight + line.Height) / 2f : 2 * EscRim;
            Place(line, left, Math.Max(place.Y * Screen.Height, least));
        }
    }
}
