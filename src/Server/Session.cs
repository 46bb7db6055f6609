using System.IO;
using System.Net;
using System.Net.Sockets;
using System.Threading;
using System.Threading.Channels;
using System.Threading.Tasks;
using ProtoBuf;

namespace Nerrin.Server;

/// <summary>Thrown when a client has sent something that no correct client ever sends. Ends its connection.</summary>
sealed class BadPacketException(string message) : Exception(message);

/// <summary>One client's connection. Messages to it wait in a queue, so that a client that doesn't read holds up nobody else.</summary>
sealed class Session(Socket socket, World world)
{
    /// <summary>The most bytes that may be waiting for a client that doesn't read. Even a busy place sends less than that in several minutes.</summary>
    const int MostBytesWaiting = 2 << 20;

    /// <summary>The limits for requests. An honest client sends fewer than fifty a second, but after a stall of many seconds they all come at once.</summary>
    const int MostAtOnce = 1000, EachSecond = 100;

    /// <summary>A longer pause between two messages counts as silence, since a client sends something every second.</summary>
    static readonly TimeSpan ShortestSilence = TimeSpan.FromSeconds(1.5);

    /// <summary>After a silence, everything that the client had sent in the meantime arrives within this time.</summary>
    static readonly TimeSpan Aftermath = TimeSpan.FromSeconds(3);

    /// <summary>How long the last messages may take before the connection is cut.</summary>
    static readonly TimeSpan Farewell = TimeSpan.FromSeconds(2);

    readonly NetworkStream stream = new(socket, ownsSocket: true);
    readonly Channel<byte[]> outgoing = Channel.CreateUnbounded<byte[]>();
    readonly Budget budget = new(world.Options.Clock, MostAtOnce, EachSecond);
    readonly CancellationTokenSource end = new();
    Turns.Share time = world.Turns.Strangers;
    string? reason;
    TimeSpan silence;
    DateTimeOffset silenceEnded;
    long written;
    volatile bool isUnheard;

    public string Name { get; } = $"{socket.RemoteEndPoint}";
    public LineEnd End { get; } = new() { Port = ((IPEndPoint)socket.RemoteEndPoint!).Port };

    /// <summary>
    /// The player who has logged in on this connection. The time that his requests take is counted on his account, so reconnecting gains him nothing.
    /// </summary>
    public Player? Player
    {
        get;
        set
        {
            field = value;
            time = value!.Account.Note<Turns.Share>();
        }
    }

    /// <summary>Whether the client is told nothing about our additions to the protocol, and can't use them.</summary>
    public bool IsPlain { get; } = world.IsPlain;

    public DateTimeOffset Began { get; } = world.Now;
    public DateTimeOffset LastHeard { get; private set; }
    public bool IsClosing => reason != null;

    public void Hear(DateTimeOffset now)
    {
        if (now - silenceEnded > Aftermath) silence = TimeSpan.Zero;
        if (now - LastHeard is var pause && pause > ShortestSilence && pause > silence && LastHeard != default) (silence, silenceEnded) = (pause, now);
        LastHeard = now;
    }

    /// <summary>
    /// How many seconds the connection has just held the client's messages back; 0 if this has already been asked. Several silences in a row don't
    /// add up: only the longest counts, since the messages held back by the others arrived in between.
    /// </summary>
    public float TakeSilence()
    {
        var taken = (float)silence.TotalSeconds;
        silence = TimeSpan.Zero;
        return taken;
    }

    public void Send<T>(Enum command, T record)
    {
        if (IsPlain) AdditionAttribute.TakeOutOf(record = Serializer.DeepClone(record)!);
        var body = DataHelper.ObjectToBytes(record, out var zipped);
        Send(command, body, zipped ? FrameHeader.Compressed : (byte)0, 0);
    }

    /// <summary>Sends a reply without a body. Errors are sent this way, since a client uses a reply's body whatever the status is.</summary>
    public void SendEmpty(Enum command, short status = 0) => Send(command, [], 0, status);

