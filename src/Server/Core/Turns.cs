using System.Diagnostics;
using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Server;

/// <summary>
/// Lets one request at a time into the world: always that of the connection whose requests have taken the least time. So those who ask for what takes
/// long wait for each other, however many they are, and everybody else waits at most for the one request that is being handled.
/// </summary>
sealed class Turns
{
    /// <summary>How much time a connection's requests have taken, in seconds. After a pause it counts as much as for those who went on.</summary>
    public sealed class Share
    {
        public double Used { get; set; }
    }

    readonly Lock gate = new();
    readonly PriorityQueue<TaskCompletionSource, double> waiting = new();
    bool isTaken;

    /// <summary>What the connection whose request was let in last had used by then. Nobody has saved up more than this.</summary>
    double reached;

    public async Task Take(Share share, Action handle)
    {
        await Enter(share);
        var began = Stopwatch.GetTimestamp();
        try
        {
            handle();
        }
        finally
        {
            share.Used += Stopwatch.GetElapsedTime(began).TotalSeconds;
            Leave();
        }
    }

    Task Enter(Share share)
    {
        lock (gate)
        {
            share.Used = Math.Max(share.Used, reached);
            if (!isTaken)
            {
                (isTaken, reached) = (true, share.Used);
                return Task.CompletedTask;
            }
            var turn = new TaskCompletionSource(TaskCreationOptions.RunContinuationsAsynchronously);
            waiting.Enqueue(turn, share.Used);
            return turn.Task;
        }
    }

    void Leave()
    {
        lock (gate)
        {
            isTaken = waiting.TryDequeue(out var next, out var used);
            if (!isTaken) return;
            reached = used;
            next!.SetResult();
        }
    }
}
