/*
 * Remembers where its object has been and draws a strip of quads through those places, facing the
 * camera. LateStep drops points that are too old and records the present place; Collect then
 * rebuilds the mesh and the bounds from the list. The points are in world space, ordered from
 * oldest to newest.
 */
namespace Nerrin.Engine;

/// <summary>Draws a band behind a moving object. Setting the time below zero removes it at once.</summary>
public sealed class TrailRenderer : Renderer
{
    public float Time = 0.4f, Width = 0.2f, EndWidth;
    public Color Color = Color.White, EndColor = Color.White.WithAlpha(0);
    public float LeastStep = 0.05f;

    readonly List<(Vector3 Position, double Time)> points = [];
    readonly QuadMesh quads = new();
    static Material? plain;
    Bounds bounds;

    public override Bounds Bounds => bounds;
    public override int StepOrder => ParticleSystem.AfterMovers;

    public override void OnDisable()
    {
        base.OnDisable();
        // Otherwise a trail that is enabled again elsewhere could be joined to its old points by a
        // long band.
        points.Clear();
    }

    public override void LateStep()
    {
        var now = Clock.Time;
        var old = 0;
        while (old < points.Count && now - points[old].Time > Time) old++;
        points.RemoveRange(0, old);
        if (Time <= 0) return;
        var at = Transform.Position;
        // The newest point follows the object until it is more than LeastStep from the one before
        // it; then another is added. With 0.05 and moves of 0.02 from 0, the list is 0, 0.02, then
        // 0, 0.04, then 0, 0.04, 0.06.
        if (points.Count < 2 || Vector3.DistanceSquared(points[^2].Position, at) > LeastStep * LeastStep) points.Add((at, now));
        else points[^1] = (at, now);
    }

    internal override void Collect(DrawList into)
    {
        if (points.Count < 2 || Time <= 0 || Camera.Main is not { } camera) return;
        var eye = camera.Transform.Position;
        var now = Clock.Time;
        Vector3 min = points[0].Position, max = min, side = Side(0, eye);
        quads.Begin(points.Count - 1);
        for (var i = 1; i < points.Count; i++)
        {
            Vector3 from = points[i - 1].Position, to = points[i].Position, next = Side(i, eye);
            float a = Age(i - 1), b = Age(i), wa = Wide(a), wb = Wide(b);
            quads.Add(from - side * wa, from + side * wa, to + next * wb, to - next * wb,
                Color.Lerp(Color, EndColor, a), Color.Lerp(Color, EndColor, b), 1 - a, 1 - b);
            (min, max, side) = (Vector3.Min(min, to), Vector3.Max(max, to), next);
        }
        bounds = new Bounds(min, max).Grow(Width);
        var material = DrawnMaterials.Length > 0 ? DrawnMaterials[0] : plain ??= new Material("Particle") { Name = "trail" };
        into.Add(new DrawItem(quads.End(), 0, material, Matrix4x4.Identity, Object.Layer, bounds));

        float Age(int i) => Math.Clamp((float)((now - points[i].Time) / Time), 0, 1);
        // Half the width, as it is applied to both sides: 0.2 narrowing to 0 gives 0.05 at age
        // 0.5.
        float Wide(float age) => (Width + (EndWidth - Width) * age) / 2;
    }

    /// <summary>
    /// Crosses the line through the neighbouring points with the direction to the eye, so the
    /// band's flat side faces the camera. If that gives almost nothing, the width is zero there,
    /// since normalizing a zero vector gives NaN.
    /// </summary>
    Vector3 Side(int i, Vector3 eye)
    {
        var along = points[Math.Min(i + 1, points.Count - 1)].Position - points[Math.Max(i - 1, 0)].Position;
        var side = Vector3.Cross(along, eye - points[i].Position);
        return side.LengthSquared() < 1e-10f ? Vector3.Zero : Vector3.Normalize(side);
    }
}
