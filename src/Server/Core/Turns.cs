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
    /// <summary>How much time somebody's requests have taken, in seconds. After a pause it counts as much as for those who went on.</summary>
    public sealed class Share
    {
        public double Used { get; set; }
    }

    readonly Lock gate = new();
    readonly PriorityQueue<(Share Share, TaskCompletionSource Turn), (double Used, long Number)> waiting = new();
    bool isTaken;
    long arrived;

    /// <summary>How much time the account had used whose request was let in last. An account that was idle starts from here, so that nobody can save up time.</summary>
    double reached;

    /// <summary>All who haven't logged in have one account together. So nobody gets ahead by connecting anew.</summary>
    public Share Strangers { get; } = new();

    /// <exception cref="OperationCanceledException">The connection has ended before its turn.</exception>
    public async Task Take(Share share, Action handle, CancellationToken end)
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

    async Task Enter(Share share, CancellationToken end)
    {
        var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
        lock (gate)
        {
            share.Used = Math.Max(share.Used, reached);
            waiting.Enqueue((share, turn), (share.Used, arrived++));
            if (!isTaken) LetIn();
        }
        await using var _ = end.Register(() => turn.TrySetCanceled(end));
        await turn.Task;
    }

    void Leave(Share share, TimeSpan taken)
    {
        lock (gate)
        {
            share.Used += taken.TotalSeconds;
            LetIn();
        }
    }

    void LetIn()
    {
        isTaken = false;
        while (!isTaken && waiting.TryDequeue(out var next, out var place))
        {
            // Several requests can belong to one account, which may have used more time since this one was queued.
            if (next.Share.Used > place.Used) waiting.Enqueue(next, place with { Used = next.Share.Used });
            else if (next.Turn.TrySetResult()) (isTaken, reached) = (true, place.Used);
        }
    }
}
