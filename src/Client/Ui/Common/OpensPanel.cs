namespace Mox.GUI;

/// <summary>A menu button that opens a panel, by a click or by its letter key.</summary>
public sealed class OpensPanel : Component, IOpensWindow
{
    public PanelId panel;

    /// <summary>Whether the panel covers nothing, and so can open beside whatever lies before the game.</summary>
    internal bool OpensBeside => GuiMgr.panelCache.GetUICacheEntry((int)panel) is { covers: false };

    public void OnClick()
    {
        if (!OpensBeside) PanelManager.DropAwaited(panel);
        PanelManager.CheckShow(panel);
    }
}

/// <summary>Marks a menu button that opens no panel, but the map or build mode.</summary>
public sealed class OpensView : Component, IOpensWindow
{
    public void OnClick() => PanelManager.DropAwaited();
}

/// <summary>
/// On a button of the HUD that may be refused, such as a skill's. It leads out of a window only for what the hero can do. Otherwise the player is told why
/// he can't, and keeps the window. A button that hides itself while it is of no use says so, too, when the player presses its key.
/// </summary>
public sealed class MayRefuse : Component
{
    /// <summary>Whether a press would do nothing now, which the player is told then.</summary>
    [NotData] public Func<bool>? Refuses { get; set; }
}

/// <summary>Marks a button of the HUD that works behind windows, too, and leaves them open.</summary>
public sealed class WorksBehindWindows : Component;

/// <summary>Marks a part of the HUD whose buttons can't be pressed behind a window, such as the card of a place on the map: the window may hide them.</summary>
public sealed class StaysBehindWindows : Component;
