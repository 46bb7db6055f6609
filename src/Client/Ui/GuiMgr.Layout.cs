namespace Mox.GUI;

// Fits the interface to the size and shape of the window.
public partial class GuiMgr
{
    public UIRoot? uiRoot;
    public bool isScreenVertical;

    public bool IsScreenVertical
    {
        get => isScreenVertical;
        set => SetUIOrientation(value, false);
    }

    /// <summary>Switches the interface between upright and wide, and arranges everything again.</summary>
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
    /// Calculates the scale of panels. The screen has to hold at least 1334 by 750 units, or 750 by 1000 when it is upright. With these values, panels are as
    /// large in a window of half the screen's width as on the whole screen.
    /// </summary>
    public static void FitToScreen()
    {
        const float LeastUpright = 1000;
        var isUpright = Screen.Height > Screen.Width;
        var (width, height) = isUpright ? (commonUIHeight, LeastUpright) : (commonUIWidth, commonUIHeight);
        var byWidth = Screen.Width / width;
        var byHeight = Screen.Height / height;
        fitByHeight = byWidth <= byHeight;
        // The engine measures the interface in fractions of the screen's height.
        baseUISizeRate = Math.Min(byWidth, byHeight) * (isUpright ? commonUIWidth : commonUIHeight) / Screen.Height;
    }

    /// <summary>Fits the open panels to the window, whose shape the player may change at any time.</summary>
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

    /// <summary>Tells all widgets below an object whether the screen is upright, and which style the player has chosen.</summary>
    public void SwitchOrientation(SceneObject root)
    {
        var profile = Data.devProfile;
        var style = isScreenVertical ? profile.extendUIStyleVer : profile.extendUIStyleHor;
        foreach (var part in root.GetComponentsInChildren<Orientation.BaseUIOrientation>(includeInactive: true))
            part.OnSwitchOrientation(isScreenVertical, style);
    }
}
