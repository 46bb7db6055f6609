public static class CombineMeshAndRender
{
    const int MostVertices = 60000;

    /// <summary>Merges the meshes below an object into one, which is then drawn by the object itself. Everything else below it, such as colliders, stays.</summary>
    public static void Init(SceneObject root)
    {
        var renderers = root.GetComponentsInChildren<MeshRenderer>().FindAll(r => r is { Enabled: true, Mesh: not null });
        if (renderers.Count < 2) return;
        var total = renderers.Sum(r => r.Mesh!.Positions.Length);
        if (total > MostVertices)
        {
            LogUtils.Error($"{root.Path}: its models can't be drawn as one: they have {total} vertices, and {MostVertices} are allowed");
            return;
        }
        var isLit = renderers.Exists(IsLit);
        if (isLit && renderers.Find(r => !IsLit(r)) is { } unlit)
        {
            // A merged mesh has a light map either for all its parts or for none, so the parts that have one would lose it.
            LogUtils.Warn($"{root.Path}: its models can't be drawn as one: some have a light map, but {unlit} doesn't");
            return;
        }
        Matrix4x4.Invert(root.Transform.WorldMatrix, out var toRoot);
        var combined = root.AddComponent<MeshRenderer>();
        combined.Mesh = Mesh.Combine(root.Name, [.. renderers.Select(r => (isLit ? OnLightmap(r) : r.Mesh!, r.Transform.WorldMatrix * toRoot))]);
        combined.LightmapIndex = isLit ? 0 : -1;
        combined.SharedMaterials = renderers[0].SharedMaterials;
        combined.CastsShadow = renderers.Exists(r => r.CastsShadow);
        foreach (var renderer in renderers) renderer.DestroyNow();
        GameMgr.Instance.sceneVertexCount += total;
        GameMgr.Instance.sceneTrianglesCount += combined.Mesh.Indices.Length / 3;
    }

    static bool IsLit(MeshRenderer renderer) => renderer.LightmapIndex == 0 && renderer.Mesh!.Uv2.Length > 0;

    /// <summary>The renderer's mesh, with second texture coordinates that refer to the whole light map instead of the renderer's part of it.</summary>
    static Mesh OnLightmap(MeshRenderer renderer)
    {
        var part = renderer.LightmapScaleOffset;
        return renderer.Mesh!.WithUv2(Array.ConvertAll(renderer.Mesh.Uv2, point => point * new Vector2(part.X, part.Y) + new Vector2(part.Z, part.W)));
    }
}
