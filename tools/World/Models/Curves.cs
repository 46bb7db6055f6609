using System;
using System.Collections.Generic;
using System.Linq;
using System.Numerics;

namespace Nerrin.World.Models;

/// <summary>Turns the keys of a movement into many evenly spaced ones on a smooth curve, so that a reader can join them with straight lines.</summary>
static class Curves
{
    const float KeysPerSecond = 20;

    /// <summary>The keys of each bone: a time in seconds, and three numbers. Keys under a bone's name with ".move" are positions, not rotations.</summary>
    public static Dictionary<string, (float Time, Vector3 Value)[]> Bake(Movement m)
    {
        var baked = new Dictionary<string, (float, Vector3)[]>();
        foreach (var (bone, keys) in m.Keys)
        {
            baked[bone] = Sample(m, keys, 0, false, bone.EndsWith(".move"));
            if (m.Mirror != null && bone.Contains(".l"))
                baked.TryAdd(bone.Replace(".l", ".r"), Sample(m, keys, m.Mirror == "later" ? 0.5f : 0, true, bone.EndsWith(".move")));
        }
        return baked;
    }

    static (float, Vector3)[] Sample(Movement m, float[][] keys, float shift, bool mirrored, bool isMove)
    {
        var count = Math.Max(2, (int)MathF.Ceiling(m.Length * KeysPerSecond) + 1);
        return Enumerable.Range(0, count).Select(i =>
        {
            var t = i / (float)(count - 1);
            var v = At(keys, m.Loop ? (t + shift) % 1f : t, m.Loop);
            // The mirror image of a movement turns the other way about y and z.
            if (mirrored) v = isMove ? v with { X = -v.X } : new Vector3(v.X, -v.Y, -v.Z);
            return (t * m.Length, v);
        }).ToArray();
    }

    static Vector3 At(float[][] keys, float t, bool loop)
    {
        if (keys.Length == 1) return V(keys[0]);
        var i = Array.FindLastIndex(keys, k => k[0] <= t + 1e-6f);
        if (!loop && i < 0) return V(keys[0]);
        if (!loop && i == keys.Length - 1) return V(keys[^1]);
        // In a loop, the last key is the same as the first one.
        var n = loop && keys[^1][0] > 0.999f ? keys.Length - 1 : keys.Length;
        if (i >= n) i = n - 1;
        if (i < 0) i = n - 1;
        var (k1, k2) = (keys[i], Next(1));
        var from = k1[0];
        var to = k2[0] <= from ? k2[0] + 1 : k2[0];
        var at = t < from ? t + 1 : t;
        var f = Math.Clamp((at - from) / (to - from), 0, 1);
        return CatmullRom(V(Next(-1)), V(k1), V(k2), V(Next(2)), f);

        float[] Next(int by) => loop ? keys[((i + by) % n + n) % n] : keys[Math.Clamp(i + by, 0, keys.Length - 1)];
    }

    static Vector3 V(float[] k) => new(k[1], k.Length > 2 ? k[2] : 0, k.Length > 3 ? k[3] : 0);

    /// <summary>A point on the smooth curve from b to c, which comes from a and continues to d.</summary>
    public static Vector3 CatmullRom(Vector3 a, Vector3 b, Vector3 c, Vector3 d, float t) =>
        0.5f * (2 * b + (c - a) * t + (2 * a - 5 * b + 4 * c - d) * t * t + (3 * b - a - 3 * c + d) * t * t * t);
}
