using Mox.Engine;

namespace Mox.GUI;

public partial class GuiMgr
{
    public const string UI_TRANS = "UIRoot/Camera/UI", FRONT_UI_TRANS = "UIRoot/Camera/FrontUI";

    public UIRoot? uiRoot;
    public Transform? uiTrans, frontUiTrans;
    public bool isScreenVertical;
    readonly Transform?[] anchors = new Transform?[18];

    public Transform? GetAnchor(AnchorType anchorType) => GetAnchor((int)anchorType);
    public Transform? GetAnchor(int anchorType) => anchorType is >= 0 and < 18 ? anchors[anchorType].OrNull() : null;

    /// <summary>Binds to the interface that stands in the scene now. The scripts call it for every new root.</summary>
    public void ResetAnchors()
    {
        uiRoot = Scenes.Find("UIRoot", includeInactive: true)?.GetComponent<UIRoot>();
        SetUIOrientation(isScreenVertical, true);
        uiTrans = Find(UI_TRANS);
        frontUiTrans = Find(FRONT_UI_TRANS);
        for (var i = 0; i < anchors.Length; i++) anchors[i] = Find(AnchorPath((AnchorType)i));
    }

    public static string AnchorPath(AnchorType type) =>
        ((int)type < 9 ? UI_TRANS : FRONT_UI_TRANS) + "/Anchor" + (AnchorType)((int)type % 9);

    // A hidden layer must be found too.
    static Transform? Find(string path) => Scenes.Find(path, includeInactive: true)?.Transform;

    public bool IsScreenVertical
    {
        get => isScreenVertical;
        set { if (value != isScreenVertical) SetUIOrientation(value, false); }
    }

    /// <summary>Swaps the design's width and height and lays everything out again.</summary>
    public void SetUIOrientation(bool isVertical, bool isInit)
    {
        if (!isInit && isVertical == isScreenVertical) return;
        isScreenVertical = isVertical;
        if (uiRoot.Alive())
            (uiRoot.DesignWidth, uiRoot.DesignHeight) = isVertical ? ((int)commonUIHeight, (int)commonUIWidth) : ((int)commonUIWidth, (int)commonUIHeight);
        if (isInit) uiRoot.OrNull()?.Rescale();
        else OnUIScreenResize();
    }

    /// <summary>How much panels shrink on a screen whose shape isn't the design's. An upright window has the upright design.</summary>
    public static void FitToScreen()
    {
        float width = Math.Max(Screen.Width, Screen.Height), height = Math.Min(Screen.Width, Screen.Height);
        var (wider, narrower) = (width / height / (commonUIWidth / commonUIHeight), commonUIWidth / commonUIHeight / (width / height));
        baseUISizeRate = Math.Min(wider, narrower);
        fitByHeight = wider <= narrower;
    }

    /// <summary>A window takes any shape at any time, as a device turns: all that is open follows.</summary>
    void OnWindowResize()
    {
        var before = baseUISizeRate;
        FitToScreen();
        if (before != baseUISizeRate) panelCache.Rescale(before, baseUISizeRate);
        if (Screen.Height > Screen.Width != isScreenVertical) SetUIOrientation(!isScreenVertical, false);
        else OnUIScreenResize();
    }

    public void OnUIScreenResize()
    {
        LogUtils.Debug("OnUIScreenResize");
        if (!uiRoot.Alive()) return;
        uiRoot.Rescale();
        foreach (var widget in uiRoot.Object.GetComponentsInChildren<Widget>(includeInactive: true)) widget.ResetAnchors();
        SwitchOrientation(uiRoot.Object);
        foreach (var tracker in uiRoot.Object.GetComponentsInChildren<HUD.TargetPosition>(includeInactive: true)) tracker.OnUIScreenResize();
    }

    /// <summary>Tells all below an object how the screen stands, and which look the player chose for it.</summary>
    public void SwitchOrientation(SceneObject root)
    {
        var profile = GameDataMgr.Instance.devProfile;
        var style = isScreenVertical ? profile.extendUIStyleVer : profile.extendUIStyleHor;
        foreach (var part in root.GetComponentsInChildren<Orientation.BaseUIOrientation>(includeInactive: true)) part.OnSwitchOrientation(isScreenVertical, style);
    }

    public Transform? centerAnchor => GetAnchor(AnchorType.Center);
    public Transform? topAnchor => GetAnchor(AnchorType.Top);
    public Transform? topRightAnchor => GetAnchor(AnchorType.TopRight);
    public Transform? rightAnchor => GetAnchor(AnchorType.Right);
    public Transform? bottomRightAnchor => GetAnchor(AnchorType.BottomRight);
    public Transform? bottomAnchor => GetAnchor(AnchorType.Bottom);
    public Transform? bottomLeftAnchor => GetAnchor(AnchorType.BottomLeft);
    public Transform? leftAnchor => GetAnchor(AnchorType.Left);
    public Transform? topLeftAnchor => GetAnchor(AnchorType.TopLeft);
    public Transform? centerAnchorFront => GetAnchor(AnchorType.CenterFront);
    public Transform? topAnchorFront => GetAnchor(AnchorType.TopFront);
    public Transform? topRightAnchorFront => GetAnchor(AnchorType.TopRightFront);
    public Transform? rightAnchorFront => GetAnchor(AnchorType.RightFront);
    public Transform? bottomRightAnchorFront => GetAnchor(AnchorType.BottomRightFront);
    public Transform? bottomAnchorFront => GetAnchor(AnchorType.BottomFront);
    public Transform? bottomLeftAnchorFront => GetAnchor(AnchorType.BottomLeftFront);
    public Transform? leftAnchorFront => GetAnchor(AnchorType.LeftFront);
    public Transform? topLeftAnchorFront => GetAnchor(AnchorType.TopLeftFront);
}
