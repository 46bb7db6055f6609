namespace Nerrin.Engine;

/// <summary>Plain meshes made in code, each a new one of its own.</summary>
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

    /// <summary>Flat, facing up; texture points from 0 to 1.</summary>
    public static Mesh Plane(float width, float depth)
    {
        var b = new MeshBuilder();
        float x = width / 2, z = depth / 2;
        b.Quad(new(-x, 0, -z), new(-x, 0, z), new(x, 0, z), new(x, 0, -z));
        return b.Build("plane");
    }

    /// <summary>A standing cylinder, cone or trunk on the ground.</summary>
    public static Mesh Cylinder(float bottom, float top, float height, int sides = 8)
    {
        var b = new MeshBuilder();
        for (var i = 0; i < sides; i++)
        {
            Vector3 from = Angles.Direction(360f * i / sides), to = Angles.Direction(360f * (i + 1) / sides), rise = Vector3.UnitY * height;
            if (top > 0) { b.Quad(to * bottom, to * top + rise, from * top + rise, from * bottom); b.Triangle(rise, from * top + rise, to * top + rise); }
            else b.Triangle(to * bottom, rise, from * bottom);
            if (bottom > 0) b.Triangle(Vector3.Zero, to * bottom, from * bottom);
        }
        return b.Build("cylinder");
    }

    /// <summary>A ball of few faces; roughness dents it, the same way each time.</summary>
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
            return (Angles.Direction(360f * (side + ring * 0.5f) / sides) * MathF.Sin(pitch) + Vector3.UnitY * MathF.Cos(pitch)) * radius * (ring == 0 || ring == rings ? 1 : dent);
        }
    }
}

/// <summary>Collects triangles, given clockwise as seen from the front.</summary>
public sealed class MeshBuilder
{
    readonly List<Vector3> positions = [], normals = [];
    readonly List<Vector2> uv = [];
    readonly List<Color> colors = [];

    /// <summary>Of what comes next.</summary>
    public Color Color { get; set; } = Color.White;

    public void Triangle(Vector3 a, Vector3 b, Vector3 c) => Triangle(a, b, c, default, default, default);

    public void Quad(Vector3 a, Vector3 b, Vector3 c, Vector3 d)
    {
        Triangle(a, b, c, Vector2.Zero, Vector2.UnitY, Vector2.One);
        Triangle(a, c, d, Vector2.Zero, Vector2.One, Vector2.UnitX);
    }

    public void Triangle(Vector3 a, Vector3 b, Vector3 c, Vector2 uvA, Vector2 uvB, Vector2 uvC)
    {
        var normal = Vector3.Cross(b - a, c - a);
        if (normal.LengthSquared() < 1e-12f) return;
        normal = Vector3.Normalize(normal);
        positions.AddRange([a, b, c]);
        normals.AddRange([normal, normal, normal]);
        uv.AddRange([uvA, uvB, uvC]);
        colors.AddRange([Color, Color, Color]);
    }

    /// <summary>A copy of another mesh at a place, in the present colour.</summary>
    public void Add(Mesh mesh, in Matrix4x4 at)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3)
            Triangle(Vector3.Transform(mesh.Positions[mesh.Indices[i]], at), Vector3.Transform(mesh.Positions[mesh.Indices[i + 1]], at), Vector3.Transform(mesh.Positions[mesh.Indices[i + 2]], at));
    }

    public Mesh Build(string name = "")
    {
        if (positions.Count > ushort.MaxValue) throw new InvalidOperationException($"'{name}' has {positions.Count} corners, more than a mesh takes");
        var indices = new ushort[positions.Count];
        for (var i = 0; i < indices.Length; i++) indices[i] = (ushort)i;
        var mesh = new Mesh { Name = name, Positions = [.. positions], Normals = [.. normals], Uv = [.. uv], Colors = [.. colors], Indices = indices };
        mesh.Changed();
        return mesh;
    }
}
