using System.Collections.Generic;
using System.Linq;
using common;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

// What players build at home. Only the owner builds, and only while he is there.
partial class World
{
    const short Gone = 1001, NotPossible = 1004, NoPlace = 1005, NoMaterial = 1013;

    /// <summary>Placed things share a row of numbers with units; players and their pets are below.</summary>
    const long FirstPiece = 3_000_000_000, FirstFurniture = 3_500_000_000;

    void AddBuildingCommands()
    {
        On<PlaceBuildingReq>(ClientRequestId.BUILDING_PLACE, PlaceBuilding);
        On<IntInfo>(ClientRequestId.BUILDING_RETRIEVE, (player, id) => TakeBuilding(player, id.value));
        On<IntInfo>(ClientRequestId.BUILDING_UPGRADE, (player, id) => UpgradeBuilding(player, id.value));
    }

    void PlaceBuilding(Player player, PlaceBuildingReq request)
    {
        var account = player.Account;
        var piece = account.Buildings.Find(b => b.buildingId == request.buildingId);
        var item = piece?.itemId ?? request.itemId;
        if (!IsAtHome(player) || piece == null && request.buildingId != 0) Refuse(Gone);
        else if (!rules.Placeables.TryGetValue(item, out var kind) || kind.Kind == PlaceableKind.Furniture) Refuse(NotPossible);
        else if (!new HomePlan(rules, account).Fits(kind, request.buildingId, request.x, request.z, request.side)) Refuse(NoPlace);
        else if (piece == null && !Pay(player, kind)) Refuse(NoMaterial);
        else
        {
            if (piece == null) account.Buildings.Add(piece = Number(new PlayerBuilding { buildingId = NextId(account), itemId = item, level = 1, hp = -1 }));
            (piece.x, piece.z, piece.side) = (request.x, request.z, request.side);
            player.Session.Send(ClientRequestId.BUILDING_PLACE, piece);
        }

        void Refuse(short why) => player.Session.SendEmpty(ClientRequestId.BUILDING_PLACE, why);
    }

    void TakeBuilding(Player player, int id)
    {
        var account = player.Account;
        var piece = account.Buildings.Find(b => b.buildingId == id);
        if (piece == null || !IsAtHome(player)) Refuse(Gone);
        else if (!rules.Placeables[piece.itemId].CanBeTaken || !new HomePlan(rules, account).CanLeave(piece)) Refuse(NotPossible);
        else
        {
            account.Buildings.Remove(piece);
            player.Session.Send(ClientRequestId.BUILDING_RETRIEVE, new IntInfo { value = id });
            ChangeBag(player, Bag.Change(account.Bag, piece.itemId, 1));
        }

        void Refuse(short why) => player.Session.SendEmpty(ClientRequestId.BUILDING_RETRIEVE, why);
    }

    void UpgradeBuilding(Player player, int id)
    {
        var piece = player.Account.Buildings.Find(b => b.buildingId == id);
        if (piece == null || !IsAtHome(player)) Refuse(Gone);
        else if (rules.Placeables[piece.itemId] is not { Next: > 0 } kind) Refuse(NotPossible);
        else if (!Bag.Holds(player.Account.Bag, kind.Upgrade)) Refuse(NoMaterial);
        else
        {
            (piece.itemId, piece.level, piece.hp) = (kind.Next, piece.level + 1, -1);
            player.Session.Send(ClientRequestId.BUILDING_UPGRADE, piece);
            ChangeBag(player, Bag.Take(player.Account.Bag, kind.Upgrade));
        }

        void Refuse(short why) => player.Session.SendEmpty(ClientRequestId.BUILDING_UPGRADE, why);
    }

    bool IsAtHome(Player player) => player.Place?.Raid == rules.Home;

    static int NextId(Account account) => account.Buildings.Count == 0 ? 1 : account.Buildings.Max(b => b.buildingId) + 1;

    static PlayerBuilding Number(PlayerBuilding piece)
    {
        piece.unitId = FirstPiece + piece.buildingId;
        return piece;
    }

    /// <summary>One from the bag, or else what it is made of.</summary>
    bool Pay(Player player, Placeable kind)
    {
        var bag = player.Account.Bag;
        if (Bag.Count(bag, kind.Item) > 0) ChangeBag(player, Bag.Change(bag, kind.Item, -1));
        else if (kind.Recipe.Count > 0 && Bag.Holds(bag, kind.Recipe)) ChangeBag(player, Bag.Take(bag, kind.Recipe));
        else return false;
        return true;
    }

    static void ChangeBag(Player player, string items)
    {
        player.Account.Bag = items;
        player.Session.Send(ServerPushId.USER_BAG_INFO, new UserItemsResp { items = items });
    }

    /// <summary>The house a new player begins with.</summary>
    IEnumerable<PlayerBuilding> FirstHouse() => rules.Placeables.Values
        .SelectMany(kind => kind.Born.Select(at => (kind.Item, at.X, at.Z, at.Side)))
        .Select((p, i) => Number(new PlayerBuilding { buildingId = i + 1, itemId = p.Item, x = p.X, z = p.Z, side = p.Side, level = 1, hp = -1 }));

    static FurnitureAndBuildingList DescribeHome(Account owner)
    {
        var placed = new FurnitureAndBuildingList();
        placed.buildingList.AddRange(owner.Buildings);
        placed.furnitureList.AddRange(owner.Furniture);
        return placed;
    }
}
