using System.Linq;

namespace Mox.Engine;

/// <summary>Picks a target among those in range.</summary>
static class TargetChooser
{
    /// <summary>By the distance to the unit's edge; of equals the earlier one.</summary>
    public static BaseUnit? Nearest(List<BaseUnit> units, Vector3 from, float range)
    {
        BaseUnit? nearest = null;
        var best = range;
        foreach (var unit in units)
        {
            var distance = unit.DistanceFrom(from);
            if (distance >= best) continue;
            nearest = unit;
            best = distance;
        }
        return nearest;
    }

    /// <summary>The one with the least share of its health, to two decimals; the nearest of equally weak ones.</summary>
    public static BaseUnit? Weakest(List<BaseUnit> units, Vector3 from, float range)
    {
        if (units.Count == 0) return null;
        var lowest = units.Min(Health);
        var weakest = units.FindAll(u => Health(u) <= lowest);
        return Nearest(weakest, from, range) ?? weakest[^1];
    }

    /// <summary>Leaves only those whose turn comes first; the lowest number is the first.</summary>
    public static void KeepFirst(List<BaseUnit> units, Func<BaseUnit, int> turnOf)
    {
        var first = int.MaxValue;
        foreach (var unit in units) first = Math.Min(first, turnOf(unit));
        for (var i = units.Count - 1; i >= 0; i--)
            if (turnOf(units[i]) > first) units.RemoveAt(i);
    }

    /// <summary>Nothing new is left: the round begins again.</summary>
    public static bool AllSeen(List<BaseUnit> units, List<BaseUnit> seen) => units.Count <= seen.Count && units.TrueForAll(u => IsSeen(u, seen));

    public static void DropSeen(List<BaseUnit> units, List<BaseUnit> seen) => units.RemoveAll(u => IsSeen(u, seen));

    static bool IsSeen(BaseUnit unit, List<BaseUnit> seen) => seen.Exists(other => other.Pid == unit.Pid);

    static double Health(BaseUnit unit) => unit.ClientData.MaxHp <= 0 ? 0 : Math.Round(unit.ClientData.Hp / unit.ClientData.MaxHp, 2);
}
