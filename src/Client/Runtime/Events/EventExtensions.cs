namespace JqClient.Utils;

public static class EventExtensions
{
    /// <summary>Tells all listeners of the event, scripts included, before it returns.</summary>
    public static void Send(this EventConstants id, object? body = null) => MessageManager.SendMessage(id, body);

    /// <summary>Calls the handler at every such event. If it is a method of a component, that ends with the component.</summary>
    public static void Listen(this EventConstants id, Action<Message> handler)
    {
        MessageManager.AddMessageListener(id, handler);
        if (handler.Target is Component owner) owner.Destroyed += () => MessageManager.RemoveMessageListener(id, handler);
    }
}
