namespace JqUtils;

public static class ZrTime
{
    /// <summary>The date and time in the device's time zone, with that day's offset from UTC.</summary>
    public static DateTime UnixTimeToDateTime(uint sec) => DateTime.UnixEpoch.AddSeconds(sec).ToLocalTime();
}
