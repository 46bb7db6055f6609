using Mox.Manager;

namespace JqClient.Utils;

public static class EventExtensions
{
    /// <summary>Tells all listeners of the event, scripts included, before it returns.</summary>
    public static void Send(this EventConstants id, object? body = null) => MessageManager.SendMessage(id, body);

    public static void Listen(this EventConstants id, Action<Message> handler) => MessageManager.AddMessageListener(id, handler);
}
