namespace JqUtils;

public static class ZrTime
{
    /// <summary>In the device's time zone, with the offset that holds on that day.</summary>
    public static DateTime UnixTimeToDateTime(uint sec) => DateTime.UnixEpoch.AddSeconds(sec).ToLocalTime();
}
