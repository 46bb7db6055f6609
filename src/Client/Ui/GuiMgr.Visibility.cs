using Mox.Utils;

namespace Mox.GUI;

public partial class GuiMgr
{
    readonly Dictionary<int, GuiUtils.UIVisibleMode> uiVisibleDepths = [];
    GuiUtils.UIVisibleMode uiVisibleMode;

    public GuiUtils.UIVisibleMode UIVisibaleMode => uiVisibleMode;

    /// <summary>Notes a request, or with ALL withdraws the one at that depth, and gives the mode that now holds.</summary>
    public GuiUtils.UIVisibleMode SaveUIVisibleModeDepth(GuiUtils.UIVisibleMode mode, int depth)
    {
        if (mode == GuiUtils.UIVisibleMode.ALL) uiVisibleDepths.Remove(depth);
        else uiVisibleDepths[depth] = mode;
        uiVisibleMode = GuiUtils.UIVisibleMode.ALL;
        var highest = int.MinValue;
        foreach (var (at, asked) in uiVisibleDepths)
            if (at >= highest) (highest, uiVisibleMode) = (at, asked);
        return uiVisibleMode;
    }

    /// <summary>Forgets all requests, when a scene is left. What was hidden shows again: nobody is left to ask for it.</summary>
    public void Clear()
    {
        uiVisibleDepths.Clear();
        uiVisibleMode = GuiUtils.UIVisibleMode.ALL;
        GuiUtils.SetUIVisibleMode(GuiUtils.UIVisibleMode.ALL);
    }
}
