namespace Mox.GUI;

// Requests to hide parts of the interface. Each is made at a depth, and the one at the highest depth holds.
public partial class GuiMgr
{
    readonly Dictionary<int, GuiUtils.UIVisibleMode> uiVisibleDepths = [];
    GuiUtils.UIVisibleMode uiVisibleMode;

    public GuiUtils.UIVisibleMode UIVisibaleMode => uiVisibleMode;

    /// <summary>Notes a request, or with ALL withdraws the one at that depth. Returns the mode that holds now.</summary>
    public GuiUtils.UIVisibleMode SaveUIVisibleModeDepth(GuiUtils.UIVisibleMode mode, int depth)
    {
        if (mode == GuiUtils.UIVisibleMode.ALL) uiVisibleDepths.Remove(depth);
        else uiVisibleDepths[depth] = mode;
        uiVisibleMode = uiVisibleDepths.Count == 0 ? GuiUtils.UIVisibleMode.ALL : uiVisibleDepths[uiVisibleDepths.Keys.Max()];
        return uiVisibleMode;
    }

    /// <summary>Withdraws all requests when a scene is left, since whoever made them goes with the scene and would never withdraw them.</summary>
    public void Clear()
    {
        uiVisibleDepths.Clear();
        uiVisibleMode = GuiUtils.UIVisibleMode.ALL;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
    }
}
