namespace Nerrin.Engine;

public enum Overflow
{
    /// <summary>The widget takes the text's size.</summary>
    Free,
    /// <summary>The width stands, the height follows the lines.</summary>
    Height,
    /// <summary>What does not fit is not shown.</summary>
    Clamp,
    /// <summary>The letters shrink until all fits.</summary>
    Shrink,
}

public enum TextAlign { Pivot, Left, Center, Right }
public enum TextEffect { None, Shadow, Outline }

/// <summary>A text. Its size is known as soon as it is set, also without a window.</summary>
public partial class Label : Widget
{
    readonly TextLayout layout = new();
    (string, float, FontWeight, float, float, Overflow, int, int, int, bool, float, bool, bool) arranged;
    float shownSize = 1;

    DrawnGlyph[] inks = [], effects = [];
    (int Pixels, int Effect, int Generation, int Version) drawnAs, wantedAs;
    int version;

    public float FontSize = 22;
    public FontWeight Weight;
    public TextAlign Align;
    public Overflow Overflow;
    public int MaxLines;
    /// <summary>Extra room after each letter, and between lines.</summary>
    public float Spacing, LineSpacing;
    /// <summary>Colour marks in the text are obeyed, not shown.</summary>
    public bool Markup = true;

    public TextEffect Effect;
    public Color EffectColor = new(0, 0, 0, 0.6f);
    /// <summary>The outline's width, or how far the shadow falls to the right and down.</summary>
    public float EffectDistance = 1.5f;

    int width = 100, height = 30;
    public override int Width { get { if (Overflow == Overflow.Free) Arrange(); return width; } set => width = value; }
    public override int Height { get { if (Overflow is Overflow.Free or Overflow.Height) Arrange(); return height; } set => height = value; }

    /// <summary>Of the text as it is shown, in UI units.</summary>
    [NotData] public Vector2 PrintedSize { get { Arrange(); return layout.Size; } }
    [NotData] public int LineCount { get { Arrange(); return layout.LineCount; } }
    /// <summary>Some of the text did not fit.</summary>
    [NotData] public bool IsCut { get { Arrange(); return layout.Cut; } }

    /// <summary>Where a character begins, in the label's own space, at half the height of its line; counted in the text as it is shown.</summary>
    public Vector3 CharacterPlace(int index)
    {
        Arrange();
        var (min, max) = Rectangle;
        var x = 0f;
        for (int i = 0, at = 0; i < layout.Glyphs.Count && at < index; i++)
        {
            var g = layout.Glyphs[i];
            x = g.X + g.Advance;
            at += g.Rune > 0xFFFF ? 2 : 1;
        }
        if (layout.Glyphs.Count == 0) x = (max.X - min.X) * Alignment;
        return new Vector3(min.X + x, (min.Y + max.Y) / 2, 0);
    }

    /// <summary>The character before which a point lies; for a text of one line.</summary>
    public int CharacterAt(float x)
    {
        Arrange();
        var at = 0;
        foreach (var g in layout.Glyphs)
        {
            if (x < Rectangle.Min.X + g.X + g.Advance / 2) break;
            at += g.Rune > 0xFFFF ? 2 : 1;
        }
        return at;
    }

    /// <summary>The room that a text would take in one line.</summary>
    internal float WidthOf(ReadOnlySpan<char> text)
    {
        var width = 0f;
        foreach (var rune in text.EnumerateRunes()) width += Fonts.For(rune.Value, Weight).Advance(rune.Value) * FontSize + Spacing;
        return width;
    }

    float Alignment => Align switch { TextAlign.Left => 0, TextAlign.Center => 0.5f, TextAlign.Right => 1, _ => (Pivot.Direction().X + 1) / 2 };

