namespace JqUtils;

public static class ZrTime
{
    /// <summary>The date and time in the device's time zone, with the offset that holds on that day.</summary>
    public static DateTime UnixTimeToDateTime(uint sec) => DateTime.UnixEpoch.AddSeconds(sec).ToLocalTime();
}
