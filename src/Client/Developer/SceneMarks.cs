using Mox.Share;

namespace ColliderView;

/// <summary>Shows the invisible parts of a scene to its designer: rooms, doors, lights, paths, and areas that restrict the camera.</summary>
static class SceneMarks
{
    const int SamplesBetweenPoints = 8, RingSides = 24;
    const float SelectedAlpha = 0.75f;

    static readonly Color open = new(0.5f, 0.9f, 1, 0.35f), shut = new(1, 0.2f, 0, 0.35f), area = new(0.5f, 1, 0.5f, 0.15f), light = new(1, 0.92f, 0.02f, 0);

    static Component? selected;

    /// <summary>Selects the first mark with faces that the ray hits, and writes the path of its object to the console.</summary>
    public static void Select(Ray ray)
    {
        var nearest = float.MaxValue;
        selected = null;
        foreach (var part in Scenes.FindAll<Component>())
        {
            if (Shown(part) is not ({ } shape, { A: > 0 })) continue;
            var box = Bounds.Around([.. shape.SelectMany(face => (Vector3[])[face.A, face.B, face.C, face.D])]);
            if (ray.Hits(box, out var distance) && distance < nearest) (nearest, selected) = (distance, part);
        }
        if (selected != null) Log.Info($"selected: {selected.Object.Path} ({selected.GetType().Name})");
    }

    /// <summary>The mark's shape and colour, with the alpha of its faces; null for a component without a mark.</summary>
    public static (IEnumerable<Face> Shape, Color Color)? Of(Component part) =>
        Shown(part) is not var (shape, color) ? null : (shape, part == selected ? color.WithAlpha(SelectedAlpha) : color);

    static (IEnumerable<Face> Shape, Color Color)? Shown(Component part) => part switch
    {
        SceneRoom room when room.GetComponent<Collider>() is { } walls => ([.. Faces.Of(walls), .. Front(room)], room.enable ? open : shut),
        SceneDoorController { doorCollider: { } doorway } when doorway.Object.GetComponent<Collider>() is { } leaf => (Faces.Of(leaf), shut),
        CameraBound { cameraTarget: { } target } when target.Parent?.Object.GetComponent<Collider>() is { } bound => ([.. Faces.Of(bound), .. Ball(target.Position, 0.3f)], area),
        NavmeshCube { show: true, Transform: { Parent: not null } cube } => (Faces.Box3D(way => cube.ToWorld(way / 2)), area),
        JqPointLight lamp => (Ball(lamp.Transform.Position, lamp.Range), light),
        Mox.Cutscenes.Curve curve when (curve.points.Length - 2) * SamplesBetweenPoints is var samples => (Line(samples, i => curve.GetPosition((float)i / samples)), light),
        _ => null,
    };

    /// <summary>A gate is entered from one side. This line points to it.</summary>
    static IEnumerable<Face> Front(SceneRoom room) =>
        room.type == RoomType.Cube ? [] : Line(1, i => room.Transform.Position + room.Transform.Forward * (2 * i));

    static IEnumerable<Face> Ball(Vector3 middle, float radius) =>
        new[] { (Vector3.UnitX, Vector3.UnitY), (Vector3.UnitY, Vector3.UnitZ), (Vector3.UnitZ, Vector3.UnitX) }.SelectMany(plane => Line(RingSides, i =>
        {
            var (sin, cos) = MathF.SinCos(MathF.Tau * i / RingSides);
            return middle + (plane.Item1 * cos + plane.Item2 * sin) * radius;
        }));

    static IEnumerable<Face> Line(int steps, Func<int, Vector3> at)
    {
        for (var i = 0; i < steps; i++) yield return new Face(at(i), at(i + 1), at(i + 1), at(i));
    }
}
