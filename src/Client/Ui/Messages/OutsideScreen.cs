namespace Mox.GUI;

/// <summary>The window in which a pretend service (store, advert, sign-in) stands in for a screen of its own. Texts go by number.</summary>
sealed record OutsideScreen(string Title, string Text, params string[] Choices)
{
    /// <summary>The answer when the window was closed without a choice, in whatever way.</summary>
    public const int Cancelled = -1;

    const PanelId Panel = (PanelId)1721;

    /// <summary>A line in large type, shown as it is.</summary>
    public string What { get; init; } = "";

    /// <summary>Above 0: a bar fills for so long, and then the answer is 0.</summary>
    public int Seconds { get; init; }

    /// <param name="answered">Hears once: the number of the choice, from 0, or <see cref="Cancelled"/>.</param>
    public void Ask(Action<int> answered) => PanelManager.CheckShow(Panel, new object[] { Title, Text, Choices, answered, What, Seconds });
}
