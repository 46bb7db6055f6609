namespace JqClient.Engine;

/// <summary>A component whose steps are run by <see cref="JqBehaviourMgr"/> instead of the engine.</summary>
public abstract class JqBehaviour : Component
{
    /// <summary>The component's entry in the list of <see cref="JqBehaviourMgr"/>, needed to remove it.</summary>
    [NotData] public LinkedListNode<JqBehaviour>? node;

    public virtual void OnUpdate() { }
    public virtual void OnLateUpdate() { }
    public virtual void OnFixedUpdate() { }
}

/// <summary>Steps its behaviours once per frame, the newest first.</summary>
public sealed class JqBehaviourMgr
{
    readonly LinkedList<JqBehaviour> itemList = [];

    public LinkedListNode<JqBehaviour> Register(JqBehaviour item) => itemList.AddFirst(item);

    public void Unregister(LinkedListNode<JqBehaviour> node)
    {
        if (node.List == itemList) itemList.Remove(node);
    }

    public void Update()
    {
        // If a behaviour removes itself from the list here, the loop ends, and those after it miss this frame.
        for (var node = itemList.First; node != null; node = node.Next)
        {
            if (!node.Value.Enabled) continue;
            try { node.Value.OnUpdate(); }
            catch (Exception e) { Log.Error($"{node.Value}: OnUpdate failed", e); }
        }
    }
}
