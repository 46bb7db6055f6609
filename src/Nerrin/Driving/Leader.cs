using System;
using System.IO;
using System.IO.Pipes;
using System.Threading;
using Mox.Engine;
using Mox.Manager;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>The game that started this one, and controls its time frame by frame. See <see cref="Follower"/>.</summary>
sealed class Leader : IDisposable
{
    /// <summary>Stands for the number of bytes if the server has no connection to this game.</summary>
    public const long Nothing = -1;

    readonly TurnedClock time = new();
    readonly NamedPipeClientStream pipe;
    readonly BinaryReader reader;
    readonly BinaryWriter writer;
    bool hasPlayed;

    public Leader(string name)
    {
        pipe = new(".", name, PipeDirection.InOut);
        pipe.Connect();
        (reader, writer) = (new(pipe), new(pipe));
        GameLoop.FrameBegins += TakeMessages;
    }

    /// <summary>Puts this client on the leader's clock. Call this before each start of a client.</summary>
    public void TakeClient()
    {
        Clock.DriveByFrames();
        Clock.Wall = time;
        // The dice must not fall as the leader's do.
        Dice.Seed(2);
    }

    /// <summary>
    /// Waits until the leader has ended its frame. Returns how many seconds the next one takes here. Only now does the last one count as played,
    /// since a step of the play may send something between two frames.
    /// </summary>
    public float Await()
    {
        try
        {
            if (hasPlayed) Report();
            hasPlayed = true;
            var seconds = reader.ReadSingle();
            time.Turn((reader.ReadInt64() - time.GetTimestamp()) / (double)TimeSpan.TicksPerSecond);
            var sent = reader.ReadInt64();
            if (sent != Nothing) SpinWait.SpinUntil(() => GameDataMgr.Instance.tcpClient.End is not { IsClosed: false } end || end.Taken >= sent, Lockstep.Patience);
            return seconds;
        }
        catch (IOException) { throw new PlayException("the game that sets the clock has ended"); }
    }

    static void TakeMessages(float seconds) => NetworkManager.Instance?.TakeMessages();

    void Report()
    {
        SpinWait.SpinUntil(() => GameDataMgr.Instance.tcpClient.End is not { Port: 0, IsClosed: false, IsOver: false }, Lockstep.Patience);
        var end = GameDataMgr.Instance.tcpClient.End is { IsClosed: false, IsOver: false } open ? open : null;
        writer.Write(end?.Port ?? 0);
        writer.Write(end?.Sent ?? 0);
        writer.Flush();
    }

    public void Dispose()
    {
        GameLoop.FrameBegins -= TakeMessages;
        pipe.Dispose();
    }
}
