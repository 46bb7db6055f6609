namespace Mox.Engine;

/// <summary>The bodies of ordinary enemies in the order of their deaths, so that the oldest can be removed when there are too many.</summary>
public class DeathUnitsManager
{
    readonly List<BaseUnit> queueList = [];

    public void Add(ulong id, BaseUnit unit)
    {
        if (!queueList.Exists(body => body.Pid == id)) queueList.Add(unit);
    }

    public bool Remove(ulong id) => queueList.RemoveAll(body => body.Pid == id) > 0;

    public BaseUnit? Dequeue()
    {
        if (queueList.Count == 0) return null;
        var oldest = queueList[0];
        queueList.RemoveAt(0);
        return oldest;
    }

    public void Clear() => queueList.Clear();
}
