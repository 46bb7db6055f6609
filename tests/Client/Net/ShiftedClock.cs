namespace Nerrin.Client.Tests.Net;

/// <summary>A clock for the server that stands still until a test shifts it.</summary>
sealed class ShiftedClock : TimeProvider
{
    readonly DateTimeOffset start = DateTimeOffset.UtcNow;

    public TimeSpan Shift { get; set; }

    public override DateTimeOffset GetUtcNow() => start + Shift;
}
