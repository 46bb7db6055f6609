namespace Mox.AutoHide;

/// <summary>Hides marked pieces of scenery while they are between the main camera and the player's hero.</summary>
public sealed class AutoHideOverlap : Component
{
    const int FramesBetweenTests = 15;
    static readonly string[] AUTO_HIDE_ROOT_ARRAY = ["EnvStaticObjects", "EnvDynamicObjects"];

    /// <summary>Has no effect unless it is <see cref="AutoHideUseType.Hero"/>.</summary>
    public AutoHideUseType type = AutoHideUseType.Hero;

    readonly Dictionary<int, AutoHideGroup> hiddenMap = [];
    readonly List<AutoHideGroup> hits = [];
    /// <summary>Pieces that were added after the scene had loaded, such as trees that have grown back.</summary>
    readonly List<AutoHideGroup> grown = [];
    AutoHideGroup[]? queue = [];
    int count;

    public override void Awake()
    {
        EventConstants.PLAYER_AND_SCENE_LOADED.Listen(RefreshAutoHide);
        EventConstants.ADD_GATHER_RES.Listen(TakeGrown);
    }

    void TakeGrown(Message msg)
    {
        if (msg.Body is not Gather.GatherRes { _objTransform: { } plant }) return;
        grown.RemoveAll(group => !group.Alive());
        FindAutoHide(plant, grown);
    }

    public void RefreshAutoHide(Message? msg)
    {
        // Hidden pieces are shown first. Their renderers are switched off, so they would otherwise not be collected, and stay hidden for ever.
        hits.Clear();
        HideOnlyTheHits();
        List<AutoHideGroup> groups = [];
        foreach (var name in AUTO_HIDE_ROOT_ARRAY)
            if (Scenes.Find(name) is { } root) FindAutoHide(root.Transform, groups);
        queue = [.. groups];
    }

    /// <summary>Stops hiding and showing pieces until the next refresh. Pieces that are hidden now stay hidden.</summary>
    public void ClearAutoHide() => queue = null;

    public static bool IsAutoHide(SceneObject go) => go.GetComponent<AutoHideObject>() != null;

    public static void FindAutoHide(Transform root, List<AutoHideGroup> items)
    {
        if (root.Object.GetComponent<AutoHideObject>() is { } marker)
        {
            var group = root.Object.GetComponent<AutoHideGroup>() ?? root.Object.AddComponent<AutoHideGroup>();
            group.type = marker.type;
            group.CollectRenders();
            if (marker.cubes is { Length: > 0 }) group.AddCubes(marker.cubes);
            else group.CollectBounds();
            items.Add(group);
        }
        foreach (var child in root.Children) FindAutoHide(child, items);
    }

    public override void FrameStep()
    {
        if (queue == null || count-- > 0) return;
        count = FramesBetweenTests;
        if (type != AutoHideUseType.Hero || Data.myPlayerUnit is not { } me || !me.PlayerObj.Alive()) return;
        var (eye, way) = (Transform.Position, me.LocalPosition - Transform.Position);
        var ray = new Ray(eye, Vector3.Normalize(way));
        foreach (var group in queue.Concat(grown))
            if (group.Alive() && (group.type & type) != 0 && group.IntersectRay(ray, way.Length(), out _)) hits.Add(group);
        HideOnlyTheHits();
    }

    void HideOnlyTheHits()
    {
        foreach (var group in hits) hiddenMap.Remove(group.Object.InstanceId);
        foreach (var group in hiddenMap.Values)
            if (!group.show) group.ShowItems();
        hiddenMap.Clear();
        foreach (var group in hits)
        {
            hiddenMap[group.Object.InstanceId] = group;
            if (group.show) group.HideItems();
        }
        hits.Clear();
    }
}
