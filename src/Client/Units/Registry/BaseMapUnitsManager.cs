namespace JqClient.Engine;

/// <summary>The units of the scene by id, in the order in which they came. It neither makes nor destroys them.</summary>
public class BaseMapUnitsManager
{
    protected readonly Dictionary<ulong, Unit> playerUnits = [];
    protected readonly List<Unit> unitList = [];

    public Unit? this[ulong pid] => GetUnit(pid);
    public Unit? GetUnit(ulong pid) => playerUnits.GetValueOrDefault(pid);
    public bool ContainsKey(ulong targetId) => playerUnits.ContainsKey(targetId);

    /// <summary>The list itself, not a copy: whoever removes units in a loop must go from the last to the first.</summary>
    public virtual List<Unit> GetUnits() => unitList;

    public void AddUnit(ulong pid, Unit? unit)
    {
        if (unit != null && playerUnits.TryAdd(pid, unit)) unitList.Add(unit);
    }

    /// <summary>Takes a unit off the list. From then on it is in nobody's way.</summary>
    public void RemoveUnit(ulong pid)
    {
        if (!playerUnits.Remove(pid)) return;
        CollisionManager.Instance.RemoveMoveUnit(pid);
        var at = unitList.FindIndex(u => u.Pid == pid);
        if (at >= 0) unitList.RemoveAt(at);
    }

    public virtual void Clear() { }
}
