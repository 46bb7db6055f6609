namespace Mox.GUI;

/// <summary>A click on its object opens a panel. So does its letter key, which first closes the window of another such button.</summary>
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

    /// <summary>Closes the window that another menu button has opened, if the letter key of this button was pressed. True when it did.</summary>
    internal static bool MakesRoom(Component button, PanelId? except = null)
    {
        // Only a letter key closes the open window for another one: Enter is meant for the window itself.
        if (!Keys.AnyPressed || button.GetComponent<KeyTwin>() is not { Names.Length: 1, Missed: true }) return false;
        if (all.Find(other => other.panel != except && other.IsInFront) is not { } open) return false;
        PanelManager.Close(open.panel);
        return true;
    }

    /// <summary>Whether this button's window is open and its close button can be clicked, so that nothing more urgent lies over it.</summary>
    bool IsInFront =>
        PanelManager.IsPanelOpened(panel) && GuiMgr.panelCache[(int)panel]?.Transform.FindBelow("Window/Close") is { } cross && WidgetEvents.InReach(cross.Object);
}

/// <summary>For a menu button that opens no panel: its letter key closes the window of another button in the same way.</summary>
public sealed class TakesWindowsPlace : Component
{
    public override void FrameStep()
    {
        if (OpensPanel.MakesRoom(this)) WidgetEvents.Execute(Object, "OnClick");
    }
}
