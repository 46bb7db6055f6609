namespace Mox.Manager;

/// <summary>What an event's listeners receive. The scripts' message module creates it.</summary>
public class Message(EventConstants eventId, object? data)
{
    public EventConstants eventId = eventId;
    readonly object? data = MessageManager.AsPosted(eventId, data);

    public Message(int eventId, object? data) : this((EventConstants)eventId, data) { }

    public EventConstants EventId => eventId;
    public object? Body => data;
}

/// <summary>What a button event's listeners receive.</summary>
public class ButtonMessage(SceneObject? target, EventConstants eventId)
{
    public SceneObject? target = target;
    public EventConstants eventId = eventId;

    public ButtonMessage(SceneObject? target, int eventId) : this(target, (EventConstants)eventId) { }
}
