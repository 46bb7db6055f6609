namespace Mox.Manager;

/// <summary>
/// The client's side of the event bus. The listeners live in the script module "Mox/Manager/MessageManager";
/// a listener is removed by passing the same method of the same object again. Event 0 means none.
/// </summary>
public static class MessageManager
{
    static ScriptTable? luaMsgMgr;

    /// <summary>The event that the client has sent and the scripts are delivering right now.</summary>
    static (EventConstants Id, object? Body) posted;

    /// <summary>
    /// The scripts' part of the event bus. It is null before the scripts run, or if that module is broken; events are then dropped with a warning.
    /// </summary>
    public static ScriptTable? LuaMsgMgr
    {
        get
        {
            if (luaMsgMgr.Alive() || ScriptState.Current is not { } state) return luaMsgMgr;
            try { luaMsgMgr = state.RunText("return require('Mox/Manager/MessageManager')")?[0] as ScriptTable; }
            catch (ScriptException e) { Log.Error("the scripts' event bus can't be loaded", e); }
            return luaMsgMgr;
        }
    }

    public static void AddMessageListener(EventConstants eventId, Action<Message> handler) =>
        Forward("AddMessageListener", eventId, handler);

    public static void RemoveMessageListener(EventConstants eventId, Action<Message> handler) =>
        Forward("RemoveMessageListener", eventId, handler);

    public static void SendMessage(EventConstants eventId, object? data = null)
    {
        var outer = posted;
        posted = (eventId, data);
        try { Forward("SendMessage", eventId, data); }
        finally { posted = outer; }
    }

    public static void SendButtonMessage(SceneObject? target, EventConstants eventId) => Forward("SendButtonMessage", eventId, target);

    public static void AddButtonMessageListener(EventConstants eventId, Action<ButtonMessage> handler) =>
        Forward("AddButtonMessageListener", eventId, handler);

    public static void RemoveButtonMessageListener(EventConstants eventId, Action<ButtonMessage> handler) =>
        Forward("RemoveButtonMessageListener", eventId, handler);

    public static void AddButtonMessageListeners(Dictionary<EventConstants, Action<ButtonMessage>> handlers)
    {
        foreach (var (id, handler) in handlers) AddButtonMessageListener(id, handler);
    }

    public static void RemoveButtonMessageListeners(Dictionary<EventConstants, Action<ButtonMessage>>? handlers)
    {
        if (handlers == null) return;
        foreach (var (id, handler) in handlers) RemoveButtonMessageListener(id, handler);
    }

    static void Forward(string function, EventConstants eventId, object? argument)
    {
        if (eventId != EventConstants.BC_NONE) LuaUtils.CallLuaFunction(function, LuaMsgMgr, (int)eventId, argument);
    }

    /// <summary>Restores the type that a number had when the client sent it. The scripts deliver the events, and know only one type of number.</summary>
    internal static object? AsPosted(EventConstants eventId, object? delivered)
    {
        if (eventId != posted.Id || delivered is not (long or double)) return delivered;
        var isSame = posted.Body switch
        {
            ulong id => delivered.Equals(unchecked((long)id)),
            ValueType and IConvertible and not (bool or char or DateTime) => Number(posted.Body) == Number(delivered),
            _ => false,
        };
        return isSame ? posted.Body : delivered;

        static double Number(object value) => Convert.ToDouble(value, CultureInfo.InvariantCulture);
    }
}
