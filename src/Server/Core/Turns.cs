using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Server;

/// <summary>
/// Lets one request at a time into the world: always that of the account of time from which the least has been used. So those who ask for what takes
/// long wait for each other, however many they are, and everybody else waits at most for the one request that is being handled.
/// </summary>
sealed class Turns
{
    /// <summary>
    /// So many seconds can be saved up by asking for little. Then one request that took long for once, as all do on a busy machine, doesn't put its
    /// player behind all those who ask for much.
    /// </summary>
    const double MostSaved = 0.25;

    /// <summary>How many seconds the requests of one account have taken. A new account begins with as many as the busiest ones have, not with 0.</summary>
    public sealed class Share
    {
        public double? Used { get; set; }
    }

    readonly Lock gate = new();
    readonly PriorityQueue<(Share? Share, TaskCompletionSource Turn), (double Used, long Number)> waiting = new();
    bool isTaken;
    long arrived;

    /// <summary>The highest number of seconds that an account had used when one of its requests was let in.</summary>
    double reached;

    /// <summary>All who haven't logged in have one account together. So nobody gets ahead by connecting anew.</summary>
    public Share Strangers { get; } = new();

    /// <param name="share">What the account has used so far, to which this request adds; null for something so short that it goes before all requests.</param>
    /// <exception cref="OperationCanceledException">The connection has ended before its turn.</exception>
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
            // Several requests can belong to one account, which may have used more time since this one was queued.
            if (next.Share?.Used is { } used && used > place.Used) waiting.Enqueue(next, place with { Used = used });
            else if (next.Turn.TrySetResult()) (isTaken, reached) = (true, Math.Max(reached, place.Used));
        }
    }
}
