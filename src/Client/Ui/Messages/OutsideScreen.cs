namespace Mox.GUI;

/// <summary>A window that stands in for an outside service's screen, such as a store's. Its texts are given by their numbers.</summary>
sealed record OutsideScreen(string Title, string Text, params string[] Choices)
{
    /// <summary>The answer if the player has closed the window without choosing.</summary>
    public const int Cancelled = -1;

    const PanelId Panel = (PanelId)1721;

    /// <summary>A line in large type, shown exactly as given.</summary>
    public string What { get; init; } = "";

    /// <summary>If this is above 0, a bar fills for this many seconds, after which the answer is 0.</summary>
    public int Seconds { get; init; }

    /// <param name="answered">Called once, with the number of the choice, from 0, or with <see cref="Cancelled"/>.</param>
    public void Ask(Action<int> answered) => PanelManager.CheckShow(Panel, new object[] { Title, Text, Choices, answered, What, Seconds });
}
