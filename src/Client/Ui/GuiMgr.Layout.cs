namespace Mox.GUI;

// How the interface fits the window.
public partial class GuiMgr
{
    public UIRoot? uiRoot;
    public bool isScreenVertical;

    public bool IsScreenVertical
    {
        get => isScreenVertical;
        set => SetUIOrientation(value, false);
    }

    /// <summary>Swaps the design's width and height and lays everything out again.</summary>
    public void SetUIOrientation(bool isVertical, bool isInit)
    {
        if (!isInit && isVertical == isScreenVertical) return;
        isScreenVertical = isVertical;
        if (uiRoot.Alive())
        {
            uiRoot.DesignWidth = (int)(isVertical ? commonUIHeight : commonUIWidth);
            uiRoot.DesignHeight = (int)(isVertical ? commonUIWidth : commonUIHeight);
        }
        if (isInit) uiRoot.OrNull()?.Rescale();
        else OnUIScreenResize();
    }

    /// <summary>
    /// What the size of panels follows: each finds at least 1334 by 750 units on its screen, or 750 by 1000 on an upright one.
    /// So half a screen, which is barely upright, shows them as large as a whole one.
    /// </summary>
    public static void FitToScreen()
    {
        const float LeastUpright = 1000;
        var isUpright = Screen.Height > Screen.Width;
        var (width, height) = isUpright ? (commonUIHeight, LeastUpright) : (commonUIWidth, commonUIHeight);
        var byWidth = Screen.Width / width;
        var byHeight = Screen.Height / height;
        fitByHeight = byWidth <= byHeight;
        // The root's own unit is a share of the screen's height.
        baseUISizeRate = Math.Min(byWidth, byHeight) * (isUpright ? commonUIWidth : commonUIHeight) / Screen.Height;
    }

    /// <summary>A window can take any shape at any time; the open panels follow.</summary>
    void OnWindowResize()
    {
        var before = baseUISizeRate;
        FitToScreen();
        if (before != baseUISizeRate) panelCache.Rescale(before, baseUISizeRate);
        var isVertical = Screen.Height > Screen.Width;
        if (isVertical != isScreenVertical) SetUIOrientation(isVertical, false);
        else OnUIScreenResize();
    }

    public void OnUIScreenResize()
    {
        LogUtils.Debug("OnUIScreenResize");
        if (!uiRoot.Alive()) return;
        uiRoot.Rescale();
        foreach (var widget in uiRoot.Object.GetComponentsInChildren<Widget>(includeInactive: true)) widget.ResetAnchors();
        SwitchOrientation(uiRoot.Object);
        foreach (var tracker in uiRoot.Object.GetComponentsInChildren<HUD.TargetPosition>(includeInactive: true))
            tracker.OnUIScreenResize();
    }

    /// <summary>Tells all below an object how the screen stands, and which look the player chose for it.</summary>
    public void SwitchOrientation(SceneObject root)
    {
        var profile = GameDataMgr.Instance.devProfile;
        var style = isScreenVertical ? profile.extendUIStyleVer : profile.extendUIStyleHor;
        foreach (var part in root.GetComponentsInChildren<Orientation.BaseUIOrientation>(includeInactive: true))
            part.OnSwitchOrientation(isScreenVertical, style);
    }
}
