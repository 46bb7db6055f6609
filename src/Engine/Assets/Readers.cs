using System.Collections.Concurrent;
using System.Threading;

namespace Nerrin.Engine;

/// <summary>
/// The threads that read and decode files. They don't come from the thread pool: the hundred files of a scene would hold up the sockets there, and
/// every thread that has ever parsed a large file keeps a megabyte of buffers.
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

    // This is a method of its own so that a waiting thread doesn't keep its last job in memory, together with everything that the job read.
    static void DoNext() => jobs.Take()();
}
