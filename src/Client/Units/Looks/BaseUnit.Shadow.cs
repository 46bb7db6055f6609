namespace Mox.Units;

// The dark patch under a unit, which stands in for its shadow while real shadows are switched off.
public partial class BaseUnit
{
    const string ShadowTint = "_TintColor";
    const float totalShadowAniamtionTime = 0.5f, ShadowLift = 0.1f;
    const uint BrightRaid = 3;

    public SceneObject? shadowPlane;
    public Material? planeMaterial;
    public bool isCloseShadow;
    Color planeColor;
    float currentPlaneAlpha, shadowAniSpeed = 1;
    bool showShadowAnimation;

    /// <summary>Called after each load. A model that was kept already has its patch.</summary>
    void MakeShadowPlane()
    {
        if (ModelCfg is not { ShadowSize: >= 0 and var size } || MoxMain.Instance is not { HasEnterGame: true } || !ModelSlot.Alive()) return;
        if (!shadowPlane.Alive() || shadowPlane.Transform.Parent != ModelSlot.Transform)
        {
            shadowPlane.OrNull()?.Destroy();
            shadowPlane = GameMgr.ShadowPlane.OrNull()?.Clone(ModelSlot.Transform);
        }
        shadowPlane?.Transform.SetLocal(new Vector3(0, ShadowLift, 0), Quaternion.Identity, new Vector3(size == 0 ? 1 : size));
        ActiveShadowPlane(!HideOnLoad);
        CloseShadow(!GameMgr.Instance.ShowShadow, true);
    }

    public void ActiveShadowPlane(bool Active) => shadowPlane.OrNull()?.SetActive(Active);

    /// <param name="close">Whether the patch replaces the unit's real shadow.</param>
    public void CloseShadow(bool close, bool showShadowPlane)
    {
        isCloseShadow = close;
        if (!close) ActiveShadowPlane(false);
        else if (showShadowPlane && !HideOnLoad) ShowShadowPlane();
        foreach (var renderer in AllRenderers)
            if (renderer.Alive() && renderer.ReceivesShadow == close) renderer.ReceivesShadow = renderer.CastsShadow = !close;
    }

    public void ShowShadowPlane()
    {
        if (!shadowPlane.Alive() || GameMgr.Instance.ShowShadow) return;
        shadowPlane.SetActive(true);
        if (shadowPlane.GetComponentInChildren<Renderer>(includeInactive: true)?.Materials is not [var material, ..]) return;
        showShadowAnimation = true;
        planeMaterial = material;
        if (planeColor == Color.Clear) planeColor = material.GetColor(ShadowTint);
        GetShadowPlaneColor();
        TintShadow(0);
        shadowAniSpeed = planeColor.A / totalShadowAniamtionTime;
    }

    /// <summary>The colour of shadows in this raid, for the patch; transparent outside raids.</summary>
    public Color GetShadowPlaneColor()
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { } raid) return Color.Clear;
        var grey = raid.Type == BrightRaid ? 0.5f : 0.1f;
        return planeColor = new Color(grey, grey, grey, planeColor.A);
    }

    void FadeShadowIn(float deltaTime)
    {
        showShadowAnimation = planeColor.A > currentPlaneAlpha;
        TintShadow(Math.Min(planeColor.A, currentPlaneAlpha + shadowAniSpeed * deltaTime));
    }

    void TintShadow(float alpha) => planeMaterial?.Set(ShadowTint, planeColor.WithAlpha(currentPlaneAlpha = alpha));
}
