using System;
using System.Diagnostics;
using System.IO;
using System.IO.Pipes;
using Mox.Network;

namespace Nerrin.Driving;

/// <summary>
/// Another window on the same server that plays in step with this one. After each frame here it plays one of the same length, and this game waits for
/// that. So two players don't depend on real time, and meet in the same way on any machine. <see cref="Leader"/> is this game, as the other one sees it.
/// </summary>
sealed class Follower : IDisposable
{
    readonly NamedPipeServerStream pipe;
    readonly BinaryReader reader;
    readonly BinaryWriter writer;
    LineEnd? line;

    /// <param name="start">Starts the other program, which has to connect to the pipe with that name.</param>
    public Follower(Func<string, Process> start)
    {
        var name = $"nerrin-{Guid.NewGuid():N}";
        pipe = new(name, PipeDirection.InOut, 1, PipeTransmissionMode.Byte, PipeOptions.Asynchronous);
        (reader, writer) = (new(pipe), new(pipe));
        Program = start(name);
        var connection = pipe.WaitForConnectionAsync();
        while (!connection.Wait(TimeSpan.FromSeconds(1)))
            if (Program.HasExited) throw new PlayException("the other program has ended before it began to play");
    }

    public Process Program { get; }

    /// <summary>Whether the other game has played its file to the end. Its program may still be closing at that point.</summary>
    public bool HasEnded { get; private set; }

    /// <summary>Lets the other game play a frame.</summary>
    /// <param name="sent">Says how many bytes the server has sent to that port; null when it has no such connection.</param>
    /// <param name="watch">Called with each new connection of the other game.</param>
    public void Frame(float seconds, TurnedClock time, Func<int, long?> sent, Action<LineEnd> watch)
    {
        if (HasEnded) return;
        try
        {
            writer.Write(seconds);
            writer.Write(time.GetTimestamp());
            writer.Write(line != null && sent(line.Port) is { } count ? count : Leader.Nothing);
            writer.Flush();
            Note(reader.ReadInt32(), reader.ReadInt64(), watch);
        }
        catch (IOException)
        {
            line?.IsOver = true;
            HasEnded = true;
        }
    }

    void Note(int port, long sent, Action<LineEnd> watch)
    {
        if (port != (line?.Port ?? 0))
        {
            line?.IsOver = true;
            line = port == 0 ? null : new LineEnd { Port = port };
            if (line != null) watch(line);
        }
        line?.Sent = sent;
    }

    public void Dispose()
    {
        Program.Kill();
        pipe.Dispose();
    }
}
