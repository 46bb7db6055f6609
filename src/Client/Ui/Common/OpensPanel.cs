namespace Mox.GUI;

/// <summary>A menu button that opens a panel, by a click or by its letter key.</summary>
public sealed class OpensPanel : Component, IOpensWindow
{
    public PanelId panel;

    /// <summary>Whether the panel covers nothing, so that it can open beside whatever covers the game.</summary>
    internal bool OpensBeside => GuiMgr.panelCache.GetUICacheEntry((int)panel) is { covers: false };

    public void OnClick()
    {
        if (!OpensBeside) PanelManager.DropAwaited(panel);
        PanelManager.CheckShow(panel);
    }
}

/// <summary>Marks a menu button that opens the map or build mode instead of a panel.</summary>
public sealed class OpensView : Component, IOpensWindow
{
    public void OnClick() => PanelManager.DropAwaited();
}

/// <summary>
/// Marks a HUD button that can refuse, such as a skill's. Pressing it closes the open window only if the hero can do what it says; otherwise, the player is
/// told why not, and keeps the window. A button that is hidden while it's of no use gives its reason when its key is pressed.
/// </summary>
public sealed class MayRefuse : Component
{
    /// <summary>Whether a press would do nothing now except tell the player why.</summary>
    [NotData] public Func<bool>? Refuses { get; set; }
}

/// <summary>Marks a HUD button that works even behind windows, and leaves them open.</summary>
public sealed class WorksBehindWindows : Component;

/// <summary>Marks a part of the HUD whose buttons can't be pressed behind a window, such as a place's card on the map, since the window may hide them.</summary>
public sealed class StaysBehindWindows : Component;
