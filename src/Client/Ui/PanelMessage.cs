using Mox.GUI;

namespace Mox.Manager;

/// <summary>What a panel is told when it is shown or closed.</summary>
public class PanelMessage
{
    public PanelId panelId;
    public object? data;

    public PanelMessage() { }
    public PanelMessage(PanelId panelId, object? data) => (this.panelId, this.data) = (panelId, data);

    public object? Body => data;
}
