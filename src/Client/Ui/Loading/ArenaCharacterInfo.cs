namespace Mox.GUI;

/// <summary>Shows the level, name and strength of a fighter.</summary>
public sealed class ArenaCharacterInfo : Component
{
    const string LEVLE_PREFIX = "Lv.{0}";

    public Label? characterLevel, characterName, characterPower;

    public void SetCharacterInfo(string level, string name, string power)
    {
        characterLevel?.Text = string.Format(CultureInfo.InvariantCulture, LEVLE_PREFIX, level);
        characterName?.Text = name;
        characterPower?.Text = power;
    }
}
