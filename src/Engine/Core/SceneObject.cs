namespace Nerrin.Engine;

/// <summary>An object in the tree of a scene, with a name and components. Everything in a scene is a scene object, even widgets and bones.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>The objects whose components wake at the end of <see cref="WakeTogether"/>.</summary>
    static List<SceneObject>? waiting;
    static readonly Stack<List<Component>> spareLists = new();

    readonly List<Component> components = [];
    bool active = true;

    /// <summary>Creates an empty, active object at the top of the scene, or at a parent's origin.</summary>
    public SceneObject(string name = "", Transform? parent = null) : this(name, asset: false)
    {
        if (parent != null) Transform.SetParent(parent, keepWorld: false);
    }

    internal SceneObject(string name, bool asset)
    {
        Name = name;
        IsAsset = asset;
        Transform = new Transform(this);
        if (!asset) Scenes.AddRoot(this);
        RefreshActive();
    }

    public Transform Transform { get; }

    /// <summary>Whether this is a part of a template, which is in no scene and never wakes. Clone it to use it.</summary>
    public bool IsAsset { get; }

    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public IReadOnlyList<Component> Components => components;

    /// <summary>Whether the object itself is switched on, whatever its parents are.</summary>
    public bool ActiveSelf => active;
    public bool ActiveInHierarchy { get => field && !IsDestroyed; private set; }

    /// <summary>The names of the object's parents and its own, joined by "/", for messages.</summary>
    public string Path => Transform.Parent == null ? Name : Transform.Parent.Object.Path + "/" + Name;

    public void SetActive(bool value)
    {
        if (active == value || IsDestroyed) return;
        active = value;
        RefreshActive();
    }

    public T AddComponent<T>() where T : Component, new() => Add(new T());

    public Component AddComponent(Type type) => Add((Component)Activator.CreateInstance(type)!);

    T Add<T>(T component) where T : Component
    {
        if (IsDestroyed) throw new InvalidOperationException($"'{Name}' is destroyed: it can't take a {component.GetType().Name}");
        component.Object = this;
        components.Add(component);
        Lifecycle.Refresh(component);
        return component;
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <summary>Keeps the object and everything below it when another scene is loaded.</summary>
    public void KeepAcrossScenes()
    {
        var root = Transform;
        while (root.Parent != null) root = root.Parent;
        root.Object.Survives = true;
    }

    public bool Survives { get; private set; }

    /// <summary>Destroys the object and everything below it at the end of this frame; <see cref="DestroyNow"/> does it at once.</summary>
    public void Destroy() => Scenes.DestroyLater(this);

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        Lifecycle.DestroyTree(this);
        Transform.DetachFromParent();
    }

    /// <summary>Marks the whole tree as active, and only then wakes its components, parents first, so that each component finds the others.</summary>
    internal void RefreshActive()
    {
        if (!MarkActive()) return;
        if (waiting != null) waiting.Add(this);
        else RefreshComponents();
    }

    bool MarkActive()
    {
        var now = !IsAsset && !IsDestroyed && active && (Transform.Parent?.Object.ActiveInHierarchy ?? true);
        if (now == ActiveInHierarchy) return false;
        ActiveInHierarchy = now;
        for (var i = 0; i < Transform.Children.Count; i++) Transform.Children[i].Object.MarkActive();
        return true;
    }

    // A component that wakes may destroy or move the others, so the list is made first.
    void RefreshComponents()
    {
        var all = spareLists.TryPop(out var spare) ? spare : [];
        CollectComponents(all, includeInactive: true);
        foreach (var component in all) Lifecycle.Refresh(component);
        all.Clear();
        spareLists.Push(all);
    }

    /// <summary>Makes a change, and wakes the objects that it activates only once it is complete.</summary>
    internal static void WakeTogether(Action change)
    {
        var changed = waiting = [];
        try { change(); }
        finally { waiting = null; }
        foreach (var o in changed) o.RefreshComponents();
    }

    public void SetLayerOfTree(int layer)
    {
        Layer = layer;
        foreach (var child in Transform.Children) child.Object.SetLayerOfTree(layer);
    }
}
