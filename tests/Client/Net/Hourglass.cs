using System.Threading;
using System.Threading.Tasks;

namespace Nerrin.Client.Tests.Net;

/// <summary>A clock for the server that moves only when a test moves it. Its timers never fire.</summary>
sealed class Hourglass : TimeProvider
{
    sealed class Still : ITimer
    {
        public bool Change(TimeSpan dueTime, TimeSpan period) => true;
        public void Dispose() { }
        public ValueTask DisposeAsync() => default;
    }

    public DateTimeOffset Now = new(2030, 1, 1, 6, 0, 0, TimeSpan.Zero);
    public override DateTimeOffset GetUtcNow() => Now;
    public override ITimer CreateTimer(TimerCallback callback, object? state, TimeSpan dueTime, TimeSpan period) => new Still();
}
