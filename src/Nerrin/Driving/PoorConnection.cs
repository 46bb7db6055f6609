using System;
using System.Collections.Generic;
using System.Threading;
using Mox.Network;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>
/// A connection from the client to the server that plays and tests can make slow and unreliable. Anything that it holds back moves on at the start of a frame.
/// </summary>
sealed class PoorConnection : IWire, IDisposable
{
    readonly record struct Parcel(DateTimeOffset Due, LineEnd End, Action Arrive);

    /// <summary>The lock is also held while bytes are passed on, so that no two threads do this in the same direction at once.</summary>
    readonly Lock guard = new();
    readonly Queue<Parcel> outwards = [], inwards = [];
    DateTimeOffset halted;
    TimeSpan delay;
    LineEnd? dead;

    public PoorConnection()
    {
        TCPClient.Wire = this;
        GameLoop.FrameBegins += MoveOn;
    }

    static DateTimeOffset Now => Clock.Wall.GetUtcNow();

    /// <summary>Makes everything take that much longer from now on, in each direction.</summary>
    public void Delay(double milliseconds)
    {
        lock (guard) delay = TimeSpan.FromMilliseconds(milliseconds);
    }

    /// <summary>Lets nothing through for that many seconds; then everything arrives at once.</summary>
    public void Stall(double seconds)
    {
        lock (guard) halted = Now.AddSeconds(seconds);
    }

    /// <summary>Loses everything that goes over this connection from now on, without telling either side. The next connection works again.</summary>
    public void Kill(LineEnd? end)
    {
        lock (guard) dead = end;
    }

    public void Carry(LineEnd end, bool outwards, Action arrive)
    {
        lock (guard)
        {
            if (end == dead) return;
            var held = outwards ? this.outwards : inwards;
            if (held.Count == 0 && delay == TimeSpan.Zero && Now >= halted) arrive();
            else held.Enqueue(new(Now + delay, end, arrive));
        }
    }

    public void Finish(LineEnd end)
    {
        lock (guard)
        {
            foreach (var parcel in outwards)
                if (parcel.End == end && end != dead) parcel.Arrive();
            outwards.Clear();
        }
    }

    void MoveOn(float seconds)
    {
        lock (guard)
        {
            if (Now < halted) return;
            foreach (var held in new[] { outwards, inwards })
                while (held.TryPeek(out var first) && first.Due <= Now)
                {
                    held.Dequeue();
                    if (first.End != dead) first.Arrive();
                }
        }
    }

    public void Dispose()
    {
        GameLoop.FrameBegins -= MoveOn;
        if (TCPClient.Wire == this) TCPClient.Wire = null;
    }
}
