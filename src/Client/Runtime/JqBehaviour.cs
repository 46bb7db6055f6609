namespace JqClient.Engine;

/// <summary>A component stepped by the list it is registered in, not by the engine.</summary>
public abstract class JqBehaviour : Component
{
    /// <summary>The component's node in the list of <see cref="JqBehaviourMgr"/>, by which it leaves.</summary>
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
        // A behaviour that unregisters itself ends the walk; those behind it are stepped again in the next frame.
        for (var node = itemList.First; node != null; node = node.Next)
        {
            if (!node.Value.Enabled) continue;
            try { node.Value.OnUpdate(); }
            catch (Exception e) { Log.Error($"{node.Value}: OnUpdate failed", e); }
        }
    }
}
