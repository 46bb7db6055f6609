using System.Linq;

namespace Nerrin.Engine;

// What the player sees at a point of the image.
partial class Renderer
{
    /// <summary>Everything drawn along the ray, front to back. Glow, shade and other things that the player sees through are left out.</summary>
    public static IEnumerable<Renderer> Along(Ray ray) =>
        from renderer in All.ToArray()
        where renderer.shared.Length > 0 && renderer.shared[0].Queue < Queues.Transparent && ray.Hits(renderer.Bounds, out _)
        let distance = renderer.Distance(ray)
        where distance != null
        orderby distance
        select renderer;

    /// <summary>The mesh in its current pose, in the object's own space.</summary>
    private protected virtual Mesh? Posed => null;

    float? Distance(Ray ray)
    {
        if (Posed is not { } mesh || !Matrix4x4.Invert(Transform.WorldMatrix, out var toLocal)) return null;
        return mesh.Distance(Vector3.Transform(ray.Origin, toLocal), Vector3.TransformNormal(ray.Direction, toLocal));
    }
}

partial class Mesh
{
    /// <summary>
    /// The distance from there to the nearest triangle in that direction, as a multiple of the direction's length; null if there is none.
    /// Triangles count from either side.
    /// </summary>
    internal float? Distance(Vector3 from, Vector3 way)
    {
        float? nearest = null;
        for (var i = 0; i + 2 < Indices.Length; i += 3)
        {
            var corner = Positions[Indices[i]];
            var (u, v, to) = (Positions[Indices[i + 1]] - corner, Positions[Indices[i + 2]] - corner, from - corner);
            var across = Vector3.Cross(way, v);
            var size = Vector3.Dot(u, across);
            if (size == 0) continue;
            var (alongU, turned) = (Vector3.Dot(to, across) / size, Vector3.Cross(to, u));
            var (alongV, distance) = (Vector3.Dot(way, turned) / size, Vector3.Dot(v, turned) / size);
            if (alongU >= 0 && alongV >= 0 && alongU + alongV <= 1 && distance > 0 && !(distance > nearest)) nearest = distance;
        }
        return nearest;
    }
}
