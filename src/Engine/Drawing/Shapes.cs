namespace Nerrin.Engine;

/// <summary>Creates simple meshes. Each call returns a new one.</summary>
public static class Shapes
{
    public static Mesh Box(Vector3 size) => Box(size, Vector3.Zero);

    public static Mesh Box(Vector3 size, Vector3 center)
    {
        var b = new MeshBuilder();
        foreach (var (normal, up) in new[]
        {
            (Vector3.UnitX, Vector3.UnitY), (-Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, Vector3.UnitZ),
            (-Vector3.UnitY, Vector3.UnitZ), (Vector3.UnitZ, Vector3.UnitY), (-Vector3.UnitZ, Vector3.UnitY),
        })
        {
            var right = Vector3.Cross(normal, up);
            b.Quad(At(-right - up), At(-right + up), At(right + up), At(right - up));
            Vector3 At(Vector3 corner) => center + (normal + corner) * size / 2;
        }
        return b.Build("box");
    }

    /// <summary>A flat rectangle that faces up and shows an image once.</summary>
    public static Mesh Plane(float width, float depth)
    {
        var b = new MeshBuilder();
        float x = width / 2, z = depth / 2;
        b.Quad(new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z));
        return b.Build("plane");
    }

    /// <summary>A ball with few faces. Roughness gives it dents, which are the same in every run.</summary>
    public static Mesh Ball(float radius, int rings = 5, float roughness = 0)
    {
        var b = new MeshBuilder();
        var sides = rings * 2 - 2;
        for (var ring = 0; ring < rings; ring++)
            for (var i = 0; i < sides; i++)
            {
                Vector3 a = At(ring, i), c = At(ring + 1, i), d = At(ring + 1, i + 1), e = At(ring, i + 1);
                if (ring > 0) b.Triangle(a, c, e);
                if (ring < rings - 1) b.Triangle(e, c, d);
            }
        return b.Build("ball");

        Vector3 At(int ring, int side)
        {
            var pitch = MathF.PI * ring / rings;
            var dent = 1 - roughness * (MathF.Sin(ring * 12.9898f + side % sides * 78.233f) * 0.5f + 0.5f);
            var around = Angles.Direction(360f * (side + ring * 0.5f) / sides);
            return (around * MathF.Sin(pitch) + Vector3.UnitY * MathF.Cos(pitch)) * radius * (ring == 0 || ring == rings ? 1 : dent);
        }
    }
}
