using System;

namespace Nerrin.World.Models;

/// <summary>Smooth noise from 0 to 1, the same in every build. It rises or falls about once per unit of length.</summary>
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

    /// <summary>Turns a value from 0 to 1 into one that changes softly at both ends. Values outside that range become 0 or 1.</summary>
    public static float Smooth(float t)
    {
        t = Math.Clamp(t, 0, 1);
        return t * t * (3 - 2 * t);
    }

    /// <summary>A number from 0 to 1 for a pair of whole numbers, unrelated to those of neighbouring pairs.</summary>
    public static float Hash(int a, int b)
    {
        var h = unchecked((uint)(a * 374761393 + b * 668265263));
        h = unchecked((h ^ h >> 13) * 1274126177);
        return ((h ^ h >> 16) & 0xFFFF) / 65535f;
    }
}
