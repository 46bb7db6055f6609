namespace Mox.GUI;

/// <summary>
/// The errors that a developer still has to see on the screen, since a window whose script has failed may look fine. They appear one after the other.
/// </summary>
static class ErrorNotices
{
    /// <summary>The first errors usually cause the rest, and the console has them all.</summary>
    const int MostWaiting = 3;
    const int MostLetters = 200;

    static readonly Queue<string> waiting = [];
    static bool isFirstShown;

    public static bool AreWaiting { get { lock (waiting) return waiting.Count > 0; } }

    /// <summary>Any thread may call this, even before there is anything on the screen.</summary>
    public static void Add(string error)
    {
        // Advice after a semicolon, and any further lines, are only on the console.
        var line = error.Split(["; ", "\n"], StringSplitOptions.None)[0];
        if (line.Length > MostLetters) line = line[..MostLetters] + " …";
        lock (waiting)
            if (waiting.Count < MostWaiting && !waiting.Contains(line)) waiting.Enqueue(line);
    }

    /// <summary>The next error, once the last one is no longer on the screen. Until then, that one isn't added again.</summary>
    public static string? Next()
    {
        lock (waiting)
        {
            if (isFirstShown) waiting.Dequeue();
            isFirstShown = waiting.Count > 0;
            if (isFirstShown && Data.devProfile.isTestAttribute) return Label.Plain(waiting.Peek());
            return null;
        }
    }

    public static void Clear()
    {
        lock (waiting) waiting.Clear();
        isFirstShown = false;
    }
}
