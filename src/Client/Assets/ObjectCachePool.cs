namespace Mox.Engine;

/// <summary>Keeps unused objects for reuse, the newest first. Objects beyond the limit are deleted.</summary>
public sealed class ObjectCachePool<T>(
    int maxCount, Action<T>? deleteAction, Func<T> initAction, Action<T>? unactiveAction = null, Action<T>? activeAction = null)
{
    readonly Stack<T> cache = new();

    public void Add(T obj)
    {
        if (cache.Count >= maxCount)
        {
            deleteAction?.Invoke(obj);
            return;
        }
        unactiveAction?.Invoke(obj);
        cache.Push(obj);
    }

    public T Get()
    {
        var obj = cache.TryPop(out var idle) ? idle : initAction();
        activeAction?.Invoke(obj);
        return obj;
    }

    public void Clear()
    {
        while (cache.TryPop(out var obj)) deleteAction?.Invoke(obj);
    }
}

/// <summary>Keeps copies of one template for reuse, such as the items of a list. All copies lie below one root object.</summary>
public sealed class SceneObjectCachePool
{
    readonly ObjectCachePool<SceneObject> cachePool;
    readonly SceneObject template, templateRoot;

    public SceneObjectCachePool(int maxCount, SceneObject template, SceneObject templateRoot)
    {
        this.template = template;
        this.templateRoot = templateRoot;
        cachePool = new(maxCount, DeleteAction, InitAction, UnActiveAction, ActiveAction);
    }

    public void Add(SceneObject item) => cachePool.Add(item);
    public SceneObject Get() => cachePool.Get();
    public void Clear() => cachePool.Clear();

    public int GetActiveChildCount()
    {
        var count = 0;
        foreach (var child in templateRoot.Transform.Children) if (child.Object.ActiveSelf) count++;
        return count;
    }

    /// <summary>Shows exactly this many items below the root.</summary>
    public void FillRootWithCount(int count)
    {
        var active = GetActiveChildCount();
        for (var i = active; i < count; i++) Get();
        for (var i = active - 1; i >= count; i--)
        {
            if (i >= 0) Add(templateRoot.Transform.GetChild(i).Object);
            else LogUtils.Error("SceneObjectCachePool.FillRootWithCount: wrong return index", i);
        }
    }

    SceneObject InitAction()
    {
        var item = template.Clone(templateRoot.Transform);
        item.Transform.LocalPosition = Vector3.Zero;
        item.Transform.LocalRotation = Quaternion.Identity;
        item.Transform.LocalScale = Vector3.One;
        return item;
    }

    static void ActiveAction(SceneObject item) => item.SetActive(true);
    static void UnActiveAction(SceneObject item) => item.SetActive(false);

    /// <summary>
    /// Destroys an item. It exists until the end of the frame, so it is taken off the list first. Otherwise the list would still count and show it.
    /// </summary>
    static void DeleteAction(SceneObject item)
    {
        item.SetActive(false);
        item.Transform.SetParent(null);
        item.Destroy();
    }
}
