using System;
using System.Collections.Generic;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Driving;

/// <summary>A clock that advances only when it is told to. Its timers fire on the thread that advances it, at most once each time.</summary>
sealed class TurnedClock : TimeProvider
{
    /// <summary>Noon on a Monday, so that anything that depends on the day is the same in every run.</summary>
    public static readonly DateTimeOffset Start = new(2026, 1, 5, 12, 0, 0, TimeSpan.Zero);

    readonly List<Timer> timers = [];
    long ticks;

    public override long TimestampFrequency => TimeSpan.TicksPerSecond;
    public override long GetTimestamp() => Volatile.Read(ref ticks);
    public override DateTimeOffset GetUtcNow() => Start.AddTicks(GetTimestamp());

    public void Turn(double seconds)
    {
        // Rounded to whole microseconds: ten frames of 0.02f must add up to a fifth of a second, not a hair less.
        var now = Interlocked.Add(ref ticks, (long)Math.Round(seconds * 1e6) * TimeSpan.TicksPerMicrosecond);
        List<Timer> due;
        lock (timers) due = timers.FindAll(timer => timer.Due <= now);
        foreach (var timer in due) timer.Ring(now);
    }

    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period)
    {
        var timer = new Timer(this, () => callback(state));
        timer.Change(dueTime, period);
        lock (timers) timers.Add(timer);
        return timer;
    }

    sealed class Timer(TurnedClock clock, Action work) : ITimer
    {
        long every;

        public long Due { get; private set; }

        public bool Change(TimeSpan dueTime, TimeSpan period)
        {
            Due = dueTime < TimeSpan.Zero ? long.MaxValue : clock.GetTimestamp() + dueTime.Ticks;
            every = period.Ticks;
            return true;
        }

        public void Ring(long now)
        {
            Due = every > 0 ? now + every - (now - Due) % every : long.MaxValue;
            work();
        }

        public void Dispose()
        {
            lock (clock.timers) clock.timers.Remove(this);
        }

        public ValueTask DisposeAsync()
        {
            Dispose();
            return default;
        }
    }
}
