namespace Mox.Manager;

/// <summary>The message that a panel gets when it is shown or closed.</summary>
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

    /// <summary>The data as a list of values, whether the client has passed an array or a script a table.</summary>
    internal object?[] Values => data switch
    {
        object?[] array => array,
        ScriptTable list => [.. Enumerable.Range(1, list.Length).Select(i => list[i])],
        _ => [],
    };

    /// <summary>A value as a number, whatever its type; 0 if it isn't one.</summary>
    internal double Number(int index) =>
        Values.ElementAtOrDefault(index) is IConvertible n and not string ? n.ToDouble(CultureInfo.InvariantCulture) : 0;
}
