/// <summary>A sprite that can be greyed out, with or without ignoring touches.</summary>
public class AdvancedSprite : Sprite
{
    [NotData] public Material? GrayMaterial;

    protected override Material? DrawnMaterial => material;

    [NotData] public Material? material { get => GrayMaterial ?? Material; set => Material = value; }

    public void SetGray()
    {
        var gray = new Material("Mox/Other/Gray") { MainTexture = material?.MainTexture };
        gray.Set("_Gray", 1f);
        GrayMaterial = gray;
    }

    public void SetNormal() => GrayMaterial = null;

    public void SetEnabled(bool isEnabled)
    {
        if (GetComponent<TouchArea>() is { } area) area.Enabled = isEnabled;
        if (isEnabled) SetNormal();
        else SetGray();
    }
}
