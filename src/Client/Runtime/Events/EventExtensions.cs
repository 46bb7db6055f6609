namespace JqClient.Utils;

public static class EventExtensions
{
    /// <summary>Sends the event to all listeners, including the scripts, and returns when they have handled it.</summary>
    public static void Send(this EventConstants id, object? body = null) => MessageManager.SendMessage(id, body);

    /// <summary>
    /// Calls the handler each time the event is sent. If the handler is a method of a component, it is removed together with the component.
    /// </summary>
    public static void Listen(this EventConstants id, Action<Message> handler)
    {
        MessageManager.AddMessageListener(id, handler);
        if (handler.Target is Component owner) owner.Destroyed += () => MessageManager.RemoveMessageListener(id, handler);
    }
}
