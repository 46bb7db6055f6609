namespace Mox.Build;

// How the object looks in build mode: see-through in a colour that tells whether it may stand there, framed when selected,
// with a ring when it can be used.
partial class BuildingBase
{
    const string XRayShader = "Mox/Other/XRayBuilding", XRayMatName = "XRayMat";
    /// <summary>Metres across the ring as it is made.</summary>
    const float RingSize = 3;
    static readonly string RingPath = string.Format(BundleConsts.EFFECT_BUNDLE_PATH_FORMATTER, "Common", "Prb_xuanzhongkuang_3m_1");

    List<Renderer> _rendererList = [];
    Material? _normalMat, _xRayMat;
    protected bool _showXRay;
    readonly ModelMark frame, ring;

    public BuildingBase()
    {
        frame = new ModelMark(BundleConsts.FURNITURE_SELECT_BUNDLE_PATH, "Furniture_select", () => GetBuildingGO()?.Transform, FitFrame);
        ring = new ModelMark(RingPath, "_canOptEffect", () => Box?.Transform, FitRing);
    }

    void FitFrame(Transform made) => made.Object.GetComponent<FurnitureSelectAni>()?.Init(GetSelectAniOffPosSize(), Vector3.Zero);
    void FitRing(Transform made) => made.LocalScale = new Vector3(GetOpCircleDiameter() / RingSize, 1, GetOpCircleDiameter() / RingSize);

    /// <summary>The model's first box, by which it is touched and measured.</summary>
    protected BoxCollider? Box => _buildingObj.OrNull()?.GetComponentInChildren<BoxCollider>(includeInactive: true);

    public void ShowSelectEffect() => frame.Show();
    public void HideSelectEffect() => frame.Hide();
    public virtual void ShowCanOptEffect() => ring.Show();
    public virtual void HideCanOptEffect() => ring.Hide();

    protected virtual void InitXRayMat()
    {
        _rendererList = _buildingObj!.GetComponentsInChildren<Renderer>(includeInactive: true);
        _normalMat = _rendererList.Count > 0 && _rendererList[0].SharedMaterials is [var first, ..] ? first : null;
        if (_normalMat == null) return;
        _xRayMat = new Material(XRayShader, XRayMatName) { MainTexture = _normalMat.GetTexture("_Main") };
        SetxRayMatNormalColor();
    }

    /// <summary>Wished before the model has loaded, it comes with the model.</summary>
    public virtual void SwitchXRayMat(bool showXRay)
    {
        _showXRay = showXRay;
        if (_xRayMat == null || _normalMat == null) return;
        foreach (var renderer in _rendererList)
            BaseUnitUtils.ReplaceMaterialByName(renderer, showXRay ? _normalMat.Name : XRayMatName, showXRay ? _xRayMat : _normalMat);
        if (showXRay) SetxRayMatNormalColor();
    }

    public void SetxRayMatNormalColor() =>
        Tint(_buildingState == BUILDING_STATE.BUILDING_STATE_NORMAL ? GameConfig.AllowBuildColor : GameConfig.FixBuildColor);

    /// <summary>Only while the player builds.</summary>
    public virtual void SetXRaYState(bool canPlace)
    {
        if (!_showXRay || !BuildModeMgr.Instance.InBuildMode) return;
        if (canPlace) SetxRayMatNormalColor();
        else Tint(GameConfig.ForbibBuildColor);
    }

    void Tint(uint[] rgba)
    {
        _xRayMat?.Set("_MaskColor", new Color(Channel(0), Channel(1), Channel(2), Channel(3)));

        float Channel(int at) => (byte)rgba[at] / 255f;
    }
}
