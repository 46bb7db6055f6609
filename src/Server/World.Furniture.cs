/*
 * Lets a player at home place, move and take back furniture and use a workbench, and handles
 * upgrades. The handlers find the piece by its id and stop if the request is refused; only then do
 * they change the account, send the piece or its id, and settle the items through Pay.
 */
using System;
using System.Linq;
using common;
using Mox.Network;
using request;
using response;

namespace Nerrin.Server;

partial class World
{
    /// <summary>The client gives number 1 to something of its own.</summary>
    const int FirstFurnitureId = 2;
    /// <summary>
    /// Added to the furniture's id to form its unit id: furniture 2 becomes unit 3500000002. That
    /// is too large for an int.
    /// </summary>
    const long FirstFurniture = 3_500_000_000;

    void AddFurnitureCommands()
    {
        On<PlaceFurnitureReq>(ClientRequestId.FURNITURE_PLACE, PlaceFurniture);
        On<IntInfo>(ClientRequestId.FURNITURE_RETRIEVE, (player, id) => TakeFurniture(player, id.value));
        On<IntInfo>(ClientRequestId.FURNITURE_UPGRADE, (player, id) => UpgradeFurniture(player, id.value));
        On<WorkbenchReq>(ClientRequestId.WORK_BENCH_ACT, UseWorkbench);
    }

    void PlaceFurniture(Player player, PlaceFurnitureReq request)
    {
        var account = player.Account;
        var piece = FindFurniture(account, request.furnitureId);
        var kind = Kind(piece?.itemId ?? request.itemId);
        var price = piece != null ? [] : Price(account, kind);
        // The first condition that holds decides the answer, so an unsuitable kind is reported
        // before a lack of room, and that before missing material. Id 0 asks for a new piece;
        // another id must match one he has.
        if (Refuses(player, ClientRequestId.FURNITURE_PLACE,
            !IsAtHome(player) || piece == null && request.furnitureId != 0 ? Gone
            : kind is not { Kind: PlaceableKind.Furniture } ? NotPossible
            : !new HomePlan(rules, account).FurnitureFits(kind, request.furnitureId, request.x, request.z, request.rotation) ? NoPlace
            : price == null ? NoMaterial : Fine)) return;
        if (piece == null)
        {
            // Without furniture this gives 1 + 1 = 2, the first id allowed; with ids 2 and 5 it
            // gives 6.
            var id = account.Furniture.Select(f => f.furnitureId).DefaultIfEmpty(FirstFurnitureId - 1).Max() + 1;
            account.Furniture.Add(piece = new UserFurniture { furnitureId = id, unitId = FirstFurniture + id, itemId = request.itemId, level = 1, hp = -1 });
        }
        (piece.x, piece.z, piece.rotation) = (request.x, request.z, request.rotation);
        player.Session.Send(ClientRequestId.FURNITURE_PLACE, piece);
        Pay(player, price!);
    }

    void TakeFurniture(Player player, int id)
    {
        var piece = FindFurniture(player.Account, id);
        if (Refuses(player, ClientRequestId.FURNITURE_RETRIEVE,
            piece == null || !IsAtHome(player) ? Gone : Kind(piece.itemId) is not { CanBeTaken: true } ? NotPossible : Fine)) return;
        player.Account.Furniture.Remove(piece!);
        player.Session.Send(ClientRequestId.FURNITURE_RETRIEVE, new IntInfo { value = id });
        // What lies in the workbench goes back too, or it would be lost with the piece. Counts are
        // negated because Pay subtracts: 3 inside become -3, which adds 3 to the bag.
        Pay(player, [new ItemCount(piece!.itemId, -1), .. new Workbench(piece).Contents.Select(item => item with { Count = -item.Count })]);
    }

    void UpgradeFurniture(Player player, int id)
    {
        var piece = FindFurniture(player.Account, id);
        // Using the piece afterwards relies on Upgradable giving null when there is no item id,
        // that is, when no piece was found.
        if (Upgradable(player, ClientRequestId.FURNITURE_UPGRADE, piece?.itemId) is not { } kind) return;
        (piece!.itemId, piece.level, piece.hp) = (kind.Next, piece.level + 1, -1);
        player.Session.Send(ClientRequestId.FURNITURE_UPGRADE, piece);
        Pay(player, kind.Upgrade);
    }

    void UseWorkbench(Player player, WorkbenchReq request)
    {
        var piece = FindFurniture(player.Account, request.furnitureId);
        var kind = Kind(piece?.itemId ?? 0);
        if (Refuses(player, ClientRequestId.WORK_BENCH_ACT, piece == null || !IsAtHome(player) ? Gone : kind is not { Formulas.Count: > 0 } ? NotPossible : Fine)) return;
        var bench = new Workbench(piece!);
        // The price is known only once the bench has been filled, so the bag is checked
        // afterwards; a refusal then returns before Work and Save.
        var price = bench.Fill(request);
        if (Refuses(player, ClientRequestId.WORK_BENCH_ACT, Bag.Holds(player.Account.Bag, price) ? Fine : NoMaterial)) return;
        bench.Work(kind!.Formulas, (int)Now.ToUnixTimeSeconds());
        bench.Save();
        player.Session.Send(ClientRequestId.WORK_BENCH_ACT, piece!);
        Pay(player, price);
    }

    /// <summary>
    /// Unlike OwnPiece, this finds furniture also while the player is away, so callers have to test
    /// separately whether he is at home.
    /// </summary>
    static UserFurniture? FindFurniture(Account account, int id) => account.Furniture.Find(f => f.furnitureId == id);
}
