using System.Threading;

namespace Mox.Lua.Binding;

/// <summary>
/// Compiles a function on another thread when it's first wanted, since players can see the main thread do it. Until it's ready, callers have to
/// get the same result in a slower way.
/// </summary>
sealed class Compiled<T>(Func<T> compile) where T : Delegate
{
    T? function;
    bool isWanted;

    /// <summary>Null until the main thread has received the function.</summary>
    public T? Function
    {
        get
        {
            if (!isWanted) Start();
            return function;
        }
    }

    void Start()
    {
        isWanted = true;
        Interlocked.Increment(ref Compiling.Count);
        System.Threading.Tasks.Task.Run(compile).ContinueWith(work =>
        {
            MainThread.Post(() => function = work.GetAwaiter().GetResult());
            Interlocked.Decrement(ref Compiling.Count);
        }, System.Threading.Tasks.TaskScheduler.Default);
    }
}

static class Compiling
{
    /// <summary>How many functions are still being compiled.</summary>
    public static int Count;
}
