namespace Mox.Engine;

/// <summary>
/// The people who have a quarrel with the own hero; see <see cref="BlowRule"/>. Where players meet, the server opens and closes quarrels. Elsewhere
/// the blows do that that pass between the hero and a stranger. A quarrel also stays open as long as the player still attacks the other
/// one or has picked him, and as long as a stranger hunts the hero.
/// </summary>
sealed class Quarrels : Singleton<Quarrels>
{
    /// <summary>Until when each quarrel is fresh, by the other one's number.</summary>
    readonly Dictionary<ulong, double> ends = [];

    /// <summary>The person whom the player has chosen, as the server knows.</summary>
    ulong chosen;

    /// <summary>How many more blows each has given the hero than got from him, since their quarrel began.</summary>
    readonly Dictionary<ulong, int> owed = [];

    public Quarrels()
    {
        PlaceChange.Clears(ends.Clear);
        PlaceChange.Clears(owed.Clear);
    }

    /// <summary>Whether the hero has yet to return a blow. On "Auto" he returns no more than he got, or two heroes on "Auto" would fight until one is dead.</summary>
    internal static bool IsOwed(BaseUnit other) => Instance.owed.GetValueOrDefault(other.Pid) > 0;

    /// <summary>To be called for each blow that has hit somebody.</summary>
    internal static void Count(ulong attacker, ulong target)
    {
        if (attacker == target) return;
        if (target == Data.myId) Instance.owed[attacker] = Instance.owed.GetValueOrDefault(attacker) + 1;
        else if (attacker == Data.myId) Instance.owed[target] = Instance.owed.GetValueOrDefault(target) - 1;
    }

    public static bool IsOpenWith(BaseUnit unit) => Instance.ends.ContainsKey(unit.Pid);

    internal static bool AnyIsOpen => Instance.ends.Count > 0;

    /// <summary>Whether the last blow has fallen only a moment ago.</summary>
    internal static bool IsFreshWith(BaseUnit unit) => Instance.ends.TryGetValue(unit.Pid, out var end) && Clock.Time < end;

    /// <summary>To be called when the server says so.</summary>
    internal static void Set(ulong pid, bool isOpen)
    {
        if (isOpen) Open(pid, double.PositiveInfinity);
        else if (Instance.ends.ContainsKey(pid)) Instance.ends[pid] = Clock.Time;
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
        // Whoever looks at the map hasn't let go whom he has chosen.
        if (!Interruption.IsAway) Instance.TellChoice(Meant.Person?.Pid ?? 0);
        foreach (var pid in Instance.ends.Keys)
        {
            if (Data.GetPlayerUnit(pid) is { IsDead: false } other && (other.HuntsHero || Meant.IsMeant(other))) continue;
            Instance.ends.Remove(pid);
            Instance.owed.Remove(pid);
            ShowSide(pid);
        }
    }

    /// <summary>Where players meet, the server keeps the quarrel with that person open until the player lets him go.</summary>
    void TellChoice(ulong person)
    {
        if (chosen == person) return;
        chosen = person;
        Data.SendData(new common.LongInfo { value = (long)person }, ClientRequestId.LOCAL_CHOICE);
    }
}
