namespace Mox.Engine;

/// <summary>Loads the detached assets of objects that come near the camera's target or into the camera's view. Loaded assets stay loaded.</summary>
public sealed class PhasedResourceMgr : Singleton<PhasedResourceMgr>
{
    /// <summary>The assets of objects are loaded within the camera's distance from its target plus this many metres.</summary>
    internal const float LOAD_DISTANCE_DELTA = 30;
    /// <summary>The waiting objects are checked once every this many frames.</summary>
    const int UPDATE_DURATION = 5;

    readonly record struct LoaderChunk(ComponentRef compRef, Renderer? renderer);

    readonly LinkedList<LoaderChunk> toLoadList = [], loadedList = [];
    Frustum? cameraPlanes;
    int frameCounter;

    public void Add(ComponentRef[] references)
    {
        foreach (var reference in references) toLoadList.AddLast(new LoaderChunk(reference, reference.GetComponent<Renderer>()));
    }

    public void LoadAll() => Load(_ => true);

    public void LoadRegion(Vector3 pos, float maxDistance) =>
        Load(chunk => IsNear(chunk, pos, maxDistance) || chunk.renderer.Alive() && cameraPlanes?.Sees(Room(chunk.renderer)) == true);

    /// <summary>Loads the detached assets of all objects within a distance, whether in view or not, and then calls back.</summary>
    public IEnumerator LoadRegion(Vector3 pos, Action<object?> callback, object? data, float maxDistance)
    {
        foreach (var rebuild in Load(chunk => IsNear(chunk, pos, maxDistance)))
            while (!rebuild.isDone) yield return null;
        callback(data);
    }

    public void UnloadRegion(Vector3 pos, float minDistance) { }

    /// <summary>Remembers what the camera can see now. LoadRegion uses this view until the next call.</summary>
    public void CalculateFrustumPlanes() => cameraPlanes = Data.MainCamera?.Frustum;

    public void OnUpdate()
    {
        if (Data.cameraManager is not { } camera || !camera.viewTarget.Alive() || ++frameCounter < UPDATE_DURATION) return;
        frameCounter = 0;
        LoadRegion(camera.viewTarget.Position, camera.cameraDistance + LOAD_DISTANCE_DELTA);
    }

    public void Clear()
    {
        toLoadList.Clear();
        loadedList.Clear();
        cameraPlanes = null;
    }

    /// <summary>The space that a renderer takes up. Until its mesh has loaded, this is only a point.</summary>
    static Bounds Room(Renderer renderer) => renderer.Bounds == default ? new Bounds(renderer.Transform.Position, renderer.Transform.Position) : renderer.Bounds;

    static bool IsNear(LoaderChunk chunk, Vector3 pos, float maxDistance) => Vector3.Distance(chunk.compRef.Transform.Position, pos) < maxDistance;

    List<Coroutine> Load(Func<LoaderChunk, bool> isDue)
    {
        List<Coroutine> started = [];
        for (LinkedListNode<LoaderChunk>? node = toLoadList.First, next; node != null; node = next)
        {
            next = node.Next;
            var isGone = !node.Value.compRef.Alive();
            if (!isGone && !isDue(node.Value)) continue;
            toLoadList.Remove(node);
            if (isGone) continue;
            loadedList.AddLast(node);
            started.Add(node.Value.compRef.RebuildRef(0));
        }
        return started;
    }
}

/// <summary>Loads the detached assets of the objects below this one as the hero comes near them. A scene has at most one such loader.</summary>
public sealed class RegionLoader : Component
{
    List<PrefabRef> placeholders = [];

    public override void Start()
    {
        PhasedResourceMgr.Instance.Add([.. Object.GetComponentsInChildren<ComponentRef>(includeInactive: true)]);
        placeholders = Object.GetComponentsInChildren<PrefabRef>();
    }

    public override void FrameStep()
    {
        PhasedResourceMgr.Instance.OnUpdate();
        if (Data.cameraManager is not { } camera || !camera.viewTarget.Alive()) return;
        for (var i = placeholders.Count - 1; i >= 0; i--)
        {
            if (placeholders[i].OrNull()?.ShouldRebuild(camera.viewTarget.Position, camera.cameraDistance + PhasedResourceMgr.LOAD_DISTANCE_DELTA) != true) continue;
            placeholders[i].RebuildRef();
            placeholders.RemoveAt(i);
        }
    }

    public override void OnDestroy() => PhasedResourceMgr.Instance.Clear();
}
