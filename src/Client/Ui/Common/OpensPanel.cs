namespace Mox.GUI;

/// <summary>A click on its object asks for a panel, so that a plain menu button needs no script.</summary>
public sealed class OpensPanel : Component
{
    public PanelId panel;

    public void OnClick() => PanelManager.CheckShow(panel);
}
