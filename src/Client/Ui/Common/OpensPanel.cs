namespace Mox.GUI;

/// <summary>A menu button that opens a panel, by a click or by its letter key.</summary>
public sealed class OpensPanel : Component, IOpensWindow
{
    public PanelId panel;

    public void OnClick()
    {
        if (!PanelManager.IsMeantToClose(panel)) PanelManager.CheckShow(panel);
    }
}

/// <summary>Marks a menu button that opens no panel, but the map or build mode.</summary>
public sealed class OpensView : Component, IOpensWindow;

/// <summary>Marks a button of the HUD that is of no use while there is nobody to fight: then its key leaves no window, and the player is only told so.</summary>
public sealed class NeedsFoe : Component;

/// <summary>Marks a button of the HUD whose key works behind windows, too, and leaves them open.</summary>
public sealed class WorksBehindWindows : Component;
