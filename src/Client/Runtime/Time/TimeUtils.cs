namespace Mox.Utils;

/// <summary>Formats durations, and turns numbers into dates.</summary>
public static class TimeUtils
{
    const string DaysHoursMinutesText = "1002597";

    /// <summary>Writes a length of time such as "01:05". Days and hours appear only if there are any: "01:02:05".</summary>
    public static string GetDDHHMMSS(TimeSpan ts, char split)
    {
        var text = "";
        if (ts.Days >= 1) text += $"{ts.Days:00}{split}";
        if (ts.Hours >= 1) text += $"{ts.Hours:00}{split}";
        return text + $"{ts.Minutes:00}{split}{ts.Seconds:00}";
    }

    public static string GetDDHHMMSS(int seconds, char split) => GetDDHHMMSS(TimeSpan.FromSeconds(seconds), split);
    public static string GetDDHHMMSS(int seconds) => TimeSpan.FromSeconds(seconds).ToString("c", CultureInfo.InvariantCulture);

    /// <summary>Writes a length of time such as "26:05:09". Hours go on beyond a day.</summary>
    public static string GetTimeSymbolDesc(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        return $"{(int)ts.TotalHours:D2}:{ts.Minutes:D2}:{ts.Seconds:D2}";
    }

    public static string GetTimeDesc(int seconds) => GetTimeSymbolDesc(seconds);

    public static string GetTimeSymbolDesc2(int seconds)
    {
        var ts = TimeSpan.FromSeconds(seconds);
        if (ts.Days >= 1) return LanguageString.GetLang(DaysHoursMinutesText, [ts.Days, $"{ts.Hours:D2}", $"{ts.Minutes:D2}"]);
        return ts.Hours == 0 ? $"{ts.Minutes:D2}:{ts.Seconds:D2}" : $"{ts.Hours:D2}:{ts.Minutes:D2}:{ts.Seconds:D2}";
    }

    public static DateTime ConverLongToDateTime(long ticks) => DateTime.UnixEpoch.AddMilliseconds(ticks).ToLocalTime();
    public static DateTime ConverIntToDateTime(int seconds) => DateTime.UnixEpoch.AddSeconds(seconds).ToLocalTime();

    /// <summary>Both methods take seconds since 1970, even though the argument of the first is called "ticks".</summary>
    public static int GetLeftSeconds(long ticks) => (int)(ticks - Data.GetClientSeconds());
    public static int GetLeftSeconds(int seconds) => seconds - (int)Data.GetClientSeconds();

    /// <summary>Does nothing on purpose. Scripts of other worlds may call it too.</summary>
    public static void LogDuringTime(string str) { }
}
