namespace Mox.Engine;

/// <summary>
/// The people with whom the player's hero has a quarrel; see <see cref="BlowRule"/>. Each hit between them opens the quarrel for a while; where
/// players meet, the server says when it is over. It also stays open while the hero is attacking his opponent, or while a stranger controlled by the
/// game is chasing the hero.
/// </summary>
sealed class Quarrels : Singleton<Quarrels>
{
    sealed class Quarrel
    {
        public double End;
        /// <summary>How many hits the hero has taken from the other person, and dealt to him.</summary>
        public int Taken, Given;
        /// <summary>Whether the player has given up this opponent, so that the two are at peace until the next hit.</summary>
        public bool IsLetGo;
    }

    readonly Dictionary<ulong, Quarrel> open = [];

    public Quarrels() => PlaceChange.Clears(open.Clear);

    public static bool IsOpenWith(BaseUnit unit) => Instance.open.GetValueOrDefault(unit.Pid) is { IsLetGo: false };

    /// <summary>Whether that person has hit the hero, rather than only being hit by him.</summary>
    internal static bool IsFoughtBy(BaseUnit other) => Instance.open.GetValueOrDefault(other.Pid) is { Taken: > 0 };

    /// <summary>Whether anyone in this place has hit the hero in a quarrel that isn't over yet.</summary>
    internal static bool HasRival => Data.playerUnits.GetUnits().Exists(static unit => unit is BaseUnit { IsDead: false } other && IsFoughtBy(other));

    /// <summary>
    /// Whether the hero has taken more hits than he has returned. "Auto" only evens the score; otherwise two heroes on "Auto" would fight until one
    /// is dead.
    /// </summary>
    internal static bool IsOwed(BaseUnit other) => Instance.open.GetValueOrDefault(other.Pid) is { } quarrel && quarrel.Taken > quarrel.Given;

    /// <summary>Call this for every attack that has hit a unit.</summary>
    internal static void Count(ulong attacker, ulong target)
    {
        var isMine = attacker == Data.myId;
        if (isMine == (target == Data.myId) || Data.GetPlayerUnit(isMine ? target : attacker) is not { } other || !Foes.IsPerson(other)) return;
        var quarrel = Open(other.Pid, Clock.Time + FightRule.Quarrel);
        if (isMine) quarrel.Given++;
        else quarrel.Taken++;
    }

    /// <summary>Call this when the player no longer targets that person. If the person has hit back, their quarrel continues.</summary>
    internal static void LetGo(BaseUnit other)
    {
        if (Instance.open.GetValueOrDefault(other.Pid) is not { Taken: 0 } quarrel) return;
        quarrel.IsLetGo = true;
        ShowSide(other.Pid);
    }

    /// <summary>Call this when the server says that a quarrel has begun or ended.</summary>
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

    /// <summary>Updates the colours of the person's ring and health bar, so that the player can tell peace from a quarrel at a glance.</summary>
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
