namespace Mox.GUI;

/// <summary>A character in the login screen's list.</summary>
public sealed class LoginRole : Component
{
    public Label? label;
    public Sprite? bg;
    [NotData] public ulong id;

    public void Init(string name, ulong pid)
    {
        label?.Text = name;
        id = pid;
        Select(false);
    }

    public void Select(bool isSelect) => bg?.Color = isSelect ? new Color(1, 0, 0) : Color.White;
}
