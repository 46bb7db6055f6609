namespace Mox.Engine;

// The server's time: the device's clock plus an offset, which each login sets anew.
partial class GameDataMgr
{
    public double ServerDeltaTime;

    static double DeviceSeconds => (Clock.Wall.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public void SyncTime(int seconds) => ServerDeltaTime = seconds - DeviceSeconds;

    /// <summary>The server's time in seconds since 1970 in UTC, with fractions.</summary>
    public double GetClientSeconds() => DeviceSeconds + ServerDeltaTime;

    /// <summary>The server's time in the device's time zone, to be shown.</summary>
    public DateTime GetServerDateTime() => DateTime.UnixEpoch.AddSeconds(GetClientSeconds()).ToLocalTime();

    public uint GetServerUnixTime() => 0;
    public double GetServerTime() => 0;
}
