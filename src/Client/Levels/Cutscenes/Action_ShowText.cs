namespace Mox.Cutscenes;

/// <summary>Shows the texts of a cutscene: a subtitle, or a line in the middle of the screen. A text may be typed letter by letter.</summary>
public sealed class Action_ShowText : ScreenAction
{
    const int Bottom = 0, Center = 1, EscSize = 20, EscRim = 14;
    /// <summary>Where the texts stand, as shares of the screen's width and height.</summary>
    static readonly Vector2 BottomPlace = new(0.5f, 0.06f), CenterPlace = new(0.5f, 0.55f), EscPlace = new(0.9f, 0.02f);

    /// <summary>How bold the letters are. The game has only one font.</summary>
    public FontWeight font;
    public int centerTextSize = 24, bottomTextSize = 20;
    public string escText = "按ESC跳过";

    string currentShowText = "";
    /// <summary>How many real seconds typing a letter takes; 0 when no text is being typed.</summary>
    float showSingleTime;
    double startTime;
    Label? centerText, bottomText, esc;
    /// <summary>The label that shows the newest text.</summary>
    Label? shown;
    /// <summary>The widths of the texts when they are complete. A line is centred by this width, so that it doesn't move while it is typed.</summary>
    float centerWidth, bottomWidth;

    public override void Awake() => Object.SendMessage("GetCurrentFont");

    public void SetFont(FontWeight f)
    {
        LogUtils.Debug("targetFont =", f);
        font = f;
        bottomText?.Weight = f;
    }

    public Label GetBottomTextFiled() => bottomText ??= Line("Subtitle", bottomTextSize);
    public Label GetCenterTextFiled() => centerText ??= Line("Title", centerTextSize);

    /// <param name="type">Where the text shows: 0 at the bottom of the screen, 1 in the middle.</param>
    /// <param name="value">How many seconds typing a letter takes; with 0 the whole text shows at once.</param>
    public void SetTextValue(string text, int type, float value)
    {
        text = LanguageString.Say(text);
        (currentShowText, showSingleTime, startTime) = (text, value, RealTime);
        if (type is not (Bottom or Center)) return;
        shown = type == Center ? GetCenterTextFiled() : GetBottomTextFiled();
        shown.Text = text;
        (type == Center ? ref centerWidth : ref bottomWidth) = shown.PrintedSize.X;
        if (value > 0) shown.Text = "";
    }

    public void ShowTextByTime(Label element)
    {
        var letters = (RealTime - startTime) / showSingleTime;
        if (letters > currentShowText.Length) showSingleTime = 0;
        element.Text = currentShowText[..(int)Math.Min(letters, currentShowText.Length)];
    }

    public void FadeTextValue(float value) => shown?.Alpha = value;

    /// <summary>Shows the button that skips the cutscene, as the Escape key does.</summary>
    public void ShowEscText()
    {
        if (esc != null) return;
        esc = Line("Skip", EscSize);
        esc.Text = LanguageString.Say(escText);
        EventListener.Get(esc.Object).onClick = _ => Object.GetComponentInParent<Cutscene>()?.Skip();
        esc.Object.GetComponent<TouchArea>()!.Margin = EscRim;
        var back = new SceneObject("Back", esc.Transform).AddComponent<AdvancedSprite>();
        (back.SpriteName, back.Stretch, back.Margins, back.Depth) = ("ButtonQuiet", Stretch.Both, new Vector4(-EscRim), -1);
        esc.Object.AddComponent<GUI.Beckons>();
    }

    /// <summary>Who presses Escape, or clicks "Skip", just as the cutscene ends by itself, still means to skip it.</summary>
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
        Put(bottomText, BottomPlace, bottomWidth);
        Put(centerText, CenterPlace, centerWidth);
        Put(esc, EscPlace, 0);

        static void Put(Label? line, Vector2 place, float width)
        {
            if (line == null) return;
            var left = Math.Min(place.X * Screen.Width - width / 2, Screen.Width - line.PrintedSize.X - 2 * EscRim);
            Place(line, left, Math.Max(place.Y * Screen.Height, 2 * EscRim));
        }
    }
}
