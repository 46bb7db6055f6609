using System.Collections.Concurrent;

namespace Nerrin.Engine;

/// <summary>The only way for other threads to get back to the game. Sockets and loads use it.</summary>
public static class MainThread
{
    static readonly ConcurrentQueue<Action> waiting = new();

    /// <summary>Runs the action on the main thread at the start of the next frame, in the order of the calls.</summary>
    public static void Post(Action action) => waiting.Enqueue(action);

    internal static void RunPosted()
    {
        for (var n = waiting.Count; n > 0 && waiting.TryDequeue(out var action); n--)
        {
            try { action(); }
            catch (Exception e) { Log.Error("handed-over work failed", e); }
        }
    }

    internal static void Reset() => waiting.Clear();
}
