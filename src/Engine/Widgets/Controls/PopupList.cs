namespace Nerrin.Engine;

/// <summary>A choice of one text from several. A click selects the next one; code that shows a real list sets <see cref="Value"/> itself.</summary>
public sealed class PopupList : Component
{
    string current = "";

    public Label? Label;
    public string[] Items = [];

    public readonly List<Action> onChange = [];

    public string Value
    {
        get => current;
        set
        {
            if (current == value) return;
            current = value;
            if (Label != null) Label.Text = value;
            foreach (var callback in onChange.ToArray()) callback();
        }
    }

    public void OnClick()
    {
        if (Items.Length > 0) Value = Items[(Array.IndexOf(Items, current) + 1) % Items.Length];
    }
}
