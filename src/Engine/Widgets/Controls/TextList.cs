namespace Nerrin.Engine;

/// <summary>Keeps the newest paragraphs that were added to its label, one below another.</summary>
public sealed class TextList : Component
{
    readonly List<string> paragraphs = [];

    public Label? Label;
    public int Most = 50;

    public void Add(string paragraph)
    {
        paragraphs.Add(paragraph);
        if (paragraphs.Count > Most) paragraphs.RemoveAt(0);
        Label?.Text = string.Join('\n', paragraphs);
    }

    public void Clear()
    {
        paragraphs.Clear();
        Label?.Text = "";
    }
}
