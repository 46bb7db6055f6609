using Mox.Manager;

namespace Mox.GUI;

/// <summary>
/// A click on its object asks for a panel, so that a plain menu button needs no script.
/// Its letter also works while the window of another such button is open, and takes that one's place.
/// </summary>
public sealed class OpensPanel : Component
{
    static readonly List<OpensPanel> all = [];

    public PanelId panel;

    public override void OnEnable() => all.Add(this);
    public override void OnDisable() => all.Remove(this);

    public void OnClick() => PanelManager.CheckShow(panel);

    public override void FrameStep()
    {
        // Enter belongs to the window.
        if (!Keys.AnyPressed || GetComponent<KeyTwin>() is not { Names.Length: 1, Missed: true }) return;
        if (all.Find(other => other.panel != panel && other.IsInFront) is not { } open) return;
        PanelManager.Close(open.panel);
        PanelManager.CheckShow(panel);
    }

    /// <summary>Its window is open, and nothing that the player has to see to first lies over it.</summary>
    bool IsInFront =>
        PanelManager.IsPanelOpened(panel) && GuiMgr.panelCache[(int)panel]?.Transform.FindBelow("Window/Close") is { } cross && WidgetEvents.InReach(cross.Object);
}
