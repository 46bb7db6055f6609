namespace Mox.Utils;

/// <summary>Spans as texts, and moments from numbers.</summary>
public static class TimeUtils
{
    const string DaysHoursMinutesText = "1002597";

    /// <summary>Days and hours only when there are any: "01:02:05", "01:05".</summary>
    public static string GetDDHHMMSS(TimeSpan ts, char split)
    {
        var text = "";
        if (ts.Days >= 1) text += $"{ts.Days:00}{split}";
        if (ts.Hours >= 1) text += $"{ts.Hours:00}{split}";
        return text + $"{ts.Minutes:00}{split}{ts.Seconds:00}";
    }

    public static string GetDDHHMMSS(int seconds, char split) => GetDDHHMMSS(TimeSpan.FromSeconds(seconds), split);
    public static string GetDDHHMMSS(int seconds) => TimeSpan.FromSeconds(seconds).ToString("c", CultureInfo.InvariantCulture);

    /// <summary>The time as "26:05:09": hours go on beyond a day.</summary>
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

    /// <summary>Both take seconds since 1970, in spite of the first one's argument.</summary>
    public static int GetLeftSeconds(long ticks) => (int)(ticks - Data.GetClientSeconds());
    public static int GetLeftSeconds(int seconds) => seconds - (int)Data.GetClientSeconds();

    /// <summary>Scripts may call it; it records nothing.</summary>
    public static void LogDuringTime(string str) { }
}
