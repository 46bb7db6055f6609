namespace Nerrin.Server;

/// <summary>
/// The clan whose beast the player has taken loot from, and until when he can't take any from another clan's. So changing clans doesn't earn
/// a second share on the same day.
/// </summary>
sealed class HoardShare
{
    public int Clan { get; set; }
    public int Until { get; set; }
}

/// <summary>
/// The raid that each clan has for itself. Its beast can be killed once per clan day. Each member may take all of its loot once, and the loot stays
/// until the next day's reward is due.
/// </summary>
sealed class ClanRaids : Feature
{
    /// <summary>The beast's row in the enemy table.</summary>
    const int Beast = 10705301;

    /// <summary>How long the beast keeps its wounds after the last member has left.</summary>
    const int WayBack = 600;

    /// <summary>Where the beast stands when nobody is there.</summary>
    static readonly Vector2 Lair = new(0, 4);

    /// <summary>
    /// The dead that the beast calls for help, its shouts, and where the dead rise. It calls when its health falls to each of these shares. With each
    /// call it uses one more heavy blow, and after the last one it strikes faster.
    /// </summary>
    const int Dead = 10705302;
    static readonly uint[] Shouts = [51945311, 51945312];
    static readonly Vector2[] Graves = [new(-5, 5), new(5, 5)];
    static readonly float[] Calls = [0.67f, 0.33f];

    /// <summary>How much of its pauses between blows the beast still takes after its last call.</summary>
    const float Fury = 0.6f;

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        // A player who was disconnected may be told of yesterday's kill when the next beast is already there.
        if (kill.Kind != Beast || ClanOf(kill.Killer.Place) is not { Quarry: null } clan || LivingBeast(kill.Killer.Place) != null) return;
        foreach (var dead in Living(kill.Killer.Place, Dead).ToArray()) Get<Fights>().Wound(dead, dead, dead.Hp);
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
        else if (LivingBeast(place) == null) Raise(place, clan);
    }

    /// <summary>Keeps the place for a while after the last player has left, so that the beast still has its wounds when players who died return.</summary>
    public override void Leave(Player player)
    {
        if (player.Raid.IsForClans) player.Place.Awaited[player.Place.Owner] = Seconds + WayBack;
    }

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.IsForClans).ToArray())
        {
            var clan = ClanOf(place);
            if (clan?.Quarry?.End <= Seconds) Raise(place, clan);
            if (LivingBeast(place) is { Foe: { } foe } beast) Call(beast, foe);
            // A player who has left the clan has to leave its place. The dead stay, since they wake at home anyway.
            foreach (var stranger in place.Players.FindAll(player => clan?.Has(player.Uid) != true && player.Hero.hp > 0)) Get<Places>().SendToMap(stranger);
        }
    }

    static Creature? LivingBeast(Place place) => Living(place, Beast).FirstOrDefault();

    static IEnumerable<Creature> Living(Place place, int kind) =>
        Creatures.In(place).OfType<Creature>().Where(creature => creature.IsAlive && creature.Row.Id == kind);

    /// <summary>
    /// Call this before a player takes something out of a box. The beast's loot is for those who were members when it fell; otherwise each new member
    /// would add another share. A player may take loot from only one clan's beast a day.
    /// </summary>
    public void Share(Player player, Corpse? box)
    {
        if (box is not Hoard hoard) return;
        // A player who has just left his clan may still be in its place. If he was the last member, the clan is gone.
        if (ClanOf(player.Place) is not { } clan) throw new Refusal(Refusals.InNoClan);
        Require(clan.Members.Exists(member => member.Uid == player.Uid && member.Since <= hoard.Start), Refusals.JoinedTooLate);
        var share = player.Account.Saved<HoardShare>();
        Require(share.Clan == clan.Id || Seconds >= share.Until, Refusals.RewardIsTaken);
        (share.Clan, share.Until) = (clan.Id, hoard.End);
    }

    void Call(Creature beast, Fighter foe)
    {
        var calls = beast.HeavyBlows - 1;
        if (calls == Calls.Length || beast.Hp > Calls[calls] * beast.Row.Hp) return;
        foreach (var grave in Graves)
        {
            var dead = Get<Creatures>().Add(beast.Place, EnemyConfig.GetConfig(Dead)!, grave, angle: 180);
            Casts.Rouse(dead, foe);
        }
        beast.HeavyBlows++;
        if (calls + 1 == Calls.Length) beast.Pause = Fury;
        if (SkillConfig.GetConfig(Shouts[calls]) is not { } shout) return;
        Casts.BreakOff(beast);
        beast.ReadyAt = Now;
        beast.DelayNextBlow(shout, Now, share: 1);
        Get<Casts>().Begin(beast, shout, null);
    }

    void Raise(Place place, Clan clan)
    {
        clan.Quarry = null;
        Get<Creatures>().Add(place, EnemyConfig.GetConfig(Beast)!, Lair, angle: 180);
    }

    Clan? ClanOf(Place place) => place.Raid.IsForClans ? Get<Clans>().Roll.Clans.Find(clan => clan.Id == -place.Owner) : null;
}