    void Send(Enum command, byte[] body, byte flags, short status)
    {
        if (IsPlain && status == 0 && AdditionAttribute.IsSentByUsAlone(command)) return;
        var header = new FrameHeader(Convert.ToInt16(command), body.Length, flags, status);
        if (!header.HasValidLength) throw new InvalidOperationException($"{command} is {body.Length} bytes long, which no client accepts");
        var frame = new byte[FrameHeader.ReplyLength + body.Length];
        header.WriteReply(frame);
        body.CopyTo(frame, FrameHeader.ReplyLength);
        if (End.Sent - Volatile.Read(ref written) > MostBytesWaiting) Close("it does not read what it is sent");
        else if (outgoing.Writer.TryWrite(frame)) End.Sent += frame.Length;
    }

    /// <summary>Sends what is waiting, then ends the connection.</summary>
    public void Close(string why)
    {
        reason ??= why;
        End.IsClosed = true;
        if (outgoing.Writer.TryComplete()) end.CancelAfter(Farewell);
    }

    /// <summary>Ends the connection as a crash would.</summary>
    public void Abort(string why)
    {
        reason ??= why;
        End.IsClosed = true;
        // The connection ends on another thread: the world may be in the middle of something, and the player's departure changes its lists.
        _ = end.CancelAsync();
    }

    /// <summary>
    /// Ends the connection if the client has cut it, and drops requests that are still waiting for their turn. While those are unread, reading from
    /// the connection wouldn't reveal that the client has gone.
    /// </summary>
    public void EndIfCut()
    {
        if (isUnheard || socket.Poll(0, SelectMode.SelectError)) Abort("it cut the connection");
    }

    public async Task Run()
    {
        // The greeting is sent first: if the client has already gone, the failed sending shows it.
        var writing = Write();
        // All else happens on another thread: a client that never stops sending must not keep the next one from connecting.
        var why = await Task.Run(Read);
        await world.Turns.Take(null, () => world.Leave(this, reason ?? why), CancellationToken.None);
        Close(why);
        End.IsOver = true;
        await writing;
        await stream.DisposeAsync();
    }

    async Task<string> Read()
    {
        var head = new byte[FrameHeader.RequestLength];
        try
        {
            while (true)
            {
                // A client that sends more than the budget allows isn't refused. It has to wait while all others are served.
                while (budget.Take() is { Ticks: > 0 } wait) await Task.Delay(wait, end.Token);
                await stream.ReadExactlyAsync(head, end.Token);
                var header = FrameHeader.ReadRequest(head);
                if (header.Magic != FrameHeader.MagicNumber) return "it does not speak this game's protocol";
                if (!header.HasValidLength) return $"it announces a message of {header.BodyLength} bytes";
                var body = new byte[header.BodyLength];
                await stream.ReadExactlyAsync(body, end.Token);
                await world.Turns.Take(time, () => world.Receive(this, (ClientRequestId)header.Command, body), end.Token);
                End.Taken += head.Length + body.Length;
            }
        }
        catch (BadPacketException e) { return e.Message; }
        catch (EndOfStreamException) { return "it closed the connection"; }
        catch (IOException e) { return e.Message; }
        catch (OperationCanceledException) { return "the server ended the connection"; }
    }

    async Task Write()
    {
        try
        {
            await foreach (var frame in outgoing.Reader.ReadAllAsync(end.Token))
            {
                await stream.WriteAsync(frame, end.Token);
                Volatile.Write(ref written, written + frame.Length);
            }
            // Only the sending half is closed. If both were closed while some of the client's bytes are unread, the last messages to it would be lost.
            socket.Shutdown(SocketShutdown.Send);
        }
        catch (Exception e) when (e is IOException or SocketException or OperationCanceledException or ObjectDisposedException)
        {
            // The reading side will notice this as well and report the reason, but only after it has read everything that is still waiting.
            isUnheard = true;
        }
    }
}
