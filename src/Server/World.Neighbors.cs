using System.Collections.Generic;
using System.Linq;
using common;
using response;

namespace Nerrin.Server;

// Everybody else is a player's neighbour, the earliest first; the map has room for a few of their homes.
partial class World
{
    /// <summary>Whose home a raid is to a player; null for other raids, and where nobody lives yet.</summary>
    Account? Neighbor(Account account, Raid raid) =>
        raid.IsNeighborHome
            ? store.Accounts.Where(other => other != account).OrderBy(other => other.RegisteredAt).ElementAtOrDefault(raid.Neighbor - 1)
            : null;

    IEnumerable<SharedUserInfo> Neighbors(Account account) =>
        from raid in rules.Raids
        let owner = Neighbor(account, raid)
        where owner != null
        select new SharedUserInfo { uid = owner.Uid, name = owner.Name, bindRaidId = raid.Id };

    /// <summary>Before the map is built. Only the answer to a login names neighbours, so who has got new ones is sent it again.</summary>
    void IntroduceNewNeighbors(Player player)
    {
        if (!Neighbors(player.Account).Select(neighbor => neighbor.uid).SequenceEqual(player.KnownNeighbors)) SendAccount(player);
    }

    /// <summary>Null when there is no such raid for this player.</summary>
    Raid? FindRaid(Account account, int id) =>
        rules.FindRaid(id) is { } raid && (!raid.IsNeighborHome || Neighbor(account, raid) != null) ? raid : null;

    /// <summary>What the owner has built, for himself and for visitors; nothing in other places.</summary>
    FurnitureAndBuildingList DescribeHouse(Place place)
    {
        var house = new FurnitureAndBuildingList();
        var isHome = place.Raid == rules.Home || place.Raid.IsNeighborHome;
        if (isHome && store.Find(place.Owner) is { } owner) house.buildingList.AddRange(owner.Buildings);
        return house;
    }
}
