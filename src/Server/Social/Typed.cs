namespace Nerrin.Server;

/// <summary>What one player has typed for others to read.</summary>
static class Typed
{
    /// <summary>One line with single spaces, cut to so many characters.</summary>
    public static string Tidy(string text, int most = int.MaxValue)
    {
        var spaced = new string([.. text.Select(c => char.IsControl(c) || char.IsWhiteSpace(c) ? ' ' : c)]);
        var line = string.Join(' ', spaced.Split(' ', System.StringSplitOptions.RemoveEmptyEntries));
        return line.Length <= most ? line : line[..(char.IsLowSurrogate(line[most]) ? most - 1 : most)];
    }
}