    void Arrange()
    {
        var now = (text, FontSize, Weight, Spacing, LineSpacing, Overflow, width, height, MaxLines, Markup, Alignment, useEllipsisEachLine, useEmotion);
        if (now == arranged) return;
        shownSize = FontSize;
        var room = new Vector2(Overflow == Overflow.Free ? float.PositiveInfinity : width, Overflow is Overflow.Clamp or Overflow.Shrink ? height : float.PositiveInfinity);
        Run(room);
        for (; Overflow == Overflow.Shrink && layout.Cut && shownSize > 6; Run(room)) shownSize *= 0.94f;
        if (Overflow == Overflow.Free) width = (int)MathF.Ceiling(layout.Size.X);
        if (Overflow is Overflow.Free or Overflow.Height) height = (int)MathF.Ceiling(layout.Size.Y);
        arranged = (text, FontSize, Weight, Spacing, LineSpacing, Overflow, width, height, MaxLines, Markup, Alignment, useEllipsisEachLine, useEmotion);
        version++;
        needProcess = useEmotion;

        void Run(Vector2 room) => layout.Arrange(text, Style, room.X, room.Y, MaxLines, Alignment);
    }

    internal override void Paint(Brush brush)
    {
        Arrange();
        if (needProcess) ProcessEmotions();
        if (layout.Glyphs.Count == 0) return;
        var pixels = Math.Clamp((int)MathF.Round(shownSize * brush.Scale.Y * 4), 4, 1600);
        var effect = Effect == TextEffect.Outline ? Math.Max(1, (int)MathF.Round(EffectDistance * brush.Scale.Y * 4)) : 0;
        var now = (pixels, effect, InkAtlas.Generation, version);
        // While the text grows or shrinks its last letters are stretched; it is set anew when it rests.
        if (now != drawnAs && (now == wantedAs || drawnAs.Generation != now.Generation || drawnAs.Version != version)) { Ink(pixels, effect); drawnAs = now; }
        wantedAs = now;

        var (min, max) = Rectangle;
        var top = new Vector2(min.X, max.Y - (Overflow is Overflow.Clamp or Overflow.Shrink ? (max.Y - min.Y - layout.Size.Y) * (1 - (Pivot.Direction().Y + 1) / 2) : 0));
        var stretch = (float)pixels / drawnAs.Pixels;
        if (Effect != TextEffect.None) Draw(brush, top, stretch, shadow: true);
        Draw(brush, top, stretch, shadow: false);
    }

    void Ink(int pixels, int effect)
    {
        var glyphs = layout.Glyphs;
        if (inks.Length < glyphs.Count) inks = new DrawnGlyph[glyphs.Count];
        if (effect > 0 && effects.Length < glyphs.Count) effects = new DrawnGlyph[glyphs.Count];
        for (var i = 0; i < glyphs.Count; i++)
        {
            var g = glyphs[i];
            inks[i] = g.Picture >= 0 ? default : GlyphCache.Get(g.Font, g.Rune, pixels);
            if (effect > 0) effects[i] = g.Picture >= 0 ? default : GlyphCache.Get(g.Font, g.Rune, pixels, effect);
        }
    }

    void Draw(Brush brush, Vector2 top, float stretch, bool shadow)
    {
        var glyphs = layout.Glyphs;
        var outline = shadow && Effect == TextEffect.Outline;
        var shift = shadow && !outline ? new Vector2(EffectDistance, -EffectDistance) * brush.Scale : Vector2.Zero;
        for (var i = 0; i < glyphs.Count; i++)
        {
            var ink = outline ? effects[i] : inks[i];
            if (ink.Region.Width == 0) continue;
            var g = glyphs[i];
            if (g.Link > 0) continue;
            var color = shadow ? EffectColor.WithAlpha(EffectColor.A * Color.A) : g.Color is { } own ? own.WithAlpha(own.A * Color.A) : Color;
            var pen = new Vector2(top.X + g.X, top.Y - g.Y) * brush.Scale + shift;
            // The baseline is on whole pixels for the whole line, else letters would dance.
            brush.Ink(ink.Region, pen + new Vector2(ink.X, ink.Top - ink.Region.Height) * stretch, color, stretch);
        }
    }
}
