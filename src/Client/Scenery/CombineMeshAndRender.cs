public static class CombineMeshAndRender
{
    const int MostVertices = 60000;

    /// <summary>Joins the meshes below an object into one, which the object itself then draws. Everything else below it, such as colliders, stays.</summary>
    public static void Init(SceneObject root)
    {
        var renderers = root.GetComponentsInChildren<MeshRenderer>().FindAll(r => r is { Enabled: true, Mesh: not null });
        if (renderers.Count < 2) return;
        var total = renderers.Sum(r => r.Mesh!.Positions.Length);
        if (total > MostVertices)
        {
            LogUtils.Error($"当前场景区域={root.Name}模型顶点数量超标,请通知地编同学检查修正={total}");
            return;
        }
        Matrix4x4.Invert(root.Transform.WorldMatrix, out var toRoot);
        var combined = root.AddComponent<MeshRenderer>();
        combined.Mesh = Mesh.Combine(root.Name, [.. renderers.Select(r => (r.Mesh!, r.Transform.WorldMatrix * toRoot))]);
        combined.SharedMaterials = renderers[0].SharedMaterials;
        combined.CastsShadow = renderers.Exists(r => r.CastsShadow);
        foreach (var renderer in renderers) renderer.DestroyNow();
        GameMgr.Instance.sceneVertexCount += total;
        GameMgr.Instance.sceneTrianglesCount += combined.Mesh.Indices.Length / 3;
    }
}
