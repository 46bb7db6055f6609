using System.Globalization;

namespace Nerrin.Engine;

/// <summary>A colour: red, green, blue and alpha, each from 0 to 1. The alpha isn't premultiplied.</summary>
public readonly record struct Color(float R, float G, float B, float A = 1)
{
    public static readonly Color White = new(1, 1, 1), Black = new(0, 0, 0), Clear = new(0, 0, 0, 0), Red = new(1, 0, 0);

    internal Vector4 AsVector => new(R, G, B, A);

    public Color WithAlpha(float a) => this with { A = a };

    public static Color operator *(Color a, Color b) => new(a.R * b.R, a.G * b.G, a.B * b.B, a.A * b.A);
    public static Color operator *(Color a, float f) => new(a.R * f, a.G * f, a.B * f, a.A * f);

    public static Color Lerp(Color a, Color b, float t) =>
        new(a.R + (b.R - a.R) * t, a.G + (b.G - a.G) * t, a.B + (b.B - a.B) * t, a.A + (b.A - a.A) * t);

    /// <summary>Reads a colour that is written as "rrggbb" or "rrggbbaa", with or without "#".</summary>
    public static Color Parse(string hex)
    {
        hex = hex.TrimStart('#');
        if (hex.Length is not (6 or 8) || !uint.TryParse(hex, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var n))
            throw new FormatException($"'{hex}' isn't a color: write rrggbb or rrggbbaa");
        if (hex.Length == 6) n = n << 8 | 0xFF;
        return FromRgba(n);
    }

    /// <summary>The colour of a number 0xRRGGBBAA.</summary>
    public static Color FromRgba(uint n) => new((n >> 24) / 255f, (n >> 16 & 255) / 255f, (n >> 8 & 255) / 255f, (n & 255) / 255f);
}
