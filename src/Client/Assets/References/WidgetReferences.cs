namespace Mox.Engine;

public sealed class UILabelRef : ComponentRef
{
    /// <summary>How a font is stored: as a typeface, or on an object that carries one.</summary>
    public enum FontType { DynamicFont = 1, UIFont = 2 }

    public string fontName = "", fontPath = "";
    public int fontType;
    public Label? label;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Typeface>(fontType == (int)FontType.DynamicFont ? fontPath : "", fontName, font => label?.Weight = font.Weight);
        yield return Fetch<SceneObject>(fontType == (int)FontType.UIFont ? fontPath : "", holder =>
        {
            if (holder.GetComponent<LabelFont>() is { } font) label?.Weight = font.Weight;
        });
        yield return Nested(RebuildShaders(null));
    }
}

public sealed class UISpriteRef : ComponentRef
{
    public string atlasName = "", atlasPath = "";
    public Sprite? sprite;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<SpriteSheet>(atlasPath, atlasName, atlas => sprite?.Atlas = atlas);
        yield return Nested(RebuildShaders(null));
    }
}

public sealed class UITextureRef : ComponentRef
{
    public string texPath = "", texName = "";
    public Picture? uiTex;

    protected override IEnumerator RebuildCoroutine()
    {
        yield return Fetch<Texture>(texPath, texName, texture => uiTex?.Texture = texture);
        yield return Nested(RebuildShaders(null));
    }
}
