using System.Linq;

namespace Mox.Engine;

/// <summary>Picks a target among those in range. Units that were cycled through already are passed over.</summary>
static class TargetChooser
{
    /// <summary>By the distance to the unit's edge; of equals the earlier one.</summary>
    public static BaseUnit? Nearest(List<BaseUnit> units, Vector3 from, float range, IReadOnlyList<BaseUnit> seen)
    {
        BaseUnit? nearest = null;
        var best = range;
        foreach (var unit in units)
        {
            var distance = DistanceTo(unit, from);
            if (distance >= best || IsSeen(unit, seen)) continue;
            nearest = unit;
            best = distance;
        }
        return nearest;
    }

    /// <summary>The one with the least share of its health, to two decimals; the nearest of equally weak ones.</summary>
    public static BaseUnit? Weakest(IReadOnlyList<BaseUnit> units, Vector3 from, float range, IReadOnlyList<BaseUnit> seen)
    {
        var free = units.Where(u => !IsSeen(u, seen)).ToList();
        if (free.Count == 0) return null;
        var lowest = free.Min(Health);
        var weakest = free.FindAll(u => Health(u) <= lowest);
        return Nearest(weakest, from, range, seen) ?? weakest[^1];
    }

    /// <summary>Nothing new is left: the round begins again.</summary>
    public static bool AllSeen(IReadOnlyList<BaseUnit> units, IReadOnlyList<BaseUnit> seen) =>
        units.Count <= seen.Count && units.All(u => IsSeen(u, seen));

    static bool IsSeen(BaseUnit unit, IReadOnlyList<BaseUnit> seen)
    {
        for (var i = 0; i < seen.Count; i++)
            if (seen[i].Pid == unit.Pid) return true;
        return false;
    }

    static float DistanceTo(BaseUnit unit, Vector3 from) => Vector3.Distance(from, unit.LocalPosition) - unit.ColliderRadius;
    static double Health(BaseUnit unit) => unit.ClientData.MaxHp <= 0 ? 0 : Math.Round(unit.ClientData.Hp / unit.ClientData.MaxHp, 2);
}
