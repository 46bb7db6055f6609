namespace Mox.GUI;

/// <summary>A menu button that opens a panel, by a click or by its letter key. The key also closes the window that another menu button has opened.</summary>
public sealed class OpensPanel : Component, IOpensWindow
{
    static readonly List<OpensPanel> all = [];

    public PanelId panel;

    public override void OnEnable() => all.Add(this);
    public override void OnDisable() => all.Remove(this);

    public void OnClick()
    {
        if (!PanelManager.IsMeantToClose(panel)) PanelManager.CheckShow(panel);
    }

    public override void FrameStep()
    {
        if (MakesRoom(this, panel)) PanelManager.CheckShow(panel);
    }

    /// <summary>If the player has pressed this button's letter key while another menu button's window is open, closes that window. True when it did.</summary>
    internal static bool MakesRoom(Component button, PanelId? except = null)
    {
        // Only a letter key may do this. A key such as Enter is meant for the open window.
        if (!Keys.AnyPressed || button.GetComponent<KeyTwin>() is not { Names.Length: 1, Missed: true }) return false;
        if (Other(except) is not { } open) return false;
        PanelManager.Close(open.panel);
        return true;
    }

    static OpensPanel? Other(PanelId? except) => all.Find(other => other.panel != except && other.IsInFront);

    /// <summary>Whether this button's window is open and its close button can be clicked, so that nothing more urgent lies over it.</summary>
    bool IsInFront => PanelManager.CrossOf(panel) != null;
}

/// <summary>Lets the letter key of a menu button that opens no panel, but the map or build mode, close the window that another menu button has opened.</summary>
public sealed class TakesWindowsPlace : Component, IOpensWindow
{
    public override void FrameStep()
    {
        if (OpensPanel.MakesRoom(this)) WidgetEvents.Execute(Object, "OnClick");
    }
}
