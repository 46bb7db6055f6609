namespace Nerrin.Engine;

/// <summary>The space that is visible with a given view and projection.</summary>
public readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = Matrix4x4.Transpose(viewProjection);
        Vector4 x = m.X, y = m.Y, z = m.Z, w = m.W;
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    /// <summary>The part of that space in which a box can be seen.</summary>
    public static Frustum Through(in Matrix4x4 viewProjection, in Bounds box)
    {
        Vector2 min = Vector2.One, max = -Vector2.One;
        for (var i = 0; i < 8; i++)
        {
            var corner = Vector4.Transform(box.Min + box.Size * new Vector3(i & 1, i >> 1 & 1, i >> 2), viewProjection);
            if (corner.W <= 0) return new Frustum(viewProjection);
            var seen = new Vector2(corner.X, corner.Y) / corner.W;
            (min, max) = (Vector2.Min(min, seen), Vector2.Max(max, seen));
        }
        var half = Vector2.Max((max - min) / 2, new Vector2(1e-3f));
        return new Frustum(viewProjection * Matrix4x4.CreateTranslation(new Vector3(-(min + max) / 2, 0)) * Matrix4x4.CreateScale(1 / half.X, 1 / half.Y, 1));
    }

    /// <summary>Whether the box might be visible. False only if it certainly isn't.</summary>
    public bool Sees(in Bounds b)
    {
        Vector3 center = b.Center, half = b.Size / 2;
        return Inside(left) && Inside(right) && Inside(bottom) && Inside(top) && Inside(near) && Inside(far);
        bool Inside(Vector4 p) => p.X * center.X + p.Y * center.Y + p.Z * center.Z + p.W
            + MathF.Abs(p.X) * half.X + MathF.Abs(p.Y) * half.Y + MathF.Abs(p.Z) * half.Z >= 0;
    }
}
