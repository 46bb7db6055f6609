namespace Mox.GUI;

/// <summary>A panel that is run by the client itself, not by a script. It can remove all handlers of its buttons at once.</summary>
public class BasePanel : Component
{
    public readonly record struct Entry(EventConstants eventId, Action<ButtonMessage> handler);

    protected readonly List<Entry> eventHandlerList = [];

    /// <summary>Called once, when the panel has been put in its place on the screen.</summary>
    public virtual void Initialize() { }
    public virtual void OnShow(PanelMessage msg) { }
    public virtual void OnClose(PanelMessage msg) { }

    public void RegisterHandler(EventConstants eventId, Action<ButtonMessage> handler)
    {
        _ = GuiMgr.Instance;
        eventHandlerList.Add(new Entry(eventId, handler));
        MessageManager.AddButtonMessageListener(eventId, handler);
    }

    public override void OnDestroy() => ClearHandlers();

    public void ClearHandlers()
    {
        foreach (var (eventId, handler) in eventHandlerList) MessageManager.RemoveButtonMessageListener(eventId, handler);
        eventHandlerList.Clear();
    }
}
