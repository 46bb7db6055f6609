namespace Mox.Engine;

/// <summary>The bodies of ordinary enemies in order of death, so that the oldest can go when too many lie about.</summary>
public class DeathUnitsManager
{
    readonly List<BaseUnit> queueList = [];

    public void Add(ulong id, BaseUnit unit) { if (!queueList.Exists(u => u.Pid == id)) queueList.Add(unit); }

    /// <summary>False when no such body lay there.</summary>
    public bool Remove(ulong id)
    {
        var at = queueList.FindIndex(u => u.Pid == id);
        if (at >= 0) queueList.RemoveAt(at);
        return at >= 0;
    }

    /// <summary>The oldest body, or null.</summary>
    public BaseUnit? Dequeue()
    {
        if (queueList.Count == 0) return null;
        var oldest = queueList[0];
        queueList.RemoveAt(0);
        return oldest;
    }

    public void Clear() => queueList.Clear();
}
