namespace Mox.Engine;

// The server's time: the device's clock plus an offset, which each login sets anew.
partial class GameDataMgr
{
    public double ServerDeltaTime;

    static double DeviceSeconds => (Clock.Wall.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public void SyncTime(int seconds) => ServerDeltaTime = seconds - DeviceSeconds;

    /// <summary>
    /// Takes note of when something has begun on the server. If the client's clock hasn't come to that time yet, the answer to the log-in was late, as on a
    /// busy machine, and the clock is set right. Otherwise all that the player waits for would take longer than he was told.
    /// </summary>
    internal void NotePast(int seconds)
    {
        if (seconds > GetClientSeconds()) SyncTime(seconds);
    }

    /// <summary>The server's time in seconds since 1970 in UTC, with fractions.</summary>
    public double GetClientSeconds() => DeviceSeconds + ServerDeltaTime;

    /// <summary>The server's time in the device's time zone, to be shown.</summary>
    public DateTime GetServerDateTime() => DateTime.UnixEpoch.AddSeconds(GetClientSeconds()).ToLocalTime();

    public uint GetServerUnixTime() => 0;
    public double GetServerTime() => 0;
}
