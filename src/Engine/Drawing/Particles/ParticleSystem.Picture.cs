namespace Nerrin.Engine;

public sealed partial class ParticleSystem
{
    static Material? plain;

    readonly QuadMesh quads = new();
    Bounds bounds;

    public override Bounds Bounds => bounds;

    internal override void Collect(DrawList into)
    {
        if (Count == 0 || Camera.Main is not { } camera) return;
        Vector3 right = camera.Transform.Right, up = camera.Transform.Up, forward = camera.Transform.Forward;
        if (Flat) (right, up) = (Transform.Right, Transform.Forward);
        var place = WorldSpace ? Matrix4x4.Identity : Transform.WorldMatrix;
        var scale = (WorldSpace ? 1 : Transform.Scale.X) * StartSizeMultiplier;
        Vector3 min = new(float.MaxValue), max = new(float.MinValue);
        quads.Begin(Count);
        for (var i = 0; i < Count; i++)
        {
            ref readonly var p = ref particles[i];
            var age = p.Age / p.Life;
            var grown = EasesOut ? 1 - (1 - age) * (1 - age) * (1 - age) : age;
            var half = p.Size * scale * (1 + (EndSize - 1) * grown) / 2;
            var color = Color.Lerp(Color, EndColor, age);
            if (age < FadeIn) color = color.WithAlpha(color.A * age / FadeIn);
            var at = Vector3.Transform(p.Position, place);
            var (sin, cos) = MathF.SinCos(p.Angle);
            Vector3 x = (right * cos + up * sin) * half, y = (up * cos - right * sin) * half;
            if (p.Attitude is { } attitude)
                (x, y) = (Vector3.Transform(new Vector3(cos, sin, 0), attitude) * half, Vector3.Transform(new Vector3(-sin, cos, 0), attitude) * half);
            else if (Stretch > 0 && Along(Vector3.TransformNormal(p.Velocity, place), forward) is { } way)
                (x, y) = (Vector3.Cross(forward, Vector3.Normalize(way)) * half, way);
            quads.Add(at - x - y, at - x + y, at + x + y, at + x - y, color);
            var reach = new Vector3(x.Length() + y.Length());
            (min, max) = (Vector3.Min(min, at - reach), Vector3.Max(max, at + reach));
        }
        bounds = new Bounds(min, max);
        var material = DrawnMaterials.Length > 0 ? DrawnMaterials[0] : plain ??= new Material("Particle") { Name = "particle" };
        into.Add(new DrawItem(quads.End(), 0, material, Matrix4x4.Identity, Object.Layer, bounds));
    }

    Vector3? Along(Vector3 velocity, Vector3 forward)
    {
        var seen = velocity - forward * Vector3.Dot(velocity, forward);
        return seen.LengthSquared() < 1e-6f ? null : seen * Stretch / 2;
    }
}
