using System;
using System.Collections.Generic;
using System.Linq;
using System.Threading;
using Mox.Engine;
using Mox.Manager;
using Mox.Network;
using Nerrin.Engine;
using Nerrin.Server;

namespace Nerrin.Driving;

/// <summary>
/// Keeps client and server on one clock that advances only with the frames. They still talk over their socket, but no frame begins or ends while
/// anything is in transit: a request from one frame is answered in the next, however busy the machine is.
/// </summary>
sealed class Lockstep : IDisposable
{
    /// <summary>How long programs and threads may keep each other waiting, in real time. Only a fault takes this long.</summary>
    public static readonly TimeSpan Patience = TimeSpan.FromMinutes(5);

    readonly Func<GameServer?> server;
    readonly List<(LineEnd End, bool Reads)> lines = [];
    LineEnd? newest;
    float turned;

    public Lockstep(Func<GameServer?> server)
    {
        this.server = server;
        GameLoop.FrameBegins += Turn;
        GameLoop.FrameEnded += EndFrame;
    }

    public TurnedClock Time { get; } = new();

    /// <summary>A second window that plays along.</summary>
    public Follower? Follower { get; set; }

    /// <summary>
    /// The options for a server that shares the client's clock. It never closes a connection for being silent, since a whole day may pass in a few
    /// frames.
    /// </summary>
    public ServerOptions Fit(ServerOptions options) => options with { Clock = Time, Silence = TimeSpan.MaxValue, Seed = 1, GuidesNewcomers = false };

    /// <summary>Puts a client on the shared clock. Call this before each start of a client.</summary>
    public void TakeClient()
    {
        Clock.DriveByFrames();
        Clock.Wall = Time;
        Dice.Seed(1);
    }

    /// <summary>
    /// Adds another client's connection. Frames wait until the server has handled what that client sent, but not until the client has read the answers.
    /// </summary>
    public void Watch(LineEnd end) => lines.Add((end, Reads: false));

    /// <summary>Returns when the server has handled everything sent to it, and the client has all answers for its next frame.</summary>
    public void Settle()
    {
        if (GameDataMgr.Instance.tcpClient.End is { } end && end != newest) lines.Add((newest = end, Reads: true));
        if (!SpinWait.SpinUntil(() => lines.TrueForAll(IsQuiet), Patience))
            throw new PlayException("client and server don't settle: " + string.Join("; ", lines.Select(Describe)));
        lines.RemoveAll(line => line.End.IsOver);
    }

    void Turn(float seconds)
    {
        turned = seconds;
        Settle();
        Time.Turn(seconds);
        Settle();
        // The answers for this frame are taken before its clicks are handled. Otherwise a quick server would answer a click within the same frame,
        // and a slow one in the next.
        NetworkManager.Instance?.TakeMessages();
    }

    void EndFrame()
    {
        Settle();
        if (Follower == null) return;
        Follower.Frame(turned, Time, port => server()?.Traffic(port)?.Sent, Watch);
        Settle();
    }

    bool IsQuiet((LineEnd End, bool Reads) line)
    {
        var (near, isOver) = (line.End, line.End.IsOver);
        var far = server()?.Traffic(near.Port);
        if (isOver) return far == null;
        // A client that isn't reading won't notice that the server has closed the connection.
        if (!line.Reads) return far is not { IsClosed: false } open || open.Taken == near.Sent;
        return !near.IsClosed && far is { IsClosed: false } there && there.Taken == near.Sent && there.Sent == near.Taken;
    }

    string Describe((LineEnd End, bool Reads) line) =>
        $"port {line.End.Port} has {(line.End.Sent, line.End.Taken, line.End.IsClosed)}, the server {server()?.Traffic(line.End.Port)}";

    public void Dispose()
    {
        GameLoop.FrameBegins -= Turn;
        GameLoop.FrameEnded -= EndFrame;
    }
}
