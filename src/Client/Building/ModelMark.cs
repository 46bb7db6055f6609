namespace Mox.Build;

/// <summary>A marker that can be switched on at a model. It is loaded when it is first switched on.</summary>
/// <param name="place">Returns the object that the marker is attached to; null while there is no model.</param>
/// <param name="fit">Sets the size of a marker that has just been loaded.</param>
sealed class ModelMark(string path, string name, Func<Transform?> place, Action<Transform>? fit = null)
{
    SceneObject? sign;
    bool loading;

    public bool IsWanted { get; private set; }

    public void Show()
    {
        IsWanted = true;
        Refresh();
    }

    public void Hide()
    {
        IsWanted = false;
        Refresh();
    }

    public void Remove()
    {
        IsWanted = false;
        sign.OrNull()?.Destroy();
        sign = null;
    }

    public void Refresh()
    {
        if (sign.Alive()) sign.SetActive(IsWanted);
        else if (IsWanted && !loading && place() != null) CoroutineMgr.Instance.StartCoroutine(Load());
    }

    IEnumerator Load()
    {
        loading = true;
        var load = ResourceMgr.Instance.Load<SceneObject>(path);
        yield return load;
        loading = false;
        if (!IsWanted || place() is not { } at || load.Resource is not SceneObject template) yield break;
        sign = template.Clone(at);
        sign.Name = name;
        sign.Transform.LocalPosition = Vector3.Zero;
        fit?.Invoke(sign.Transform);
        sign.SetActive(true);
    }
}
