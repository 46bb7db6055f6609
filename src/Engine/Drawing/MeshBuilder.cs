namespace Nerrin.Engine;

/// <summary>Builds a mesh from triangles, whose corners are given clockwise as seen from the front.</summary>
public sealed class MeshBuilder
{
    readonly List<Vector3> positions = [], normals = [];
    readonly List<Vector2> uv = [];
    readonly List<Color> colors = [];

    /// <summary>The colour for the triangles that are added next.</summary>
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

    /// <summary>Adds a copy of another mesh at a place, in the present colour.</summary>
    public void Add(Mesh mesh, Matrix4x4 at)
    {
        for (var i = 0; i + 2 < mesh.Indices.Length; i += 3) Triangle(Corner(i), Corner(i + 1), Corner(i + 2));

        Vector3 Corner(int i) => Vector3.Transform(mesh.Positions[mesh.Indices[i]], at);
    }

    public Mesh Build(string name = "")
    {
        if (positions.Count > ushort.MaxValue)
            throw new InvalidOperationException($"'{name}' has {positions.Count} corners, more than a mesh takes");
        var indices = new ushort[positions.Count];
        for (var i = 0; i < indices.Length; i++) indices[i] = (ushort)i;
        var mesh = new Mesh
        {
            Name = name, Positions = [.. positions], Normals = [.. normals], Uv = [.. uv], Colors = [.. colors], Indices = indices,
        };
        mesh.Changed();
        return mesh;
    }
}
