namespace Mox.Build;

/// <summary>Scenery that depends on what is built. It looks at the house once per frame, however many pieces have come and gone.</summary>
public abstract class HouseWatcher : Component
{
    bool hasChanged;

    public override void Awake()
    {
        EventConstants.ADD_FURNITURE.Listen(Changed);
        EventConstants.REMOVE_FURNITURE.Listen(Changed);
    }

    void Changed(Message message) => hasChanged = true;

    protected bool TakeChange()
    {
        var was = hasChanged;
        hasChanged = false;
        return was;
    }
}
