namespace Mox.GUI.Common;

/// <summary>Looks different while it is held.</summary>
public class PressChangeSprite : Component
{
    public Sprite? sprite;
    public string normalSprite = "", pressSprite = "";

    public override void Awake() => sprite ??= GetComponent<Sprite>();
    public override void OnDisable() => OnPress(false);
    public void OnPress(bool pressed) => sprite?.SpriteName = pressed ? pressSprite : normalSprite;
}
