namespace Mox.GUI;

// Keeps requests to hide parts of the interface. Each request has a depth, and the one with the highest depth decides.
public partial class GuiMgr
{
    readonly Dictionary<int, GuiUtils.UIVisibleMode> uiVisibleDepths = [];
    GuiUtils.UIVisibleMode uiVisibleMode;

    public GuiUtils.UIVisibleMode UIVisibaleMode => uiVisibleMode;

    /// <summary>Saves a request to hide parts of the interface. ALL withdraws the request with that depth. Returns what should be visible now.</summary>
    public GuiUtils.UIVisibleMode SaveUIVisibleModeDepth(GuiUtils.UIVisibleMode mode, int depth)
    {
        if (mode == GuiUtils.UIVisibleMode.ALL) uiVisibleDepths.Remove(depth);
        else uiVisibleDepths[depth] = mode;
        uiVisibleMode = uiVisibleDepths.Count == 0 ? GuiUtils.UIVisibleMode.ALL : uiVisibleDepths[uiVisibleDepths.Keys.Max()];
        return uiVisibleMode;
    }

    /// <summary>Withdraws all requests when the hero leaves a scene, since the objects that made them disappear with it.</summary>
    public void Clear()
    {
        uiVisibleDepths.Clear();
        uiVisibleMode = GuiUtils.UIVisibleMode.ALL;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
    }
}
