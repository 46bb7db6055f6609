using System.Linq;
using System.Numerics;
using Jq.ConfigGen;

namespace Nerrin.Server;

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

    void Raise(Place place, Clan clan)
    {
        clan.Quarry = null;
        Get<Creatures>().Add(place, EnemyConfig.GetConfig(Beast)!, Lair, angle: 180);
    }

    Clan? ClanOf(Place place) => place.Raid.IsForClans ? Get<Clans>().Roll.Clans.Find(clan => clan.Id == -place.Owner) : null;
}
