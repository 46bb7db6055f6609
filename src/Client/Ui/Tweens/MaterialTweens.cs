/// <summary>Changes its renderer's first material, of which the renderer then has its own copy.</summary>
public abstract class MaterialTween : Tweener
{
    Material? mMat;
    bool mCached;

    protected Material? Cached()
    {
        if (!mCached) (mCached, mMat) = (true, GetComponent<Renderer>()?.Materials is [var first, ..] ? first : null);
        return mMat;
    }
}

/// <summary>Fades one colour of the renderer's material.</summary>
public sealed class TweenAlphaForMaterial : MaterialTween
{
    public float from = 1, to = 1;
    /// <summary>None: the main colour.</summary>
    public string PropertyColorName = "";

    string Property => PropertyColorName == "" ? "_Color" : PropertyColorName;

    [NotData]
    public float value
    {
        get => Cached()?.GetColor(Property).A ?? 1;
        set { if (Cached() is { } m) m.Set(Property, m.GetColor(Property).WithAlpha(value)); }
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
    /// <summary>None: the main texture.</summary>
    public string TextureName = "";

    [NotData]
    public Vector2 value
    {
        get => Cached() is not { } m ? Vector2.Zero : TextureName == "" ? m.TextureOffset : m.GetVector(TextureName + "_Offset") is var v ? new Vector2(v.X, v.Y) : default;
        set
        {
            if (Cached() is not { } m) return;
            if (TextureName == "") m.TextureOffset = value;
            else m.Set(TextureName + "_Offset", new Vector4(value, 0, 0));
        }
    }

    protected override void OnUpdate(float factor, bool isFinished) => value = Vector2.Lerp(from, to, factor);

    public void SetStartToCurrentValue() => from = value;
    public void SetEndToCurrentValue() => to = value;

    public static TweenUVOffset Begin(SceneObject go, float duration, float to_x, float to_y) =>
        Begin<TweenUVOffset>(go, duration, t => (t.from, t.to) = (t.value, new Vector2(to_x, to_y)));
}

/// <summary>Moves and scales the part of the texture that a picture shows.</summary>
public sealed class TweenUV : Tweener
{
    public Vector4 from, to;
    Picture? mTexture;
    bool mCached;

    Picture? Cached()
    {
        if (!mCached) (mCached, mTexture) = (true, GetComponent<Picture>());
        return mTexture;
    }

    [NotData] public Vector4 value { get => Cached()?.UvRect ?? default; set { if (Cached() is { } p) p.UvRect = value; } }

    protected override void OnUpdate(float factor, bool isFinished) => value = Vector4.Lerp(from, to, factor);

    public void SetStartToCurrentValue() => from = value;
    public void SetEndToCurrentValue() => to = value;
}
