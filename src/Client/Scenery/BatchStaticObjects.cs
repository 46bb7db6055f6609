using Mox.AutoHide;

/// <summary>When the scene has loaded, merges all static scenery with the same material into one mesh, which is faster to draw.</summary>
public sealed class BatchStaticObjects : Component
{
    const string GroupPrefix = "_mName_", Batched = "Batched-";

    /// <summary>The objects whose scenery is merged, separately for each object. If the list is empty, this object's own scenery is merged.</summary>
    public List<SceneObject?> batchTargets = [];
    /// <summary>Whether to include objects that are switched off.</summary>
    public bool batchDisableObj;

    bool inited;

    public override void Awake() => EventConstants.PLAYER_AND_SCENE_LOADED.Listen(SetPatchs);

    public void SetPatchs(Message? msg)
    {
        if (inited) return;
        inited = true;
        var start = Clock.RealNow;
        if (batchTargets.Count == 0) batchTargets.Add(Object);
        foreach (var root in batchTargets)
        {
            if (root.Alive()) Regroup(root).ForEach(Combine);
            else LogUtils.Error($"{this}: one of its batchTargets doesn't exist");
        }
        GameMgr.Instance.combineMeshTime = (float)(Clock.RealNow - start);
    }

    List<SceneObject> Regroup(SceneObject root)
    {
        List<Renderer> renderers = [];
        List<SceneObject> groups = [];
        GetAllRenders(root.Transform, renderers, batchDisableObj);
        foreach (var renderer in renderers)
        {
            if (renderer.Object == root) continue;
            if (renderer.Name.Contains(Batched, StringComparison.Ordinal))
            {
                renderer.LightmapIndex = 0;
                continue;
            }
            var name = GetMaterialName(renderer);
            if (GetPatchTarget(groups, name) is not { } group) groups.Add(group = CreateNewPatchTarget(root, name));
            renderer.Transform.SetParent(group.Transform);
        }
        return groups;
    }

    static void Combine(SceneObject group)
    {
        var renderers = group.GetComponentsInChildren<MeshRenderer>();
        if (renderers.Find(r => r.Mesh == null) is { } empty) LogUtils.Error($"{empty} has no mesh");
        else if (renderers.Find(r => r.Mesh!.Parts.Length > 1) is { } parted) LogUtils.Warn($"{parted}: its mesh has several parts, so it can't be drawn as one with others");
        else CombineMeshAndRender.Init(group);
    }

    /// <summary>
    /// Collects the renderers to merge, depth first. Leaves out scenery that hides when it is in front of the hero, and anything that responds to a click.
    /// </summary>
    public static void GetAllRenders(Transform t, List<Renderer> rendererList, bool includeInactive)
    {
        if (!includeInactive && !t.Object.ActiveSelf || AutoHideOverlap.IsAutoHide(t.Object) || t.Object.GetComponent<Mox.Gather.Remark>() != null) return;
        if (t.Object.GetComponent<Renderer>() is { } renderer) rendererList.Add(renderer);
        foreach (var child in t.Children) GetAllRenders(child, rendererList, includeInactive);
    }

    public static string GetMaterialName(Renderer r) => GroupPrefix + (r.SharedMaterials is [{ } first, ..] ? first.Name : "MissingMaterial");

    public static SceneObject? GetPatchTarget(List<SceneObject> list, string materialName) => list.Find(group => group.Name == materialName);

    public static SceneObject CreateNewPatchTarget(SceneObject staticObj, string materialName)
    {
        var group = new SceneObject(materialName) { Layer = staticObj.Layer };
        group.Transform.SetParent(staticObj.Transform, keepWorld: false);
        return group;
    }
}
