using System.Linq;

namespace Mox.GUI;

// Requests to hide parts of the interface. The one made at the highest depth holds.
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
        uiVisibleMode = uiVisibleDepths.Count == 0 ? GuiUtils.UIVisibleMode.ALL : uiVisibleDepths[uiVisibleDepths.Keys.Max()];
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
