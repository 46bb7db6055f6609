namespace Mox.World;

/// <summary>A flat strip on the world map between two points, whose pattern can move along it.</summary>
sealed class MapStrip
{
    readonly SceneObject band;
    readonly Mesh mesh;
    readonly Vector3 start, end;
    readonly float repeats;

    /// <param name="size">The strip's width, and the length after which its pattern repeats.</param>
    public MapStrip(string name, Transform parent, Vector3 start, Vector3 end, Vector2 size, Material? material)
    {
        float half = size.X / 2, length = Vector3.Distance(start, end);
        (this.start, this.end, repeats) = (start, end, length / size.Y);
        mesh = new Mesh
        {
            Name = name,
            Positions = [new(-half, 0, 0), new(-half, 0, length), new(half, 0, length), new(half, 0, 0)],
            Normals = [Vector3.UnitY, Vector3.UnitY, Vector3.UnitY, Vector3.UnitY],
            Uv = new Vector2[4],
            Indices = [0, 1, 2, 0, 2, 3],
        };
        band = new SceneObject(name, parent);
        band.Transform.Position = start;
        band.Transform.Forward = end - start;
        var renderer = band.AddComponent<MeshRenderer>();
        renderer.Mesh = mesh;
        renderer.CastsShadow = false;
        if (material != null) renderer.SharedMaterials = [material];
    }

    /// <summary>Shows the strip only while a part of it is on the screen. Returns whether it is shown.</summary>
    public bool ShowIfSeen()
    {
        if (!band.Alive()) return false;
        var isSeen = WorldMapMgr.Instance.IsLineOnScreen(start, end);
        band.SetActive(isSeen);
        return isSeen;
    }

    /// <param name="run">How far the pattern has moved, in repeats.</param>
    public void Scroll(float run)
    {
        mesh.Uv[0] = new Vector2(0, -run);
        mesh.Uv[1] = new Vector2(0, repeats - run);
        mesh.Uv[2] = new Vector2(1, repeats - run);
        mesh.Uv[3] = new Vector2(1, -run);
        mesh.Changed();
    }

    public void Destroy() => band.OrNull()?.Destroy();
}
