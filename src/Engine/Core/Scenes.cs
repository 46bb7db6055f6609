namespace Nerrin.Engine;

/// <summary>The objects at the top of the scene, and those that will be destroyed at the end of the frame.</summary>
public static partial class Scenes
{
    static readonly List<SceneObject> roots = [];
    static readonly List<EngineObject> dying = [];

    public static IReadOnlyList<SceneObject> Roots => roots;

    /// <summary>The name of the scene that was opened last.</summary>
    public static string Current { get; internal set; } = "";

    // The objects of templates are left out: other threads make them, and they are never in the scene.
    internal static void AddRoot(SceneObject o) { if (!o.IsAsset) roots.Add(o); }
    internal static void RemoveRoot(SceneObject o) { if (!o.IsAsset && roots.LastIndexOf(o) is >= 0 and var at) roots.RemoveAt(at); }

    /// <summary>The first active object with that name, or with that path, which may leave out levels ("UIRoot/UI").</summary>
    public static SceneObject? Find(string nameOrPath) => Find(nameOrPath, includeInactive: false);

    public static SceneObject? Find(string nameOrPath, bool includeInactive)
    {
        var slash = nameOrPath.IndexOf('/');
        if (slash >= 0)
        {
            var root = Find(nameOrPath[..slash], includeInactive);
            var below = root?.Transform.FindBelow(nameOrPath[(slash + 1)..])?.Object;
            return below != null && (includeInactive || below.ActiveInHierarchy) ? below : null;
        }
        foreach (var root in roots) if (Search(root) is { } found) return found;
        return null;

        SceneObject? Search(SceneObject o)
        {
            if (!includeInactive && !o.ActiveInHierarchy) return null;
            if (o.Name == nameOrPath) return o;
            foreach (var child in o.Transform.Children) if (Search(child.Object) is { } found) return found;
            return null;
        }
    }

    /// <summary>All components of a type in the scene, parents first.</summary>
    public static List<T> FindAll<T>(bool includeInactive = false) where T : class
    {
        var found = new List<T>();
        foreach (var root in roots.ToArray()) root.CollectComponents(found, includeInactive);
        return found;
    }

    /// <summary>Destroys all objects at once, except for those that are kept. Called when a scene is loaded, before the new objects wake.</summary>
    public static void Clear()
    {
        foreach (var root in roots.ToArray()) if (!root.Survives) root.DestroyNow();
    }

    internal static void DestroyLater(EngineObject o) { if (!o.IsDestroyed) dying.Add(o); }

    internal static void DestroyTheDying()
    {
        for (var i = 0; i < dying.Count; i++)
        {
            if (dying[i] is SceneObject o) o.DestroyNow();
            else if (dying[i] is Component c) c.DestroyNow();
        }
        dying.Clear();
    }

    internal static void Reset()
    {
        // A component that is being destroyed may create a new manager, which would survive the reset unnoticed. So the clearing is repeated, up to this many times.
        const int MostRounds = 5;
        for (var round = 0; round < MostRounds && roots.Count > 0; round++)
            foreach (var root in roots.ToArray()) root.DestroyNow();
        roots.Clear();
        dying.Clear();
        Current = "";
    }
}
