namespace Nerrin.Server;

/// <summary>Texts that a player has typed for others to read.</summary>
static class Typed
{
    /// <summary>Makes the text one line with single spaces.</summary>
    public static string Tidy(string text)
    {
        var spaced = new string([.. text.Select(c => char.IsControl(c) || char.IsWhiteSpace(c) ? ' ' : c)]);
        return string.Join(' ', spaced.Split(' ', System.StringSplitOptions.RemoveEmptyEntries));
    }
}
