namespace Mox.Engine;

/// <summary>
/// The people who have a quarrel with the own hero; see <see cref="BlowRule"/>. Where players meet, the server opens and closes quarrels. Elsewhere
/// the blows do that that pass between the hero and a stranger.
/// </summary>
sealed class Quarrels : Singleton<Quarrels>
{
    /// <summary>When each open quarrel closes by itself, by the other one's number.</summary>
    readonly Dictionary<ulong, double> ends = [];

    public Quarrels() => PlaceChange.Clears(ends.Clear);

    public static bool IsOpenWith(BaseUnit unit) => Instance.ends.ContainsKey(unit.Pid);

    internal static void Set(ulong pid, bool isOpen)
    {
        if (isOpen) Instance.ends[pid] = double.PositiveInfinity;
        else if (Instance.ends.Remove(pid)) Meant.Forget(pid);
    }

    /// <summary>To be called when this client has let a blow land between the hero and a person.</summary>
    internal static void Renew(BaseUnit other) => Instance.ends[other.Pid] = Clock.Time + FightRule.Quiet;

    internal static void Step()
    {
        foreach (var (pid, end) in Instance.ends)
            if (Clock.Time >= end || Data.GetPlayerUnit(pid) is { IsDead: true }) Set(pid, isOpen: false);
    }
}
