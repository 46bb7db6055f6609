using System.Globalization;
using System.Linq;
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

    /// <summary>Several values, from the client as an array, from the scripts as a list. They are numbers of any kind.</summary>
    internal object?[] Values => data switch
    {
        object?[] array => array,
        ScriptTable list => [.. Enumerable.Range(1, list.Length).Select(i => list[i])],
        _ => [],
    };

    internal float Number(int index) => Values.ElementAtOrDefault(index) is IConvertible n and not string ? n.ToSingle(CultureInfo.InvariantCulture) : 0;
}
