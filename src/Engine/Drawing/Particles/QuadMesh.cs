namespace Nerrin.Engine;

/// <summary>A mesh of separate quads, which is rebuilt in each frame. Its arrays are kept, and only grow.</summary>
sealed class QuadMesh
{
    /// <summary>The most quads that 16-bit indices can address.</summary>
    public const int MostQuads = 16384;

    readonly Mesh mesh = new() { Parts = [(0, 0)] };
    int count;

    public void Begin(int most)
    {
        count = 0;
        if (mesh.Positions.Length >= Math.Min(most, MostQuads) * 4) return;
        var room = Math.Clamp(most * 2, 16, MostQuads);
        mesh.Positions = new Vector3[room * 4];
        mesh.Uv = new Vector2[room * 4];
        mesh.Colors = new Color[room * 4];
        mesh.Indices = Triangles(room);
    }

    /// <summary>The indices for that many quads, each made of two triangles.</summary>
    internal static ushort[] Triangles(int quads)
    {
        ReadOnlySpan<int> ofOne = [0, 1, 2, 0, 2, 3];
        var corners = new ushort[quads * 6];
        for (var i = 0; i < corners.Length; i++) corners[i] = (ushort)(i / 6 * 4 + ofOne[i % 6]);
        return corners;
    }

    /// <summary>Adds a quad. Its corners are given clockwise from the lower left.</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color) => Add(a, b, c, d, color, color, 0, 1);

    /// <param name="start">The colour at the corners a and b; c and d have the colour end.</param>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color start, Color end, float uFrom, float uTo)
    {
        var v = count * 4;
        if (v + 4 > mesh.Positions.Length) return;
        Corner(v, a, new Vector2(uFrom, 0), start);
        Corner(v + 1, b, new Vector2(uFrom, 1), start);
        Corner(v + 2, c, new Vector2(uTo, 1), end);
        Corner(v + 3, d, new Vector2(uTo, 0), end);
        count++;
    }

    void Corner(int index, Vector3 position, Vector2 uv, Color color)
    {
        mesh.Positions[index] = position;
        mesh.Uv[index] = uv;
        mesh.Colors[index] = color;
    }

    public Mesh End()
    {
        mesh.Parts[0] = (0, count * 6);
        mesh.Changed();
        return mesh;
    }
}
