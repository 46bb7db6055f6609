namespace Mox.GUI;

/// <summary>A menu button that opens a panel, by a click or by its letter key. The key also leaves the windows that a step leaves.</summary>
public sealed class OpensPanel : Component, IOpensWindow
{
    public PanelId panel;

    public void OnClick()
    {
        if (!PanelManager.IsMeantToClose(panel)) PanelManager.CheckShow(panel);
    }

    public override void FrameStep()
    {
        if (MakesRoom(this, panel)) PanelManager.CheckShow(panel);
    }

    /// <summary>If the player has pressed this button's letter key though windows are open, leaves them. True when he did.</summary>
    internal static bool MakesRoom(Component button, PanelId? itsOwn = null)
    {
        // Only a letter key may do this. A key such as Enter is meant for the open window.
        return Keys.AnyPressed && button.GetComponent<KeyTwin>() is { Names.Length: 1, Missed: true } && !(itsOwn is { } panel && PanelManager.IsPanelOpened(panel))
            && PanelManager.StepOut();
    }
}

/// <summary>Lets the letter key of a menu button that opens no panel, but the map or build mode, leave the windows that a step leaves.</summary>
public sealed class TakesWindowsPlace : Component, IOpensWindow
{
    public override void FrameStep()
    {
        if (OpensPanel.MakesRoom(this)) WidgetEvents.Execute(Object, "OnClick");
    }
}
