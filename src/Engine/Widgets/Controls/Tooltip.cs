namespace Nerrin.Engine;

/// <summary>A short text at the pointer. The object is shown and hidden as a whole.</summary>
public sealed class Tooltip : Component
{
    public Label? Label;

    /// <summary>Shows the text at the pointer; an empty text hides the tooltip.</summary>
    public void Say(string text)
    {
        Label?.Text = text;
        if (Transform.Parent is { } space) Transform.LocalPosition = PanelSpace.OfScreen(space, Touches.Pointer);
        Object.SetActive(text != "");
    }
}
