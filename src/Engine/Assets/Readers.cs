using System.Collections.Concurrent;
using System.Threading;

namespace Nerrin.Engine;

/// <summary>
/// The threads that read and decode files. They are not the thread pool's: a scene's hundred files would hold up the sockets there,
/// and every thread that has once parsed a large file keeps a megabyte of buffers.
/// </summary>
static class Readers
{
    const int Count = 2;

    static readonly BlockingCollection<Action> jobs = [];

    static Readers()
    {
        for (var i = 0; i < Count; i++) new Thread(Work) { Name = "asset reader", IsBackground = true }.Start();
    }

    /// <param name="job">Must catch its own exceptions: one that escapes ends the program.</param>
    public static void Run(Action job) => jobs.Add(job);

    static void Work()
    {
        while (true) DoNext();
    }

    // This is a method of its own so that a waiting thread doesn't keep its last job, and what that has read, in memory.
    static void DoNext() => jobs.Take()();
}
