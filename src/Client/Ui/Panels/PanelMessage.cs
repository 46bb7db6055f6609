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

    public PanelMessage(PanelId panelId, object? data)
    {
        this.panelId = panelId;
        this.data = data;
    }

    public object? Body => data;

    /// <summary>The data as several values: the client passes an array, the scripts a list.</summary>
    internal object?[] Values => data switch
    {
        object?[] array => array,
        ScriptTable list => [.. Enumerable.Range(1, list.Length).Select(i => list[i])],
        _ => [],
    };

    /// <summary>A value that may be a number of any type; 0 when it is none.</summary>
    internal double Number(int index) =>
        Values.ElementAtOrDefault(index) is IConvertible n and not string ? n.ToDouble(CultureInfo.InvariantCulture) : 0;
}
