namespace Mox.Engine;

/// <summary>
/// Is notified about all resources and grass that appear or disappear, but doesn't merge their meshes, since they are fast enough to draw one by one.
/// </summary>
public sealed class MeshCombineManager : Component
{
    public static readonly HashSet<string> GATHER_NOT_BATCH_SET = ["Prb_Gather_Corpse"];
    /// <summary>The visible parts of grass that is moving, by instance id.</summary>
    public static readonly Dictionary<int, SceneObject> DestructibleUpdateDict = [];

    static MeshCombineManager? instance;

    public static MeshCombineManager Instance => instance.OrNull() ?? new SceneObject(nameof(MeshCombineManager)).AddComponent<MeshCombineManager>();

    /// <summary>Only the first manager is kept. If a scene brings another one, that is destroyed with the scene.</summary>
    public override void Awake()
    {
        if (instance.Alive()) return;
        instance = this;
        Transform.SetParent(null);
        Object.KeepAcrossScenes();
    }

    // These methods do nothing by design. "index" says in which of the field's nine parts the object is.
    public void AddGather(SceneObject obj, int index) { }
    public void RemoveGather(SceneObject obj, int index) { }
    public void AddDestructible(SceneObject obj, int index) { }
    public void RemoveDestructible(SceneObject obj, int index) { }
    public void ApplyBake() { }
    public void ClearAll() { }
    public void UpdateObjects() { }

    /// <summary>The visible parts of the object, animated ones first.</summary>
    public List<SceneObject> getRenderers(SceneObject obj) =>
        [.. obj.GetComponentsInChildren<SkinnedRenderer>().Concat<Renderer>(obj.GetComponentsInChildren<MeshRenderer>()).Select(renderer => renderer.Object)];

    public List<int> getRendererIds(SceneObject obj) => getRenderers(obj).ConvertAll(part => part.InstanceId);

    public void AddUpdateAnimationDestructible(Message msg) => AddUpdateAnimationDestructible((SceneObject)msg.Body!);
    public void AddUpdateAnimationDestructible(SceneObject obj) => AddUpdateAnimationDestructible(getRenderers(obj));
    public void AddUpdateAnimationDestructible(List<SceneObject> parts) => parts.ForEach(part => DestructibleUpdateDict.TryAdd(part.InstanceId, part));

    public void RemoveUpdateAnimationDestructible(Message msg) => RemoveUpdateAnimationDestructible((SceneObject)msg.Body!);
    public void RemoveUpdateAnimationDestructible(SceneObject obj) => RemoveUpdateAnimationDestructible(getRendererIds(obj));
    public void RemoveUpdateAnimationDestructible(List<int> ids) => ids.ForEach(id => DestructibleUpdateDict.Remove(id));
}
