using System.Threading;
using Mox.SSList;

namespace Mox.Network;

/// <summary>The pool of event objects. Any thread may take one. Handled ones return to the pool at the end of the frame.</summary>
public static class SocketEventManage
{
    static readonly Lock guard = new();

    public static SList<SocketConnectEventArgs> connectEventPool { get; } = new();

    public static SocketConnectEventArgs GetNewEventArgs(
        string error, NetSocketTypes socketType, int CmdID, string[]? fields, byte[]? bytes, int bytesSize, int errorCode)
    {
        SocketConnectEventArgs e;
        lock (guard)
        {
            e = connectEventPool.Pop()!.baseElement;
            // "Handled" is still set from the object's last use. It is cleared under the pool's lock, or the pool would take the object straight
            // back.
            e.m_remove = false;
        }
        e.Error = error;
        e.NetSocketType = (int)socketType;
        e.CmdID = CmdID;
        e.fields = fields;
        e.bytesData = bytes;
        e.bytesSize = bytesSize;
        e.ErrorCode = errorCode;
        e.ArrivedAt = Clock.RealNow;
        return e;
    }

    public static void Remove(SocketConnectEventArgs connectEvent) => connectEvent.m_remove = true;

    public static void OnFrame()
    {
        lock (guard)
        {
            var walk = connectEventPool.GetGlobalBusyListSeek();
            while (walk.GetNextElement() is { } element)
            {
                if (!element.baseElement.m_remove) continue;
                element.baseElement.bytesData = null;
                connectEventPool.Push(element);
            }
        }
    }
}
