namespace Mox.Engine;

static class TargetChooser
{
    /// <summary>The nearest unit, measured to the edge of its body. If several are equally near, the first in the list.</summary>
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

    /// <summary>The unit with the smallest share of its health left, to two decimals. If several are equally weak, the nearest.</summary>
    public static BaseUnit? Weakest(List<BaseUnit> units, Vector3 from, float range)
    {
        if (units.Count == 0) return null;
        var lowest = units.Min(Health);
        var weakest = units.FindAll(u => Health(u) <= lowest);
        return Nearest(weakest, from, range) ?? weakest[^1];
    }

    /// <summary>Keeps only the units with the highest priority.</summary>
    public static void KeepFirst(List<BaseUnit> units, Func<BaseUnit, Turn> turnOf)
    {
        var first = Turn.LeftOut;
        foreach (var unit in units) if (turnOf(unit) is var turn && turn < first) first = turn;
        for (var i = units.Count - 1; i >= 0; i--)
            if (turnOf(units[i]) > first) units.RemoveAt(i);
    }

    /// <summary>Whether all units have been chosen lately, so that the cycle begins again.</summary>
    public static bool AllSeen(List<BaseUnit> units, List<BaseUnit> seen) => units.Count <= seen.Count && units.TrueForAll(u => IsSeen(u, seen));

    public static void DropSeen(List<BaseUnit> units, List<BaseUnit> seen) => units.RemoveAll(u => IsSeen(u, seen));

    static bool IsSeen(BaseUnit unit, List<BaseUnit> seen) => seen.Exists(other => other.Pid == unit.Pid);

    static double Health(BaseUnit unit) => unit.ClientData.MaxHp <= 0 ? 0 : Math.Round(unit.ClientData.Hp / unit.ClientData.MaxHp, 2);
}
