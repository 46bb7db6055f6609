namespace Mox.GUI;

/// <summary>A zone of servers in the login screen's list.</summary>
public sealed class LoginSection : Component
{
    const string NAME_FORMATTER = "7200001";
    static readonly Color NAME_SELECTED_COLOR = new(61 / 255f, 19 / 255f, 0), NAME_UNSELECTED_COLOR = new(205 / 255f, 205 / 255f, 205 / 255f);

    public Label? nameLabel;
    public Sprite? selectedBgSprite, lineSprite;
    [NotData] public uint sectionID;

    public void Init(uint sectionID)
    {
        this.sectionID = sectionID;
        nameLabel?.Text = LanguageString.GetLang(NAME_FORMATTER, [sectionID]);
        Select(false);
    }

    public void Select(bool isSelected)
    {
        nameLabel?.Color = isSelected ? NAME_SELECTED_COLOR : NAME_UNSELECTED_COLOR;
        selectedBgSprite?.Object.SetActive(isSelected);
        lineSprite?.Object.SetActive(!isSelected);
    }
}
