namespace Nerrin.Engine;

public enum Overflow
{
    /// <summary>The widget becomes as large as the text.</summary>
    Free,
    /// <summary>The widget keeps its width, and becomes as high as the lines need.</summary>
    Height,
    /// <summary>The widget keeps its size, and anything that doesn't fit isn't shown.</summary>
    Clamp,
    /// <summary>The widget keeps its size, and the letters shrink until the text fits.</summary>
    Shrink,
}

public enum TextAlign { Pivot, Left, Center, Right }
public enum TextEffect { None, Shadow, Outline }

/// <summary>A widget that shows text. The text's size is known as soon as it is set, even without a window.</summary>
public partial class Label : Widget
{
    /// <summary>Everything that affects where the letters go.</summary>
    readonly record struct Setting(
        string Text, float Size, FontWeight Weight, Vector2 Spacing, Overflow Overflow, int Width, int Height, int MaxLines,
        float Alignment, bool Markup, bool Ellipsis, bool Pictures, int Language, Vector2 Allowance);

    const float LeastFontSize = 6, ShrinkStep = 0.94f;

    readonly TextLayout layout = new();
    Setting arranged;
    float shownSize = 1;
    int width = 100, height = 30;
    /// <summary>The text's size without any limits, and with only its width limited; each with the setting for which it was measured.</summary>
    (Setting Of, Vector2 Size) natural, wrapped;
    /// <summary>How often the letters have been placed, so that code that draws them knows when to check again.</summary>
    int version;

    public float FontSize = 22;
    public FontWeight Weight;
    public TextAlign Align;
    public Overflow Overflow;
    public int MaxLines;
    /// <summary>The extra space after each letter, and between lines.</summary>
    public float Spacing, LineSpacing;
    /// <summary>Whether colour tags in the text colour it. If not, they are shown as written.</summary>
    public bool Markup = true;

    /// <summary>Changes a text that someone else wrote, such as a name, so that it can be put into a text with colour tags.</summary>
    public static string Plain(string? text) => (NameTranslator?.Invoke(text ?? "") ?? text ?? "").Replace("[", "[[").ReplaceLineEndings(" ");

    public TextEffect Effect;
    public Color EffectColor = new(0, 0, 0, 0.6f);
    /// <summary>The outline's width, or how far the shadow is shifted to the right and down.</summary>
    public float EffectDistance = 1.5f;

    public override int Width
    {
        get
        {
            if (Overflow == Overflow.Free) Arrange();
            return width;
        }
        set => width = value;
    }

    public override int Height
    {
        get
        {
            if (!HasFixedHeight) Arrange();
            return height;
        }
        set => height = value;
    }

    internal override Vector2 Wanted => new(SizeWith(default, ref natural).X, SizeWith(Allowance with { Y = 0 }, ref wrapped).Y);

    public override Vector2 Size => Overflow == Overflow.Free ? new Vector2(Width, Height) : new Vector2(Allowance.X > 0 ? Allowance.X : Width, Height);

    /// <summary>The size that the text would take with that much room, whatever room it has now.</summary>
    Vector2 SizeWith(Vector2 allowance, ref (Setting Of, Vector2 Size) known)
    {
        var actual = Allowance;
        Allowance = allowance;
        if (known.Of != Now)
        {
            Arrange();
            known = (Now, new Vector2(width, height));
        }
        Allowance = actual;
        return known.Size;
    }

    /// <summary>The size of the text as it is shown, in units of the interface.</summary>
    public Vector2 PrintedSize => Arranged().Size;
    public int LineCount => Arranged().LineCount;
    /// <summary>The size of the letters after shrinking to fit.</summary>
    public float ShownSize
    {
        get
        {
            Arrange();
            return shownSize;
        }
    }

    /// <summary>Whether part of the text didn't fit, and isn't shown.</summary>
    public bool IsCut => Arranged().Cut;
    /// <summary>Whether a word continues on the next line because it is longer than a line.</summary>
    public bool SplitsWord => Arranged().SplitsWord;

    /// <summary>The point where a character begins, in the label's own space and at half the height of its line. Only visible characters are counted.</summary>
    public Vector3 CharacterPlace(int index)
    {
        Arrange();
        var (min, max) = Rectangle;
        var x = 0f;
        for (int i = 0, at = 0; i < layout.Glyphs.Count && at < index; i++)
        {
            var g = layout.Glyphs[i];
            x = g.X + g.Advance;
            at += g.Length;
        }
        if (layout.Glyphs.Count == 0) x = (max.X - min.X) * Alignment;
        return new Vector3(min.X + x, (min.Y + max.Y) / 2, 0);
    }

    /// <summary>The number of the character that a point is in front of, for a text of one line.</summary>
    public int CharacterAt(float x)
    {
        Arrange();
        var at = 0;
        foreach (var g in layout.Glyphs)
        {
            if (x < Rectangle.Min.X + g.X + g.Advance / 2) break;
            at += g.Length;
        }
        return at;
    }

    /// <summary>The approximate width of the text on one line, without measuring the letters.</summary>
    internal float RoughWidth => text.Length * FontSize * 0.6f;

    /// <summary>How wide a text would be on one line.</summary>
    internal float WidthOf(ReadOnlySpan<char> text)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes()) width += Fonts.For(rune.Value, Weight).Advance(rune.Value) * FontSize + Spacing;
        return width;
    }

    /// <summary>Where the lines are within the width: 0 left, 0.5 centred, 1 right.</summary>
    internal float Alignment => Align switch
    {
        TextAlign.Left => 0,
        TextAlign.Center => 0.5f,
        TextAlign.Right => 1,
        _ => (Pivot.Direction().X + 1) / 2,
    };

    Setting Now => new(text, FontSize, Weight, new Vector2(Spacing, LineSpacing), Overflow,
        Overflow == Overflow.Free ? 0 : width, HasFixedHeight ? height : 0, MaxLines,
        Alignment, Markup, useEllipsisEachLine, useEmotion, language, Allowance);

    bool HasFixedHeight => Overflow is Overflow.Clamp or Overflow.Shrink;

    /// <summary>Where the first line begins. If the box is higher than the text, the text is on the pivot's side.</summary>
    public Vector2 TextCorner
    {
        get
        {
            var (min, max) = Rectangle;
            var spare = HasFixedHeight ? height - PrintedSize.Y : 0;
            return new Vector2(min.X, max.Y - spare * (1 - Pivot.Direction().Y) / 2);
        }
    }

    TextLayout Arranged()
    {
        Arrange();
        return layout;
    }

    void Arrange()
    {
        if (Now == arranged) return;
        var roomX = Allowance.X > 0 ? Allowance.X : Overflow == Overflow.Free ? float.PositiveInfinity : width;
        var roomY = Allowance.Y > 0 ? Allowance.Y : HasFixedHeight ? height : float.PositiveInfinity;
        var shown = ShownText;
        for (shownSize = FontSize; ; shownSize *= ShrinkStep)
        {
            layout.Arrange(shown, Style, roomX, roomY, MaxLines, Alignment);
            if ((Overflow != Overflow.Shrink && Allowance.Y == 0) || !layout.Cut || shownSize <= LeastFontSize) break;
        }
        if (Overflow == Overflow.Free) width = (int)MathF.Ceiling(Allowance.X > 0 ? roomX : layout.Size.X);
        if (!HasFixedHeight) height = (int)MathF.Ceiling(layout.Size.Y);
        arranged = Now;
        version++;
        needProcess = useEmotion || emotions.Count > 0;
    }
}
