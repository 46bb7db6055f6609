namespace JqClient.Engine;

/// <summary>A component that is stepped by <see cref="JqBehaviourMgr"/>, and not by the engine.</summary>
public abstract class JqBehaviour : Component
{
    /// <summary>The component's place in the list of <see cref="JqBehaviourMgr"/>, by which it is removed.</summary>
    [NotData] public LinkedListNode<JqBehaviour>? node;

    public virtual void OnUpdate() { }
    public virtual void OnLateUpdate() { }
    public virtual void OnFixedUpdate() { }
}

/// <summary>Steps its behaviours once per frame, the latest first.</summary>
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
        // If a behaviour removes itself from the list here, the loop ends. The behaviours after it are stepped again in the next frame.
        for (var node = itemList.First; node != null; node = node.Next)
        {
            if (!node.Value.Enabled) continue;
            try { node.Value.OnUpdate(); }
            catch (Exception e) { Log.Error($"{node.Value}: OnUpdate failed", e); }
        }
    }
}
