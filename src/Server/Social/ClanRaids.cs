namespace Nerrin.Server;

/// <summary>The clan of whose hoard he has had his share, so that another clan brings him no second one in a day.</summary>
sealed class HoardShare
{
    public int Clan { get; set; }
    public int Until { get; set; }
}

/// <summary>
/// The place where only a clan goes. Its beast can be slain once in the clan's day; each member may empty the carcass once,
/// which lies there until the next reward is due.
/// </summary>
sealed class ClanRaids : Feature
{
    /// <summary>Its row in the enemy table.</summary>
    const int Beast = 10705301;

    static readonly TimeSpan WayBack = TimeSpan.FromMinutes(10);
    static readonly Vector2 Lair = new(0, 4);

    /// <summary>Who rises at his call, where, and at which shares of his health. With each he knows a worse blow, and from the last on he is faster.</summary>
    const int Dead = 10705302;
    static readonly uint[] Shouts = [51945311, 51945312];
    static readonly Vector2[] Graves = [new(-5, 5), new(5, 5)];
    static readonly float[] Calls = [0.67f, 0.33f];
    const float Fury = 0.6f;

    /// <summary>Those whom the beast has called so far.</summary>
    sealed class Risen : List<Creature>;

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        if (kill.Kind != Beast || ClanOf(kill.Killer.Place) is not { Quarry: null } clan) return;
        foreach (var dead in kill.Killer.Place.Note<Risen>()) Get<Fights>().Wound(dead, dead, dead.Hp);
        clan.Quarry = new Hoard
        {
            X = kill.Position.X, Z = kill.Position.Y, Start = Seconds, End = Get<ClanRewards>().Next,
            Items = [.. ItemCount.Parse(GatherConfig.GetConfig(GatherConfig.MonsterCorpse)!.GatherDrop)],
        };
        Get<Resources>().Lay(kill.Killer.Place, GatherConfig.MonsterCorpse, clan.Quarry);
    });

    public override void Open(Place place)
    {
        if (ClanOf(place) is not { } clan) return;
        if (clan.Quarry?.End > Seconds) Get<Resources>().Lay(place, GatherConfig.MonsterCorpse, clan.Quarry);
        else Raise(place, clan);
    }

    /// <summary>The beast keeps its wounds until the fallen can be back.</summary>
    public override void Leave(Player player)
    {
        if (player.Place.Raid.IsForClans) player.Place.Awaited[player.Place.Owner] = Now + WayBack;
    }

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.IsForClans).ToArray())
        {
            var clan = ClanOf(place);
            if (clan?.Quarry?.End <= Seconds) Raise(place, clan);
            if (Creatures.In(place).OfType<Creature>().FirstOrDefault(creature => creature is { Row.Id: Beast, IsAlive: true }) is { Foe: { } foe } beast) Call(beast, foe);
            // Who is no member any more has to go; the dead wake at home anyway.
            foreach (var stranger in place.Players.FindAll(player => clan?.Has(player.Uid) != true && player.Hero.hp > 0)) Get<Places>().TurnOut(stranger);
        }
    }

    /// <summary>Before he takes something out of a box: of the hoards, he may have that of one clan in a day.</summary>
    public void Share(Player player, Corpse? box)
    {
        if (box == null || ClanOf(player.Place) is not { } clan || clan.Quarry != box) return;
        var share = player.Account.Saved<HoardShare>();
        Require(share.Clan == clan.Id || Seconds >= share.Until, Refusals.RewardIsTaken);
        (share.Clan, share.Until) = (clan.Id, clan.Quarry.End);
    }

    void Call(Creature beast, Fighter foe)
    {
        var risen = beast.Place.Note<Risen>();
        var calls = risen.Count / Graves.Length;
        if (calls == Calls.Length || beast.Hp > Calls[calls] * beast.Row.Hp) return;
        foreach (var grave in Graves)
        {
            var dead = Get<Creatures>().Add(beast.Place, EnemyConfig.GetConfig(Dead)!, grave, angle: 180);
            risen.Add(dead);
            Casts.Rouse(dead, foe);
        }
        beast.Wrath++;
        if (calls + 1 == Calls.Length) beast.Pause = Fury;
        if (SkillConfig.GetConfig(Shouts[calls]) is not { } shout) return;
        Casts.BreakOff(beast);
        beast.ReadyAt = Now;
        beast.Spend(shout, Now, share: 1);
        Get<Casts>().Begin(beast, shout, null);
    }

    void Raise(Place place, Clan clan)
    {
        clan.Quarry = null;
        place.Note<Risen>().Clear();
        Get<Creatures>().Add(place, EnemyConfig.GetConfig(Beast)!, Lair, angle: 180);
    }

    Clan? ClanOf(Place place) => place.Raid.IsForClans ? Get<Clans>().Roll.Clans.Find(clan => clan.Id == -place.Owner) : null;
}
