namespace JqClient.Engine;

/// <summary>The units of the scene by id, in the order in which they came. This class neither creates nor destroys them.</summary>
public class BaseMapUnitsManager
{
    protected readonly Dictionary<ulong, Unit> playerUnits = [];
    protected readonly List<Unit> unitList = [];

    public Unit? this[ulong pid] => GetUnit(pid);
    public Unit? GetUnit(ulong pid) => playerUnits.GetValueOrDefault(pid);
    public bool ContainsKey(ulong targetId) => playerUnits.ContainsKey(targetId);

    /// <summary>The list itself, not a copy. A loop that removes units has to run backwards.</summary>
    public virtual List<Unit> GetUnits() => unitList;

    public void AddUnit(ulong pid, Unit? unit)
    {
        if (unit != null && playerUnits.TryAdd(pid, unit)) unitList.Add(unit);
    }

    /// <summary>Removes a unit from the list. It no longer blocks anyone's way.</summary>
    public void RemoveUnit(ulong pid)
    {
        if (!playerUnits.Remove(pid)) return;
        CollisionManager.Instance.RemoveMoveUnit(pid);
        var at = unitList.FindIndex(u => u.Pid == pid);
        if (at >= 0) unitList.RemoveAt(at);
    }

    public virtual void Clear() { }
}
