namespace Mox.Build;

// How the object looks in build mode: transparent, in a colour that shows whether it may stand there, and framed when it is selected.
// When it can be used, a ring lies around it.
partial class BuildingBase
{
    internal const string XRayShader = "Mox/Other/XRayBuilding";

    /// <summary>Draws the object in its own colours. The mask's colour covers them only when it has to tell the player something.</summary>
    internal const string XRayFragment = """
        in vec3 vNormal;
        in vec2 vUv;
        in vec4 vColor;
        out vec4 color;
        uniform vec4 _Color = vec4(1);
        uniform sampler2D _MainTex;
        uniform vec4 _MainTex_ST = vec4(1, 1, 0, 0);
        uniform float _Cutoff = 0.0;
        uniform vec4 _MaskColor = vec4(1);
        uniform float _Tells = 0.0;
        void main()
        {
            vec4 own = _Color * vColor * texture(_MainTex, vUv * _MainTex_ST.xy + _MainTex_ST.zw);
            if (own.a < _Cutoff) discard;
            float light = 0.7 + 0.3 * dot(normalize(vNormal), vec3(0.36, 0.8, -0.48));
            color = vec4(mix(own.rgb, _MaskColor.rgb, 0.75 * _Tells) * light, 0.8);
        }
        """;

    const string XRayMatName = "XRayMat";
    /// <summary>The diameter in metres that the ring's model has.</summary>
    const float RingSize = 3;
    static readonly string RingPath = string.Format(BundleConsts.EFFECT_BUNDLE_PATH_FORMATTER, "Common", "Prb_xuanzhongkuang_3m_1");

    /// <summary>The parts of the model that build mode makes transparent, each with its own material and the transparent one.</summary>
    (Renderer Renderer, Material Normal, Material XRay)[] parts = [];
    protected bool _showXRay;
    readonly ModelMark frame, ring;
    bool isChosen;
    uint[] tint = GameConfig.AllowBuildColor;

    public BuildingBase()
    {
        frame = new ModelMark(BundleConsts.FURNITURE_SELECT_BUNDLE_PATH, "Furniture_select", () => GetBuildingGO()?.Transform, FitFrame);
        ring = new ModelMark(RingPath, "_canOptEffect", () => Box?.Transform, FitRing);
    }

    void FitFrame(Transform made) => made.Object.GetComponent<FurnitureSelectAni>()?.Init(GetSelectAniOffPosSize(), Vector3.Zero);
    void FitRing(Transform made) => made.LocalScale = new Vector3(GetOpCircleDiameter() / RingSize, 1, GetOpCircleDiameter() / RingSize);

    /// <summary>The first box of the model, by which the object is touched and measured.</summary>
    protected BoxCollider? Box => _buildingObj.OrNull()?.GetComponentInChildren<BoxCollider>(includeInactive: true);

    public void ShowSelectEffect()
    {
        isChosen = true;
        frame.Show();
        Tint();
    }

    public void HideSelectEffect()
    {
        isChosen = false;
        frame.Hide();
        Tint();
    }

    public virtual void ShowCanOptEffect() => ring.Show();
    public virtual void HideCanOptEffect() => ring.Hide();

    protected virtual void InitXRayMat()
    {
        var renderers = _buildingObj!.GetComponentsInChildren<Renderer>(includeInactive: true);
        if (renderers is not [{ SharedMaterials: [{ Name: var name }, ..] }, ..]) return;
        // Parts in different colours may have materials of the same name.
        parts =
        [
            .. from renderer in renderers
               from normal in renderer.SharedMaterials.Where(material => material.Name == name)
               select (renderer, normal, XRayOf(normal)),
        ];
        SetxRayMatNormalColor();
    }

    static Material XRayOf(Material normal)
    {
        var xRay = new Material(XRayShader, XRayMatName) { Color = normal.Color };
        xRay.TakePicture(normal);
        return xRay;
    }

    /// <summary>Makes the object transparent, or solid again. While its model is loading this is noted, and done afterwards.</summary>
    public virtual void SwitchXRayMat(bool showXRay)
    {
        _showXRay = showXRay;
        foreach (var (renderer, normal, xRay) in parts)
            BaseUnitUtils.ReplaceMaterialByName(renderer, showXRay ? normal.Name : XRayMatName, showXRay ? xRay : normal);
        if (showXRay) SetxRayMatNormalColor();
    }

    public void SetxRayMatNormalColor() =>
        Tint(_buildingState == BUILDING_STATE.BUILDING_STATE_NORMAL ? GameConfig.AllowBuildColor : GameConfig.FixBuildColor);

    /// <summary>Colours the object by whether it can be placed; only while the player builds.</summary>
    public virtual void SetXRaYState(bool canPlace)
    {
        if (!_showXRay || !BuildModeMgr.Instance.InBuildMode) return;
        if (canPlace) SetxRayMatNormalColor();
        else Tint(GameConfig.ForbibBuildColor);
    }

    void Tint(uint[] rgba)
    {
        tint = rgba;
        Tint();
    }

    /// <summary>Colours the object. Only a thing that the player holds gets the colour for "may stand here".</summary>
    void Tint()
    {
        foreach (var (_, _, xRay) in parts)
        {
            xRay.Set("_MaskColor", new Color(Channel(0), Channel(1), Channel(2), Channel(3)));
            xRay.Set("_Tells", isChosen || tint != GameConfig.AllowBuildColor ? 1f : 0f);
        }

        float Channel(int at) => (byte)tint[at] / 255f;
    }
}
