namespace Nerrin.Engine;

/// <summary>The space that a view and projection show.</summary>
public readonly struct Frustum
{
    readonly Vector4 left, right, bottom, top, near, far;

    public Frustum(in Matrix4x4 viewProjection)
    {
        var m = Matrix4x4.Transpose(viewProjection);
        Vector4 x = m.X, y = m.Y, z = m.Z, w = m.W;
        (left, right, bottom, top, near, far) = (w + x, w - x, w + y, w - y, w + z, w - z);
    }

    /// <summary>False only when the box is surely out of sight.</summary>
    public bool Sees(in Bounds b)
    {
        Vector3 center = b.Center, half = b.Size / 2;
        return Inside(left) && Inside(right) && Inside(bottom) && Inside(top) && Inside(near) && Inside(far);
        bool Inside(Vector4 p) => p.X * center.X + p.Y * center.Y + p.Z * center.Z + p.W
            + MathF.Abs(p.X) * half.X + MathF.Abs(p.Y) * half.Y + MathF.Abs(p.Z) * half.Z >= 0;
    }
}
