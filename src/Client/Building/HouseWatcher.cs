namespace Mox.Build;

/// <summary>Scenery that follows what is built. However many pieces come and go in a frame, it has to look only once.</summary>
public abstract class HouseWatcher : Component
{
    bool hasChanged;

    public override void Awake()
    {
        EventConstants.ADD_FURNITURE.Listen(Changed);
        EventConstants.REMOVE_FURNITURE.Listen(Changed);
    }

    public override void OnDestroy()
    {
        MessageManager.RemoveMessageListener(EventConstants.ADD_FURNITURE, Changed);
        MessageManager.RemoveMessageListener(EventConstants.REMOVE_FURNITURE, Changed);
    }

    void Changed(Message message) => hasChanged = true;

    /// <summary>Whether the house has changed since the last call.</summary>
    protected bool TakeChange()
    {
        var was = hasChanged;
        hasChanged = false;
        return was;
    }
}
