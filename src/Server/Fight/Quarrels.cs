namespace Nerrin.Server;

/// <summary>
/// Who has a quarrel with whom, where players meet. One opens when a blow that was meant lands, and closes a while after the last blow, but not as long as
/// one of the two has chosen the other; or when one dies or leaves. Both players are told. <see cref="BlowRule"/> says whom their blows hurt meanwhile.
/// </summary>
sealed class Quarrels : Feature
{
    /// <summary>When each open quarrel of a place closes, by the two heroes' numbers.</summary>
    sealed class Ends : Dictionary<(long One, long Other), DateTimeOffset>;

    /// <summary>Until when a player who has cut his line in the middle of a quarrel finds no shelter from his rival.</summary>
    sealed class Deserters : Dictionary<(long Who, long Rival), DateTimeOffset>;

    /// <summary>The person whom a player has chosen by a click, as his client has reported; 0 for none.</summary>
    sealed class Choice
    {
        public long Of;
    }

    static readonly TimeSpan Memory = TimeSpan.FromMinutes(2);

    /// <summary>By so many metres a chosen person may be farther away than a click reaches: his own client lets him go a little later.</summary>
    const float Slack = 3;

    public override void Start()
    {
        On<LongInfo>(ClientRequestId.LOCAL_CHOICE, (player, choice) => player.Note<Choice>().Of = choice.value);
        Listen<Leaving>(parting => Desert(parting.Player));
        Listen<HeroDied>(death =>
        {
            var (place, who) = (death.Player.Place, death.Player.Uid);
            Close(place, quarrel => IsOf(death.Player, quarrel.Key));
            foreach (var pair in place.Note<Deserters>().Keys.Where(pair => pair.Who == who).ToArray()) place.Note<Deserters>().Remove(pair);
        });
    }

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.Shared).ToArray()) Close(place, quarrel => quarrel.Value <= Now && !IsChosen(quarrel.Key));
    }

    /// <summary>Whether one of the two has chosen the other. From too far away for a click that doesn't count, whatever a client reports.</summary>
    bool IsChosen((long One, long Other) pair) => World.Find(pair.One) is { } one && World.Find(pair.Other) is { } other
        && Vector2.Distance(one.Position, other.Position) < GameConfig.ClickCastRange + Slack && (one.Note<Choice>().Of == other.Uid || other.Note<Choice>().Of == one.Uid);

    /// <summary>With the old scene the client has forgotten them.</summary>
    public override void AfterReady(Player player)
    {
        foreach (var pair in player.Place.Note<Ends>().Keys.Where(pair => IsOf(player, pair)))
            player.Send(ServerPushId.SYNC_QUARREL, new UnitQuarrel { actorId = pair.One == player.Uid ? pair.Other : pair.One, isOpen = true });
    }

    public override void Leave(Player player) => Close(player.Place, quarrel => IsOf(player, quarrel.Key));

    void Desert(Player player)
    {
        if (player.Place is not { } place) return;
        foreach (var pair in place.Note<Ends>().Keys.Where(pair => IsOf(player, pair)))
            place.Note<Deserters>()[(player.Uid, pair.One == player.Uid ? pair.Other : pair.One)] = Now + Memory;
    }

    static bool IsOf(Player player, (long One, long Other) pair) => pair.One == player.Uid || pair.Other == player.Uid;

    public bool IsBetween(Fighter one, Fighter other) => one.Place.Note<Ends>().ContainsKey(Pair(one, other));

    /// <summary>Whether the player has lately cut his line in the middle of his quarrel with that rival. Nobody is to escape a duel like that.</summary>
    public bool HasDeserted(Player player, Fighter rival) => player.Place.Note<Deserters>().TryGetValue((player.Uid, rival.Id), out var end) && Now < end;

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
