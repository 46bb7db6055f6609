using System.Runtime.CompilerServices;

namespace Mox.Engine;

public sealed partial class ResourceMgr
{
    const float FarAway = 10000;

    /// <summary>
    /// Maps each instance to the path of its template. Instances that are destroyed with their scene aren't kept in memory by this table.
    /// </summary>
    readonly ConditionalWeakTable<SceneObject, string> activedPool = [];
    readonly Dictionary<string, List<SceneObject>> deactivedPool = [];
    SceneObject? root;

    /// <summary>Creates the object that holds unused instances until they are needed again. It is far away from every scene.</summary>
    public void StartUp()
    {
        root = new SceneObject("ResourcePool");
        root.Transform.Position = new Vector3(FarAway);
        root.KeepAcrossScenes();
    }

    /// <summary>Returns an instance of a loaded template: an unused one if there is any, otherwise a new one. The caller has to position it.</summary>
    public SceneObject? Instantiate(WaitForResourceLoad res, bool active = true, int batch = 1)
    {
        if (res.Resource is not SceneObject template || template.IsDestroyed) return null;
        var reused = TakeParked(res.Path);
        var go = reused ?? template.Clone();
        var animation = go.GetComponent<AnimationPlayer>();
        if (reused == null) animation?.Sample();
        go.Transform.LocalPosition = Vector3.Zero;
        if (active)
        {
            go.SetActive(true);
            if (reused != null && animation != null) Show(go, animation);
            PerformanceMgr.Instance.Consume(1);
        }
        activedPool.AddOrUpdate(go, res.Path);
        return go;
    }

    SceneObject? TakeParked(string path)
    {
        if (!deactivedPool.TryGetValue(path, out var parked)) return null;
        while (parked.Count > 0)
        {
            var last = parked[^1];
            parked.RemoveAt(parked.Count - 1);
            if (last.Alive()) return last;
        }
        return null;
    }

    static void Show(SceneObject go, AnimationPlayer animation)
    {
        foreach (var renderer in go.GetComponentsInChildren<Renderer>()) renderer.Enabled = true;
        animation.Enabled = true;
        if (animation.Default != null) animation.Play(animation.DefaultClip);
    }

    /// <summary>Keeps an instance of a template for reuse; destroys any other object.</summary>
    public void Destroy(SceneObject? go)
    {
        if (!Main.IsRunning || !root.Alive() || !go.Alive()) return;
        if (!activedPool.Remove(go, out var path))
        {
            go.Destroy();
            return;
        }
        // An animated model is only hidden, since switching it off and on takes longer.
        if (go.GetComponent<AnimationPlayer>() is { } animation)
        {
            animation.Enabled = false;
            foreach (var renderer in go.GetComponentsInChildren<Renderer>()) renderer.Enabled = false;
        }
        else go.SetActive(false);
        go.Transform.SetParent(root.Transform, keepWorld: false);
        go.Transform.LocalPosition = Vector3.Zero;
        if (!deactivedPool.TryGetValue(path, out var parked)) deactivedPool[path] = parked = [];
        parked.Add(go);
    }
}
