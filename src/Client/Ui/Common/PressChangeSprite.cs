namespace Mox.GUI.Common;

/// <summary>Changes a button's picture while the player is pressing it.</summary>
public class PressChangeSprite : Component
{
    public Sprite? sprite;
    public string normalSprite = "", pressSprite = "";

    public override void Awake() => sprite ??= GetComponent<Sprite>();
    public override void OnDisable() => OnPress(false);
    public void OnPress(bool pressed) => sprite?.SpriteName = pressed ? pressSprite : normalSprite;
}
