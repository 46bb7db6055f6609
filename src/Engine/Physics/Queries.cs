namespace Nerrin.Engine;

/// <summary>
/// Finds enabled colliders, including triggers, where they are right now, even if they were added or moved earlier in the frame. A mask has one bit
/// for each layer. Nothing here allocates.
/// </summary>
public static class Queries
{
    internal static readonly List<Collider> Colliders = [];

    /// <summary>Finds the nearest collider on the ray.</summary>
    /// <param name="through">An object that doesn't stop the ray.</param>
    public static bool Raycast(Ray ray, float max, int mask, out RayHit hit, SceneObject? through = null)
    {
        hit = default;
        foreach (var c in Colliders)
            if ((mask & 1 << c.Object.Layer) != 0 && c.Object != through && c.Raycast(ray, hit.Collider == null ? max : hit.Distance, out var found)) hit = found;
        return hit.Collider != null;
    }

    public static bool CheckSphere(Vector3 center, float radius, int mask) =>
        Find(Solid.Ball(center, radius), [], mask, any: true) > 0;
    public static bool CheckBox(Vector3 center, Vector3 half, Quaternion rotation, int mask) =>
        Find(Solid.Box(center, half, rotation), [], mask, any: true) > 0;

    /// <summary>Puts the colliders that it finds into the array, as many as fit, and returns how many there are.</summary>
    public static int OverlapSphere(Vector3 center, float radius, Collider[] into, int mask) =>
        Find(Solid.Ball(center, radius), into, mask);
    public static int OverlapBox(Vector3 center, Vector3 half, Quaternion rotation, Collider[] into, int mask) =>
        Find(Solid.Box(center, half, rotation), into, mask);

    static int Find(in Solid solid, Span<Collider> into, int mask, bool any = false)
    {
        var found = 0;
        foreach (var c in Colliders)
        {
            if (!any && found == into.Length) break;
            if ((mask & 1 << c.Object.Layer) == 0 || !solid.Overlaps(c.Solid)) continue;
            if (any) return 1;
            into[found++] = c;
        }
        return found;
    }
}
