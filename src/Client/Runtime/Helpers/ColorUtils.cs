namespace Mox.Utils;

/// <summary>Converts colours to and from packed numbers, with red in the top byte, and to and from the colour codes in the interface's texts.</summary>
public static class ColorUtils
{
    public static int ColorToInt(Color c) => Byte(c.R) << 24 | Byte(c.G) << 16 | Byte(c.B) << 8 | Byte(c.A);
    static int Byte(float channel) => (int)MathF.Round(channel * 255) & 255;

    public static Color IntToColor(int val) => Color.FromRgba((uint)val);

    /// <summary>Reads a colour such as "0xffc06aff", with or without "0x". Invalid text is logged, and gives white.</summary>
    public static Color HexToColor(string val)
    {
        var digits = val.StartsWith("0x", StringComparison.OrdinalIgnoreCase) ? val[2..] : val;
        if (uint.TryParse(digits, NumberStyles.HexNumber, CultureInfo.InvariantCulture, out var n)) return Color.FromRgba(n);
        LogUtils.Warn($"'{val}' isn't a colour");
        return Color.White;
    }

    public static string ColorToRGBStr(Color c) => ColorToInt(c).ToString("X8", CultureInfo.InvariantCulture)[..6];
    public static string IntToRGBStr(uint val) => (val & 0xFFFFFF).ToString("X6", CultureInfo.InvariantCulture);
    public static string IntToARGBStr(uint val) => val.ToString("X8", CultureInfo.InvariantCulture);

    public static string ToHexColor(int r, int g, int b) => $"{r:x2}{g:x2}{b:x2}";
    public static string GetStringByColor(string s, int r, int g, int b) => $"[{ToHexColor(r, g, b)}]{s}[-]";

    public static Color GetConfigColor(uint cfgId)
    {
        if (ColorConfig.GetConfig(cfgId)?.Color is not { } text)
        {
            LogUtils.Warn($"there is no colour {cfgId}");
            return Color.White;
        }
        if (text.Length <= "#rrggbb".Length) text += "ff";
        return HexToColor(text.Replace("#", "0x", StringComparison.Ordinal));
    }

    /// <summary>Makes a colour from red, green, blue and, optionally, alpha, each from 0 to 255.</summary>
    public static Color GetArrayColor(uint[]? color) => color is not { Length: >= 3 } ? Color.White
        : new Color(color[0] / 255f, color[1] / 255f, color[2] / 255f, color.Length > 3 ? color[3] / 255f : 1);
}
