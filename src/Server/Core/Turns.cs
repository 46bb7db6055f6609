using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Server;

/// <summary>
/// Lets one request at a time into the world: always one from the player whose requests have taken the least time so far. So players with slow
/// requests wait for each other, however many they are, and everyone else waits at most for the one request that is being handled.
/// </summary>
sealed class Turns
{
    /// <summary>
    /// How many seconds a player can save up with quick requests. Thanks to them, a single slow request, as happens on a busy machine, doesn't put
    /// him behind those who send many slow ones.
    /// </summary>
    const double MostSaved = 0.25;

    /// <summary>How many seconds one player's requests have taken. A new player starts with as many as the busiest ones have, not with 0.</summary>
    public sealed class Share
    {
        public double? Used { get; set; }
    }

    readonly Lock gate = new();
    readonly PriorityQueue<(Share? Share, TaskCompletionSource Turn), (double Used, long Number)> waiting = new();
    bool isTaken;
    long arrived;

    /// <summary>The most time that any player had used when one of his requests was let in.</summary>
    double reached;

    /// <summary>The share that everyone who hasn't logged in yet has in common, so that nobody gets ahead by reconnecting.</summary>
    public Share Strangers { get; } = new();

    /// <param name="share">The time used so far, which this request adds to; null for something so short that it goes before all requests.</param>
    /// <exception cref="OperationCanceledException">The connection ended before its turn came.</exception>
    public async Task Take(Share? share, Action handle, CancellationToken end)
    {
        await Enter(share, end);
        var began = Stopwatch.GetTimestamp();
        try
        {
            handle();
        }
        finally
        {
            Leave(share, Stopwatch.GetElapsedTime(began));
        }
    }

    async Task Enter(Share? share, CancellationToken end)
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (gate)
        {
            var used = share == null ? double.NegativeInfinity : Math.Max(share.Used ?? reached, reached - MostSaved);
            share?.Used = used;
            waiting.Enqueue((share, turn), (used, arrived++));
            if (!isTaken) LetIn();
        }
        await using var _ = end.Register(() => turn.TrySetCanceled(end));
        await turn.Task;
    }

    void Leave(Share? share, TimeSpan taken)
    {
        lock (gate)
        {
            share?.Used += taken.TotalSeconds;
            LetIn();
        }
    }

    void LetIn()
    {
        isTaken = false;
        while (!isTaken && waiting.TryDequeue(out var next, out var place))
        {
            // Several requests can share one entry, which may have used more time since this one was queued.
            if (next.Share?.Used is { } used && used > place.Used) waiting.Enqueue(next, place with { Used = used });
            else if (next.Turn.TrySetResult()) (isTaken, reached) = (true, Math.Max(reached, place.Used));
        }
    }
}
