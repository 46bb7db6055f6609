namespace Mox.Share;

/// <summary>An object in a level that scripts can fade out and in again.</summary>
public sealed class FadeAwayTarget : Component
{
    public bool visible = true;
    [NotData] public List<Renderer> renderList = [];
    /// <summary>The shaders that the object uses while it is solid and while it is fading. If a name is empty, the shader doesn't change.</summary>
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

/// <summary>Marks a place in a level where an event plays an effect.</summary>
public sealed class EnvEffect : Component
{
    public Transform? animationPoint;
    public bool isEnableOnInit;
    public float effectDelayTime = 2;
    public int effectId;
}
