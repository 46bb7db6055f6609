namespace Mox.Engine;

/// <summary>
/// The people who have a quarrel with the own hero; see <see cref="BlowRule"/>. Each blow that passes between them opens it for a while; where players meet, the
/// server says when it is over. An attack that has begun in a quarrel keeps it open, as does a computer-led stranger who is after the hero.
/// </summary>
sealed class Quarrels : Singleton<Quarrels>
{
    sealed class Quarrel
    {
        public double End;
        /// <summary>The blows that the hero has got from the other one, and given him.</summary>
        public int Taken, Given;
        /// <summary>Whether the player has let the other one go, so that the two are at peace until the next blow.</summary>
        public bool IsLetGo;
    }

    readonly Dictionary<ulong, Quarrel> open = [];

    public Quarrels() => PlaceChange.Clears(open.Clear);

    public static bool IsOpenWith(BaseUnit unit) => Instance.open.GetValueOrDefault(unit.Pid) is { IsLetGo: false };

    /// <summary>Whether that person has struck the hero, too, and not only been struck.</summary>
    internal static bool IsFoughtBy(BaseUnit other) => Instance.open.GetValueOrDefault(other.Pid) is { Taken: > 0 };

    /// <summary>Whether somebody who is there has struck the hero in a quarrel that isn't over.</summary>
    internal static bool HasRival => Data.playerUnits.GetUnits().Exists(static unit => unit is BaseUnit { IsDead: false } other && IsFoughtBy(other));

    /// <summary>Whether the hero has yet to return a blow. On "Auto" he returns no more than he got, or two heroes on "Auto" would fight until one is dead.</summary>
    internal static bool IsOwed(BaseUnit other) => Instance.open.GetValueOrDefault(other.Pid) is { } quarrel && quarrel.Taken > quarrel.Given;

    /// <summary>To be called for each blow that has hit somebody.</summary>
    internal static void Count(ulong attacker, ulong target)
    {
        var isMine = attacker == Data.myId;
        if (isMine == (target == Data.myId) || Data.GetPlayerUnit(isMine ? target : attacker) is not { } other || !Foes.IsPerson(other)) return;
        var quarrel = Open(other.Pid, Clock.Time + FightRule.Quarrel);
        if (isMine) quarrel.Given++;
        else quarrel.Taken++;
    }

    /// <summary>To be called when the player no longer means that person. Their quarrel goes on if the person has struck back.</summary>
    internal static void LetGo(BaseUnit other)
    {
        if (Instance.open.GetValueOrDefault(other.Pid) is not { Taken: 0 } quarrel) return;
        quarrel.IsLetGo = true;
        ShowSide(other.Pid);
    }

    /// <summary>To be called when the server says that a quarrel has begun, or is over.</summary>
    internal static void Set(ulong pid, bool isOpen)
    {
        if (isOpen) Open(pid, double.PositiveInfinity);
        else if (Instance.open.TryGetValue(pid, out var quarrel)) quarrel.End = Clock.Time;
    }

    static Quarrel Open(ulong pid, double end)
    {
        var isNew = Instance.open.TryAdd(pid, new());
        var quarrel = Instance.open[pid];
        isNew |= quarrel.IsLetGo;
        (quarrel.End, quarrel.IsLetGo) = (Math.Max(quarrel.End, end), false);
        if (isNew) ShowSide(pid);
        return quarrel;
    }

    /// <summary>Colours his ring and the bars with his health anew: peace and quarrel differ at a glance.</summary>
    static void ShowSide(ulong pid)
    {
        Data.GetPlayerUnit(pid)?.TellHud("ShowSide");
        if (CurrentTarget.Ring == pid) Data.ShowRing(pid, pid);
    }

    internal static void Step()
    {
        foreach (var (pid, quarrel) in Instance.open)
        {
            if (Data.GetPlayerUnit(pid) is { IsDead: false } other && (Clock.Time < quarrel.End || CurrentTarget.IsAttacked(other) || other is RobotUnit { ChasesHero: true })) continue;
            Instance.open.Remove(pid);
            if (CurrentTarget.Person?.Pid == pid) CurrentTarget.LetGo();
            ShowSide(pid);
        }
    }
}
