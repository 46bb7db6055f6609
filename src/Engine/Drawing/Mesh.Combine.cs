using System.Linq;

namespace Nerrin.Engine;

public sealed partial class Mesh
{
    /// <summary>One mesh of copies of rigid ones, each at its place. Together they must have fewer than 65,536 corners.</summary>
    public static Mesh Combine(string name, (Mesh Mesh, Matrix4x4 At)[] pieces)
    {
        List<Vector3> positions = [], normals = [];
        List<ushort> indices = [];
        foreach (var (mesh, at) in pieces)
        {
            var first = positions.Count;
            // A mirrored piece is inside out; the other order turns it back.
            var order = at.GetDeterminant() < 0 ? Enumerable.Reverse(mesh.Indices) : mesh.Indices;
            indices.AddRange(order.Select(index => checked((ushort)(first + index))));
            positions.AddRange(mesh.Positions.Select(p => Vector3.Transform(p, at)));
            normals.AddRange(mesh.Each(mesh.Normals, default).Select(n => Vector3.TransformNormal(n, at)));
        }
        var combined = new Mesh
        {
            Name = name, Positions = [.. positions], Normals = [.. normals], Indices = [.. indices],
            Uv = Joined(mesh => mesh.Uv, default), Uv2 = Joined(mesh => mesh.Uv2, default), Colors = Joined(mesh => mesh.Colors, Color.White),
        };
        combined.Changed();
        return combined;

        T[] Joined<T>(Func<Mesh, T[]> values, T plain) =>
            pieces.All(piece => values(piece.Mesh).Length == 0) ? [] : [.. pieces.SelectMany(piece => piece.Mesh.Each(values(piece.Mesh), plain))];
    }

    /// <summary>A value for each corner, also where the mesh has none.</summary>
    IEnumerable<T> Each<T>(T[] values, T plain) => values.Length == Positions.Length ? values : Enumerable.Repeat(plain, Positions.Length);
}
