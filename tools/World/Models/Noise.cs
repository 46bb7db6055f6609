using System;

namespace Nerrin.World.Models;

/// <summary>Smooth noise in 0..1, the same in every build. It changes about once in a unit.</summary>
static class Noise
{
    public static float At(float x, float y)
    {
        var (column, row) = ((int)MathF.Floor(x), (int)MathF.Floor(y));
        var (right, up) = (Smooth(x - column), Smooth(y - row));
        var below = float.Lerp(Hash(column, row), Hash(column + 1, row), right);
        var above = float.Lerp(Hash(column, row + 1), Hash(column + 1, row + 1), right);
        return float.Lerp(below, above, up);
    }

    /// <summary>From 0 to 1 with a soft start and end; it stays there outside.</summary>
    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>In 0..1, and unlike that of the neighbours.</summary>
    public static float Hash(int a, int b)
    {
        var h = unchecked((uint)(a * 374761393 + b * 668265263));
        h = unchecked((h ^ h >> 13) * 1274126177);
        return ((h ^ h >> 16) & 0xFFFF) / 65535f;
    }
}
