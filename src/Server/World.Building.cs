/*
 * Lets a player at home place, move, take back and upgrade the pieces of his building, and gives
 * an account its first house. Each request runs the same way: find the piece and its kind, let a
 * local Check choose the error code, then change the account, send the answer and settle the items
 * through Pay. A refusal returns without undoing anything, so changes must stay behind the Check.
 */
using System.Collections.Generic;
using System.Linq;
using common;
using Mox.Constants;
using Mox.Network;
using request;
using response;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

// What players build at home. Only the owner builds, and only while he is there.
partial class World
{
    /// <summary>The hit points of a piece that nothing has harmed.</summary>
    const int Unharmed = -1;

    void AddBuildingCommands()
    {
        On<PlaceBuildingReq>(ClientRequestId.BUILDING_PLACE, PlaceOrMovePiece);
        On<IntInfo>(ClientRequestId.BUILDING_RETRIEVE, TakePiece);
        On<IntInfo>(ClientRequestId.BUILDING_UPGRADE, UpgradePiece);
    }

    /// <summary>Building 0 is a new piece, which has to be paid for.</summary>
    void PlaceOrMovePiece(Player player, PlaceBuildingReq request)
    {
        var account = player.Account;
        var isNew = request.buildingId == 0;
        var piece = OwnPiece(player, request.buildingId);
        var kind = Kind(piece?.itemId ?? request.itemId);
        // A move costs nothing. For a new piece, null means an unknown kind or a bag that can't
        // pay; Check tells them apart by testing the kind first.
        var price = isNew ? kind?.PriceFor(account.Bag) : [];
        if (player.IsRefused(ClientRequestId.BUILDING_PLACE, Check())) return;
        piece ??= AddPiece(account, request.itemId);
        piece.x = request.x;
        piece.z = request.z;
        piece.side = request.side;
        player.Send(ClientRequestId.BUILDING_PLACE, piece);
        Pay(player, price!);

        ServerErrorCode Check()
        {
            // While the player is away OwnPiece finds nothing, so a move is refused here and a new
            // piece by the test for being at home.
            if (!isNew && piece == null) return FURNITURE_NOT_EXIST;
            if (kind == null || !IsAtHome(player)) return ACTION_ERROR;
            if (!new HomePlan(rules, account).Fits(kind, piece, request.x, request.z, request.side)) return FURNITURE_CANNOT_PLACE;
            return price == null ? ITEM_NOT_ENOUGH : OK;
        }
    }

    void TakePiece(Player player, IntInfo id)
    {
        var piece = OwnPiece(player, id.value);
        if (player.IsRefused(ClientRequestId.BUILDING_RETRIEVE, Check())) return;
        player.Account.Buildings.Remove(piece!);
        player.Send(ClientRequestId.BUILDING_RETRIEVE, id);
        // The item returned is the one the piece is now, so an upgraded piece comes back as its
        // upgraded item.
        Pay(player, [new ItemCount(piece!.itemId, -1)]);

        ServerErrorCode Check()
        {
            if (piece == null) return FURNITURE_NOT_EXIST;
            return Kind(piece.itemId) is { CanBeTaken: true } && new HomePlan(rules, player.Account).CanLeave(piece) ? OK : ACTION_ERROR;
        }
    }

    void UpgradePiece(Player player, IntInfo id)
    {
        var piece = OwnPiece(player, id.value);
        var kind = Kind(piece?.itemId ?? 0);
        if (player.IsRefused(ClientRequestId.BUILDING_UPGRADE, Check())) return;
        piece!.itemId = kind!.Next;
        piece.level++;
        piece.hp = Unharmed;
        player.Send(ClientRequestId.BUILDING_UPGRADE, piece);
        // The kind was looked up before itemId changed, so this is the price of the step just
        // made, not of the following one.
        Pay(player, kind.Upgrade);

        ServerErrorCode Check()
        {
            if (piece == null) return FURNITURE_NOT_EXIST;
            if (kind is not { Next: > 0 }) return ACTION_ERROR;
            return Bag.Holds(player.Account.Bag, kind.Upgrade) ? OK : ITEM_NOT_ENOUGH;
        }
    }

    bool IsAtHome(Player player) => player.Place?.Raid == rules.Home;

    /// <summary>Null also while he is away.</summary>
    PlayerBuilding? OwnPiece(Player player, int id) =>
        IsAtHome(player) ? player.Account.Buildings.Find(piece => piece.buildingId == id) : null;

    Placeable? Kind(int item) => rules.Placeables.GetValueOrDefault(item);

    static PlayerBuilding AddPiece(Account account, int item)
    {
        // Without pieces this gives 0 + 1 = 1, and with ids 1 and 4 it gives 5. So 0 is never
        // handed out and can stand for a new piece in requests.
        var id = account.Buildings.Select(piece => piece.buildingId).DefaultIfEmpty().Max() + 1;
        var added = new PlayerBuilding { buildingId = id, unitId = UnitIds.OfPiece(id), itemId = item, level = 1, hp = Unharmed };
        account.Buildings.Add(added);
        return added;
    }

    /// <summary>Takes items out of the bag; a count below 0 puts them in.</summary>
    static void Pay(Player player, IReadOnlyList<ItemCount> price)
    {
        if (price.Count == 0) return;
        // Nothing here checks that the bag holds enough; callers must have made sure before.
        foreach (var (item, count) in price) player.Account.Bag = Bag.Change(player.Account.Bag, item, -count);
        player.Send(ServerPushId.USER_BAG_INFO, new UserItemsResp { items = player.Account.Bag });
    }

    /// <summary>The house a new player begins with.</summary>
    void BuildFirstHouse(Account account)
    {
        // Neither the plan nor the bag is consulted here, and a second call would add the same
        // pieces again under new ids.
        foreach (var kind in rules.Placeables.Values)
            foreach (var (x, z, side) in kind.Born)
            {
                var piece = AddPiece(account, kind.Item);
                piece.x = x;
                piece.z = z;
                piece.side = side;
            }
    }
}
