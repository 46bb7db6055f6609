namespace Nerrin.Engine;

// How a label draws its letters once they have been placed.
public partial class Label
{
    /// <summary>Everything that affects the look of the letters. Sizes are in quarters of a pixel.</summary>
    readonly record struct Inking(int Size, int Outline, int Generation, int Version);

    const int MostQuarters = 1600;

    /// <summary>
    /// How many letters are shown of a text that is being typed. The others already have their places, so no word jumps to the next line, and the label has its
    /// final size.
    /// </summary>
    [NotData] public int Typed = int.MaxValue;

    DrawnGlyph[] inks = [], outlines = [];
    Inking inked, wanted;

    internal override void Paint(Brush brush)
    {
        Arrange();
        if (needProcess) ProcessEmotions();
        if (layout.Glyphs.Count == 0) return;
        var outline = Effect == TextEffect.Outline ? Quarters(EffectDistance) : 0;
        var now = new Inking(Quarters(shownSize), outline, InkAtlas.Generation, version);
        // While the text grows or shrinks, the letters of its last size are stretched; they are redrawn once it stops.
        var onlyScaled = now.Generation == inked.Generation && now.Version == inked.Version && now.Outline > 0 == inked.Outline > 0;
        if (now != inked && (now == wanted || !onlyScaled)) Ink(now);
        wanted = now;

        // Letters are made to fit the text's height. On a widget that is scaled unevenly they are also stretched to fit its width.
        var stretch = (float)now.Size / inked.Size * new Vector2(brush.Scale.X / brush.Scale.Y, 1);
        if (Effect != TextEffect.None) Draw(brush, stretch, behind: true);
        Draw(brush, stretch, behind: false);

        int Quarters(float units) => Math.Clamp((int)MathF.Round(units * brush.Scale.Y * 4), 1, MostQuarters);
    }

    void Ink(Inking look)
    {
        inked = look;
        var glyphs = layout.Glyphs;
        if (inks.Length < glyphs.Count) inks = new DrawnGlyph[glyphs.Count];
        if (look.Outline > 0 && outlines.Length < glyphs.Count) outlines = new DrawnGlyph[glyphs.Count];
        for (var i = 0; i < glyphs.Count; i++)
        {
            var g = glyphs[i];
            // Small pictures and links are drawn by other code: the label only leaves room for them.
            var blank = g.Picture >= 0 || g.Link > 0;
            inks[i] = blank ? default : GlyphCache.Get(g.Font, g.Rune, look.Size);
            if (look.Outline > 0) outlines[i] = blank ? default : GlyphCache.Get(g.Font, g.Rune, look.Size, look.Outline);
        }
    }

    /// <param name="behind">Whether to draw the shadow or the outline instead of the letters.</param>
    void Draw(Brush brush, Vector2 stretch, bool behind)
    {
        var glyphs = layout.Glyphs;
        var drawn = behind && Effect == TextEffect.Outline ? outlines : inks;
        var corner = TextCorner;
        var distance = behind && Effect == TextEffect.Shadow ? EffectDistance : 0;
        var fall = Vector2.Round(new Vector2(distance, -distance) * brush.Scale);
        for (var i = 0; i < Math.Min(glyphs.Count, Typed); i++)
        {
            var ink = drawn[i];
            if (ink.Region.Width == 0) continue;
            var g = glyphs[i];
            var own = behind ? EffectColor : g.Color;
            var color = own is { } c ? c.WithAlpha(c.A * Color.A) : Color;
            var pen = Vector2.Round((corner + new Vector2(g.X, -g.Y)) * brush.Scale) + fall;
            brush.Ink(ink.Region, pen + new Vector2(ink.X, ink.Top - ink.Region.Height) * stretch, color, stretch);
        }
    }
}
