namespace Nerrin.Server;

/// <summary>
/// Keeps track of which heroes have a quarrel with each other, where players meet. A quarrel opens when a deliberate blow lands. It closes a while
/// after the last blow, or when either hero dies or leaves for good; one who comes back before that has no shelter from his rival. Both players are
/// told. <see cref="BlowRule"/> says whom their blows hurt in the meantime.
/// </summary>
sealed class Quarrels : Feature
{
    /// <summary>When each open quarrel in a place closes, by the numbers of the two heroes. A quarrel in which both have struck is listed twice.</summary>
    sealed class Ends : Dictionary<(long Striker, long Struck), DateTimeOffset>;

    /// <summary>How long a quarrel stays open while one of the two heroes is away.</summary>
    static readonly TimeSpan Memory = TimeSpan.FromMinutes(2);

    public override void Start()
    {
        Listen<HeroDied>(death => Close(death.Player.Place, quarrel => IsOf(death.Player.Uid, quarrel.Key)));
        Listen<HeroLeft>(news => Close(news.Place, quarrel => IsOf(news.Uid, quarrel.Key)));
    }

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.IsPublic).ToArray()) Close(place, quarrel => quarrel.Value <= Now);
    }

    /// <summary>
    /// Tells both players of the hero's open quarrels again, since their clients forgot them when he left. Unless there is a new blow, those quarrels
    /// now close when his shelter ends.
    /// </summary>
    public override void AfterReady(Player player)
    {
        foreach (var (pair, end) in Of(player))
        {
            if (end > Now + Shelter.Arrival) player.Place.Note<Ends>()[pair] = Now + Shelter.Arrival;
            Tell(pair, isOpen: true);
        }
    }

    public override void Leave(Player player)
    {
        foreach (var (pair, _) in Of(player)) player.Place.Note<Ends>()[pair] = Now + Memory;
    }

    static KeyValuePair<(long, long), DateTimeOffset>[] Of(Player player) => [.. player.Place.Note<Ends>().Where(quarrel => IsOf(player.Uid, quarrel.Key))];

    static bool IsOf(long uid, (long Striker, long Struck) pair) => pair.Striker == uid || pair.Struck == uid;

    public bool IsBetween(Fighter one, Fighter other) => HasStruck(one, other) || HasStruck(other, one);

    /// <summary>Whether the first has struck the second in a quarrel that is still open.</summary>
    public bool HasStruck(Fighter one, Fighter other) => one.Place.Note<Ends>().ContainsKey((one.Id, other.Id));

    /// <summary>Call this when a hero's blow has hit another hero. That happens only if the blow was deliberate, or if their quarrel was already open.</summary>
    public void Renew(HeroFighter attacker, HeroFighter target)
    {
        var (quarrels, end) = (attacker.Place.Note<Ends>(), Now.AddSeconds(FightRule.Quarrel));
        if (!IsBetween(attacker, target)) Tell((attacker.Id, target.Id), isOpen: true);
        quarrels[(attacker.Id, target.Id)] = end;
        if (HasStruck(target, attacker)) quarrels[(target.Id, attacker.Id)] = end;
    }

    void Close(Place place, Func<KeyValuePair<(long, long), DateTimeOffset>, bool> isOver)
    {
        var quarrels = place.Note<Ends>();
        foreach (var (pair, _) in quarrels.Where(isOver).ToArray())
        {
            quarrels.Remove(pair);
            Tell(pair, isOpen: false);
        }
    }

    void Tell((long One, long Other) pair, bool isOpen)
    {
        World.Find(pair.One)?.Send(ServerPushId.SYNC_QUARREL, new UnitQuarrel { actorId = pair.Other, isOpen = isOpen });
        World.Find(pair.Other)?.Send(ServerPushId.SYNC_QUARREL, new UnitQuarrel { actorId = pair.One, isOpen = isOpen });
    }
}
