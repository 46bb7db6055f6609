namespace Mox.Engine;

// The server's time: the device's clock plus an offset, which is updated at each login.
partial class GameDataMgr
{
    public double ServerDeltaTime;

    static double DeviceSeconds => (Clock.Wall.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public void SyncTime(int seconds) => ServerDeltaTime = seconds - DeviceSeconds;

    /// <summary>
    /// Notes when something began on the server. If that time is still to come by the client's clock, the answer to the login was late, for example
    /// on a busy machine, and the clock is corrected. Otherwise the player would have to wait for everything longer than he was told.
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
