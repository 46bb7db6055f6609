namespace Mox.Engine;

// Server time: the device's clock plus an offset that each login sets anew.
partial class GameDataMgr
{
    public double ServerDeltaTime;

    static double DeviceSeconds => (Clock.Wall.GetUtcNow() - DateTimeOffset.UnixEpoch).TotalSeconds;

    public void SyncTime(int seconds) => ServerDeltaTime = seconds - DeviceSeconds;

    /// <summary>Seconds since 1970 in UTC, with fractions.</summary>
    public double GetClientSeconds() => DeviceSeconds + ServerDeltaTime;

    /// <summary>In the device's time zone, for showing.</summary>
    public DateTime GetServerDateTime() => DateTime.UnixEpoch.AddSeconds(GetClientSeconds()).ToLocalTime();

    public uint GetServerUnixTime() => 0;
    public double GetServerTime() => 0;
}
