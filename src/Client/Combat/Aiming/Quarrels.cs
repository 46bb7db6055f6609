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
        if (isOpen) Open(pid, double.PositiveInfinity);
        else if (Instance.ends.Remove(pid))
        {
            Meant.Forget(pid);
            ShowSide(pid);
        }
    }

    /// <summary>To be called when this client has let a blow land between the hero and a person.</summary>
    internal static void Renew(BaseUnit other) => Open(other.Pid, Clock.Time + FightRule.Quiet);

    static void Open(ulong pid, double end)
    {
        var isNew = !Instance.ends.ContainsKey(pid);
        Instance.ends[pid] = end;
        if (isNew) ShowSide(pid);
    }

    /// <summary>Colours his ring and the bars with his health anew: peace and quarrel differ at a glance.</summary>
    static void ShowSide(ulong pid)
    {
        Data.GetPlayerUnit(pid)?.TellHud("ShowSide");
        if (Meant.Ring == pid) Data.ShowRing(pid, pid);
    }

    internal static void Step()
    {
        foreach (var (pid, end) in Instance.ends)
            if (Clock.Time >= end || Data.GetPlayerUnit(pid) is { IsDead: true }) Set(pid, isOpen: false);
    }
}
