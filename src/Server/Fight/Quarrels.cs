namespace Nerrin.Server;

/// <summary>
/// Who has a quarrel with whom, where players meet. One opens when a blow that was meant lands, and closes a while after the last blow, or when one of
/// the two dies or leaves. Both players are told. <see cref="BlowRule"/> says whom their blows hurt meanwhile.
/// </summary>
sealed class Quarrels : Feature
{
    /// <summary>When each open quarrel of a place closes, by the two heroes' numbers.</summary>
    sealed class Ends : Dictionary<(long, long), DateTimeOffset>;

    /// <summary>Until when the two remember a quarrel that one of them has left.</summary>
    sealed class Grudges : Dictionary<(long, long), DateTimeOffset>;

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(2);

    public override void Start() => Listen<HeroDied>(death => Close(death.Player.Place, quarrel => IsOf(death.Player, quarrel.Key)));

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.Shared).ToArray()) Close(place, quarrel => quarrel.Value <= Now);
    }

    public override void Leave(Player player)
    {
        foreach (var (pair, _) in player.Place.Note<Ends>())
            if (IsOf(player, pair)) player.Place.Note<Grudges>()[pair] = Now + Memory;
        Close(player.Place, quarrel => IsOf(player, quarrel.Key));
    }

    static bool IsOf(Player player, (long One, long Other) pair) => pair.One == player.Uid || pair.Other == player.Uid;

    public bool IsBetween(Fighter one, Fighter other) => one.Place.Note<Ends>().ContainsKey(Pair(one, other));

    /// <summary>Whether one of the two has lately left in the middle of their quarrel. Nobody is to escape a duel by cutting his line.</summary>
    public bool WasLeft(Fighter one, Fighter other) => one.Place.Note<Grudges>().TryGetValue(Pair(one, other), out var end) && Now < end;

    /// <summary>To be called when a hero's blow has hit another hero. It can only do that if it was meant, or if the quarrel is open already.</summary>
    public void Renew(HeroFighter attacker, HeroFighter target)
    {
        var (quarrels, pair) = (attacker.Place.Note<Ends>(), Pair(attacker, target));
        if (!quarrels.ContainsKey(pair)) Tell(pair, isOpen: true);
        quarrels[pair] = Now.AddSeconds(FightRule.Quiet);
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

    static (long, long) Pair(Fighter one, Fighter other) => (Math.Min(one.Id, other.Id), Math.Max(one.Id, other.Id));
}
