namespace Nerrin.Engine;

/// <summary>A named node of the scene tree with components. Everything in a scene is one, widgets and bones included.</summary>
public sealed partial class SceneObject : EngineObject
{
    /// <summary>The objects whose components wake at the end of <see cref="WakeTogether"/>.</summary>
    static List<SceneObject>? waiting;
    static readonly Stack<List<Component>> spareLists = new();

    readonly List<Component> components = [];
    bool active = true;

    /// <summary>An empty, active object at the scene's root, or below a parent at its origin.</summary>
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

    /// <summary>Part of a template: it lives outside any scene and never wakes. Clone it to use it.</summary>
    public bool IsAsset { get; }

    public int Layer { get; set; }
    public string Tag { get; set; } = "";
    public IReadOnlyList<Component> Components => components;

    /// <summary>The object's own flag; its parents' don't count.</summary>
    public bool ActiveSelf => active;
    public bool ActiveInHierarchy { get => field && !IsDestroyed; private set; }

    /// <summary>The names from the root down, for messages to people.</summary>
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
        if (IsDestroyed) throw new InvalidOperationException($"'{Name}' is destroyed and takes no {component.GetType().Name}");
        component.Object = this;
        components.Add(component);
        Lifecycle.Refresh(component);
        return component;
    }

    internal void Forget(Component component) => components.Remove(component);

    /// <summary>Survives scene loads, with all below it.</summary>
    public void KeepAcrossScenes()
    {
        var root = Transform;
        while (root.Parent != null) root = root.Parent;
        root.Object.Survives = true;
    }

    public bool Survives { get; private set; }

    /// <summary>Gone at the end of this frame, with all below it; <see cref="DestroyNow"/> does it at once.</summary>
    public void Destroy() => Scenes.DestroyLater(this);

    public void DestroyNow()
    {
        if (IsDestroyed) return;
        Lifecycle.DestroyTree(this);
        Transform.DetachFromParent();
    }

    /// <summary>First the whole tree counts as active, then its components wake, parents first: so each finds the others.</summary>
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

    /// <summary>What the change makes active wakes after it, when all of it is in place.</summary>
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
