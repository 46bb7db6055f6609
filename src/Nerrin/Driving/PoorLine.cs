using System;
using System.Collections.Generic;
using System.Threading;
using Mox.Network;
using Nerrin.Engine;

namespace Nerrin.Driving;

/// <summary>The client's line to the server, as slow and unsteady as one likes. What it holds back moves on at the begin of a frame.</summary>
sealed class PoorLine : IWire, IDisposable
{
    readonly record struct Parcel(DateTimeOffset Due, LineEnd End, Action Arrive);

    /// <summary>Held also while bytes are handed over, so that no two threads do that in the same direction at once.</summary>
    readonly Lock guard = new();
    readonly Queue<Parcel> outwards = [], inwards = [];
    DateTimeOffset halted;
    TimeSpan delay;
    LineEnd? dead;

    public PoorLine()
    {
        TCPClient.Wire = this;
        GameLoop.FrameBegins += MoveOn;
    }

    static DateTimeOffset Now => Clock.Wall.GetUtcNow();

    /// <summary>From now on everything takes that much longer, in each direction.</summary>
    public void Delay(double milliseconds)
    {
        lock (guard) delay = TimeSpan.FromMilliseconds(milliseconds);
    }

    /// <summary>For so many seconds nothing gets through; then everything arrives at once.</summary>
    public void Stall(double seconds)
    {
        lock (guard) halted = Now.AddSeconds(seconds);
    }

    /// <summary>From now on all is lost that goes over this connection, and neither side hears of it. The next one is sound.</summary>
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
