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
    const short Fine = 0, Gone = 1001, NotPossible = 1004, NoPlace = 1005, NoMaterial = 1013;

    /// <summary>Placed things share a row of numbers with units; players and their pets are below.</summary>
    const long FirstPiece = 3_000_000_000;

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
        var kind = Kind(piece?.itemId ?? request.itemId);
        var price = piece != null ? [] : Price(account, kind);
        if (Refuses(player, ClientRequestId.BUILDING_PLACE,
            !IsAtHome(player) || piece == null && request.buildingId != 0 ? Gone
            : kind is null or { Kind: PlaceableKind.Furniture } ? NotPossible
            : !new HomePlan(rules, account).Fits(kind, request.buildingId, request.x, request.z, request.side) ? NoPlace
            : price == null ? NoMaterial : Fine)) return;
        if (piece == null)
        {
            var id = account.Buildings.Select(b => b.buildingId).DefaultIfEmpty().Max() + 1;
            account.Buildings.Add(piece = new PlayerBuilding { buildingId = id, unitId = FirstPiece + id, itemId = request.itemId, level = 1, hp = -1 });
        }
        (piece.x, piece.z, piece.side) = (request.x, request.z, request.side);
        player.Session.Send(ClientRequestId.BUILDING_PLACE, piece);
        Pay(player, price!);
    }

    void TakeBuilding(Player player, int id)
    {
        var account = player.Account;
        var piece = account.Buildings.Find(b => b.buildingId == id);
        if (Refuses(player, ClientRequestId.BUILDING_RETRIEVE,
            piece == null || !IsAtHome(player) ? Gone
            : Kind(piece.itemId) is not { CanBeTaken: true } || !new HomePlan(rules, account).CanLeave(piece) ? NotPossible : Fine)) return;
        account.Buildings.Remove(piece!);
        player.Session.Send(ClientRequestId.BUILDING_RETRIEVE, new IntInfo { value = id });
        Pay(player, [new ItemCount(piece!.itemId, -1)]);
    }

    void UpgradeBuilding(Player player, int id)
    {
        var piece = player.Account.Buildings.Find(b => b.buildingId == id);
        if (Upgradable(player, ClientRequestId.BUILDING_UPGRADE, piece?.itemId) is not { } kind) return;
        (piece!.itemId, piece.level, piece.hp) = (kind.Next, piece.level + 1, -1);
        player.Session.Send(ClientRequestId.BUILDING_UPGRADE, piece);
        Pay(player, kind.Upgrade);
    }

    /// <summary>The kind that can be upgraded and paid for; null when the player was told why not.</summary>
    Placeable? Upgradable(Player player, ClientRequestId command, int? item)
    {
        var kind = Kind(item ?? 0);
        return Refuses(player, command, item == null || !IsAtHome(player) ? Gone
            : kind is not { Next: > 0 } ? NotPossible
            : !Bag.Holds(player.Account.Bag, kind.Upgrade) ? NoMaterial : Fine) ? null : kind;
    }

    static bool Refuses(Player player, ClientRequestId command, short why)
    {
        if (why == Fine) return false;
        player.Session.SendEmpty(command, why);
        return true;
    }

    /// <summary>Whose home a raid is to a player: everybody else is his neighbour, the earliest first.</summary>
    Account? Neighbor(Account account, Raid raid) =>
        raid.Neighbor == 0 ? null : store.Accounts.Where(other => other != account).ElementAtOrDefault(raid.Neighbor - 1);

    IEnumerable<SharedUserInfo> Neighbors(Account account) =>
        from raid in rules.Raids
        let owner = Neighbor(account, raid)
        where owner != null
        select new SharedUserInfo { uid = owner.Uid, name = owner.Name, bindRaidId = raid.Id };

    bool IsAtHome(Player player) => player.Place?.Raid == rules.Home;

    Placeable? Kind(int item) => rules.Placeables.GetValueOrDefault(item);

    /// <summary>One from the bag, or else what it is made of; null when the bag holds neither.</summary>
    static IReadOnlyList<ItemCount>? Price(Account account, Placeable? kind) =>
        kind == null ? null
        : Bag.Holds(account.Bag, [new ItemCount(kind.Item, 1)]) ? [new ItemCount(kind.Item, 1)]
        : kind.Recipe.Count > 0 && Bag.Holds(account.Bag, kind.Recipe) ? kind.Recipe : null;

    /// <summary>Takes items out of the bag; a count below 0 puts them in.</summary>
    static void Pay(Player player, IReadOnlyList<ItemCount> price)
    {
        if (price.Count == 0) return;
        foreach (var (item, count) in price) player.Account.Bag = Bag.Change(player.Account.Bag, item, -count);
        player.Session.Send(ServerPushId.USER_BAG_INFO, new UserItemsResp { items = player.Account.Bag });
    }

    /// <summary>The house a new player begins with.</summary>
    IEnumerable<PlayerBuilding> FirstHouse() => rules.Placeables.Values
        .SelectMany(kind => kind.Born.Select(at => (kind.Item, at.X, at.Z, at.Side)))
        .Select((p, i) => new PlayerBuilding
        {
            buildingId = i + 1, unitId = FirstPiece + i + 1, itemId = p.Item, x = p.X, z = p.Z, side = p.Side, level = 1, hp = -1,
        });

    /// <summary>Visitors see what the owner has built.</summary>
    FurnitureAndBuildingList DescribePlaced(Place place)
    {
        var placed = new FurnitureAndBuildingList();
        if (place.Raid != rules.Home && place.Raid.Neighbor == 0 || store.Find(place.Owner) is not { } owner) return placed;
        placed.buildingList.AddRange(owner.Buildings);
        placed.furnitureList.AddRange(owner.Furniture);
        return placed;
    }
}
