using System.Linq;

namespace Nerrin.Engine;

public sealed partial class Mesh
{
    /// <summary>Joins copies of meshes without bones, each at its place, into one mesh. Together they must have fewer than 65,536 corners.</summary>
    public static Mesh Combine(string name, (Mesh Mesh, Matrix4x4 At)[] pieces)
    {
        List<Vector3> positions = [], normals = [];
        List<ushort> indices = [];
        foreach (var (mesh, at) in pieces)
        {
            var first = positions.Count;
            // A mirrored mesh is inside out. Reversing the order of its corners corrects that.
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

    /// <summary>The mesh's values or, if it has none of that kind, the plain value for each corner.</summary>
    IEnumerable<T> Each<T>(T[] values, T plain) => values.Length == Positions.Length ? values : Enumerable.Repeat(plain, Positions.Length);
}
