namespace Mox.Manager;

/// <summary>What listeners of an event get. The scripts' message module makes them.</summary>
public class Message(int eventId, object? data)
{
    public int eventId = eventId;
    readonly object? data = MessageManager.Original(eventId, data);

    public int EventId => eventId;
    public object? Body => data;
}

/// <summary>What listeners of a button event get.</summary>
public class ButtonMessage(SceneObject? target, int eventId)
{
    public SceneObject? target = target;
    public int eventId = eventId;
}
