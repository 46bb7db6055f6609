namespace Nerrin.Engine;

/// <summary>A mesh of loose quads that is written anew each frame, in arrays that only grow.</summary>
sealed class QuadMesh
{
    readonly Mesh mesh = new() { Parts = [(0, 0)] };
    int count;

    public void Begin(int most)
    {
        count = 0;
        if (mesh.Positions.Length >= most * 4) return;
        var room = Math.Min(16383, Math.Max(16, most * 2));
        (mesh.Positions, mesh.Uv, mesh.Colors, mesh.Indices) = (new Vector3[room * 4], new Vector2[room * 4], new Color[room * 4], Triangles(room));
    }

    /// <summary>Two triangles for each four corners.</summary>
    internal static ushort[] Triangles(int quads)
    {
        var corners = new ushort[quads * 6];
        for (int i = 0, v = 0; i < corners.Length; i += 6, v += 4)
            (corners[i], corners[i + 1], corners[i + 2], corners[i + 3], corners[i + 4], corners[i + 5]) =
                ((ushort)v, (ushort)(v + 1), (ushort)(v + 2), (ushort)v, (ushort)(v + 2), (ushort)(v + 3));
        return corners;
    }

    /// <summary>Clockwise from the lower left.</summary>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color color) => Add(a, b, c, d, color, color, 0, 1);

    /// <param name="start">The colour of a and b; c and d have the other one.</param>
    public void Add(Vector3 a, Vector3 b, Vector3 c, Vector3 d, Color start, Color end, float uFrom, float uTo)
    {
        var v = count * 4;
        if (v + 4 > mesh.Positions.Length) return;
        (mesh.Positions[v], mesh.Positions[v + 1], mesh.Positions[v + 2], mesh.Positions[v + 3]) = (a, b, c, d);
        (mesh.Uv[v], mesh.Uv[v + 1], mesh.Uv[v + 2], mesh.Uv[v + 3]) = (new(uFrom, 0), new(uFrom, 1), new(uTo, 1), new(uTo, 0));
        (mesh.Colors[v], mesh.Colors[v + 1], mesh.Colors[v + 2], mesh.Colors[v + 3]) = (start, start, end, end);
        count++;
    }

    public Mesh End()
    {
        mesh.Parts[0] = (0, count * 6);
        mesh.Changed();
        return mesh;
    }
}
