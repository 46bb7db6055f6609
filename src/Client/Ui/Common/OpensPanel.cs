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
        if (MakesRoom(this, panel)) PanelManager.CheckShow(panel);
    }

    /// <summary>Whether the letter of a menu button was pressed, and the window that another one opened has been closed for it.</summary>
    internal static bool MakesRoom(Component button, PanelId? except = null)
    {
        // Enter belongs to the window.
        if (!Keys.AnyPressed || button.GetComponent<KeyTwin>() is not { Names.Length: 1, Missed: true }) return false;
        if (all.Find(other => other.panel != except && other.IsInFront) is not { } open) return false;
        PanelManager.Close(open.panel);
        return true;
    }

    /// <summary>Its window is open, and nothing that the player has to see to first lies over it.</summary>
    bool IsInFront =>
        PanelManager.IsPanelOpened(panel) && GuiMgr.panelCache[(int)panel]?.Transform.FindBelow("Window/Close") is { } cross && WidgetEvents.InReach(cross.Object);
}

/// <summary>On a menu button that opens no panel: its letter takes the place of a window likewise.</summary>
public sealed class TakesWindowsPlace : Component
{
    public override void FrameStep()
    {
        if (OpensPanel.MakesRoom(this)) WidgetEvents.Execute(Object, "OnClick");
    }
}
