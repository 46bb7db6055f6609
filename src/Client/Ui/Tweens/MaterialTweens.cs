/// <summary>A tween that changes the first material of a renderer. The renderer gets its own copy, so that others with the same material don't change.</summary>
public abstract class MaterialTween : Tweener
{
    Material? mMat;

    /// <summary>The material that the tween changes; null on an object without a renderer.</summary>
    protected Material? Target => mMat ??= GetComponent<Renderer>()?.Materials is [var first, ..] ? first : null;
}

/// <summary>Fades one colour of the renderer's material.</summary>
public sealed class TweenAlphaForMaterial : MaterialTween
{
    public float from = 1, to = 1;
    /// <summary>The name of the colour; empty for the main one.</summary>
    public string PropertyColorName = "";

    string Property => PropertyColorName == "" ? "_Color" : PropertyColorName;

    [NotData]
    public float value
    {
        get => Target?.GetColor(Property).A ?? 1;
        set => Target?.Set(Property, Target.GetColor(Property).WithAlpha(value));
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = from + (to - from) * factor;

    public void SetStartToCurrentValue() => from = value;
    public void SetEndToCurrentValue() => to = value;

    public static TweenAlphaForMaterial Begin(SceneObject go, float duration, float alpha) =>
        Begin<TweenAlphaForMaterial>(go, duration, t => (t.from, t.to) = (t.value, alpha));
}

/// <summary>Moves a texture over the renderer's surface.</summary>
public sealed class TweenUVOffset : MaterialTween
{
    public Vector2 from, to;
    /// <summary>The name of the texture; empty for the main one.</summary>
    public string TextureName = "";

    [NotData]
    public Vector2 value
    {
        get
        {
            if (Target == null) return Vector2.Zero;
            return TextureName == "" ? Target.TextureOffset : Target.GetVector(TextureName + "_Offset").AsVector2();
        }
        set
        {
            if (TextureName == "") Target?.TextureOffset = value;
            else Target?.Set(TextureName + "_Offset", new Vector4(value, 0, 0));
        }
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = Vector2.Lerp(from, to, factor);

    public void SetStartToCurrentValue() => from = value;
    public void SetEndToCurrentValue() => to = value;

    public static TweenUVOffset Begin(SceneObject go, float duration, float to_x, float to_y) =>
        Begin<TweenUVOffset>(go, duration, t => (t.from, t.to) = (t.value, new Vector2(to_x, to_y)));
}

/// <summary>Moves and scales the section of the texture that a picture shows.</summary>
public sealed class TweenUV : Tweener
{
    public Vector4 from, to;
    Picture? mTexture;

    Picture? Target => mTexture ??= GetComponent<Picture>();

    [NotData]
    public Vector4 value
    {
        get => Target?.UvRect ?? Vector4.Zero;
        set => Target?.UvRect = value;
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = Vector4.Lerp(from, to, factor);

    public void SetStartToCurrentValue() => from = value;
    public void SetEndToCurrentValue() => to = value;
}
