namespace Mox.Share;

/// <summary>Loads one part of a level bit by bit, and removes another part. A script starts this event, which works only once.</summary>
[DoNotExportUX]
public sealed class PhasedLoadingEvent : SceneEvent
{
    [DoNotExportUX] public List<SceneObject> toLoadList = [], toUnloadList = [];
    /// <summary>Whether the removed part may be loaded again. If so, only its assets are unloaded, and it isn't destroyed.</summary>
    [DoNotExportUX] public bool shouldReload;

    ComponentRef[] toLoadRefSet = [], toUnloadRefSet = [];

    public override void Awake() => Init();

    public void Init() => (toLoadRefSet, toUnloadRefSet) = (References(toLoadList), References(toUnloadList));

    static ComponentRef[] References(List<SceneObject> parts) =>
        [.. parts.Where(part => part.Alive()).SelectMany(part => part.GetComponentsInChildren<ComponentRef>(includeInactive: true)).Distinct()];

    public override void OnEnter()
    {
        if (!Enabled) return;
        Enabled = false;
        StartRoutine(Load());
        Unload();
    }

    public IEnumerator Load()
    {
        foreach (var reference in toLoadRefSet)
        {
            reference.OrNull()?.RebuildRef(0);
            yield return null;
        }
    }

    public void Unload()
    {
        if (shouldReload) foreach (var reference in toUnloadRefSet) reference.OrNull()?.RemoveRef();
        else foreach (var part in toUnloadList) part.OrNull()?.Destroy();
        ResourceMgr.Instance.UnloadUnusedResource(true);
    }
}
