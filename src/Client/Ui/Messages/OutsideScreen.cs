namespace Mox.GUI;

/// <summary>Stands in for the screen of an outside service, which the game only pretends to have. Texts are given by their numbers.</summary>
sealed record OutsideScreen(string Title, string Text, params string[] Choices)
{
    /// <summary>The answer when the window was closed without a choice.</summary>
    public const int Cancelled = -1;

    const PanelId Panel = (PanelId)1721;

    /// <summary>A line in large type, which is shown as it is.</summary>
    public string What { get; init; } = "";

    /// <summary>Above 0: a bar fills for so many seconds, and then the answer is 0.</summary>
    public int Seconds { get; init; }

    /// <param name="answered">Called once, with the number of the choice, from 0, or with <see cref="Cancelled"/>.</param>
    public void Ask(Action<int> answered) => PanelManager.CheckShow(Panel, new object[] { Title, Text, Choices, answered, What, Seconds });
}
