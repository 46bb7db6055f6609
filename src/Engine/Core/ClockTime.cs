namespace Nerrin.Engine;

/// <summary>
/// What a clock shows, in seconds. It converts to double, but never to float: after three days, a float can no longer tell one frame from the next.
/// </summary>
public readonly struct ClockTime(double seconds) : IFormattable
{
    readonly double seconds = seconds;

    public static implicit operator double(ClockTime time) => time.seconds;

    [Obsolete("After some days, a float can't tell one frame from the next: keep times as double, and convert only the difference of two", error: true)]
    public static explicit operator float(ClockTime time) => (float)time.seconds;

    public override string ToString() => ToString(null, null);
    public string ToString(string? format, IFormatProvider? provider) => seconds.ToString(format, provider ?? System.Globalization.CultureInfo.InvariantCulture);
}
