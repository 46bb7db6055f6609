namespace Nerrin.Server;

/// <summary>What one player has typed for others to read.</summary>
static class Typed
{
    /// <summary>One line with single spaces.</summary>
    public static string Tidy(string text)
    {
        var spaced = new string([.. text.Select(c => char.IsControl(c) || char.IsWhiteSpace(c) ? ' ' : c)]);
        return string.Join(' ', spaced.Split(' ', System.StringSplitOptions.RemoveEmptyEntries));
    }
}
