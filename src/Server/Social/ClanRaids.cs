using System.Linq;
using System.Numerics;
using Jq.ConfigGen;

namespace Nerrin.Server;

/// <summary>The clan of whose hoard he has had his share, so that another clan brings him no second one in a day.</summary>
sealed class HoardShare
{
    public int Clan { get; set; }
    public int Until { get; set; }
}

/// <summary>
/// The place where only a clan goes. Its beast can be slain once in the clan's day; any member may search the carcass,
/// which lies there until the next reward is due.
/// </summary>
sealed class ClanRaids : Feature
{
    /// <summary>Its row in the enemy table.</summary>
    const int Beast = 10705301;

    static readonly Vector2 Lair = new(0, 4);

    public override void Start() => Listen<EnemyKilled>(kill =>
    {
        if (kill.Kind != Beast || ClanOf(kill.Killer.Place) is not { } clan) return;
        clan.Quarry = new Corpse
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

    public override void Tick()
    {
        foreach (var place in World.Places.Where(place => place.Raid.IsForClans).ToArray())
        {
            var clan = ClanOf(place);
            if (clan?.Quarry?.End <= Seconds) Raise(place, clan);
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

    void Raise(Place place, Clan clan)
    {
        clan.Quarry = null;
        Get<Creatures>().Add(place, EnemyConfig.GetConfig(Beast)!, Lair, angle: 180);
    }

    Clan? ClanOf(Place place) => place.Raid.IsForClans ? Get<Clans>().Roll.Clans.Find(clan => clan.Id == -place.Owner) : null;
}
