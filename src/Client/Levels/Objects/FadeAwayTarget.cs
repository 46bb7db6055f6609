namespace Mox.Share;

/// <summary>Something that fades out, and in again, when the scripts say so.</summary>
public sealed class FadeAwayTarget : Component
{
    public bool visible = true;
    [NotData] public List<Renderer> renderList = [];
    /// <summary>The shaders to use while it is solid and while it fades. Without a name the shader stays as it is.</summary>
    public string opaqueShader = "", alphaShader = "";

    IEnumerable<Material> Materials => renderList.Where(renderer => renderer.Alive()).SelectMany(renderer => renderer.Materials);

    public override void Awake() => renderList = Object.GetComponentsInChildren<Renderer>();

    public void Toggle(float duration)
    {
        visible = !visible;
        LogUtils.Debug("FadeAway", Name, visible);
        Tweens.Stop(Object);
        SetAlphaShader();
        Tweens.Value(Object, visible ? 0 : 1, visible ? 1 : 0, duration, SetAlpha, Ease.Linear, 0, visible ? SetOpaqueShader : null);
    }

    public void SetAlphaShader() => Use(alphaShader);
    public void SetOpaqueShader() => Use(opaqueShader);

    public void SetAlpha(float value)
    {
        foreach (var material in Materials) material.Color = material.Color.WithAlpha(value);
    }

    void Use(string shader)
    {
        if (shader == "") return;
        foreach (var material in Materials) material.Shader = shader;
    }
}

/// <summary>Where an event plays an effect.</summary>
public sealed class EnvEffect : Component
{
    public Transform? animationPoint;
    public bool isEnableOnInit;
    public float effectDelayTime = 2;
    public int effectId;
}
