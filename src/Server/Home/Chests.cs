using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The contents of a player's chests by furniture id, each in the form of <see cref="Bag.Items"/>.</summary>
sealed class Stored
{
    public Dictionary<int, string> Items { get; init; } = [];
}

sealed record ItemsStored(Player Player, IReadOnlyList<ItemCount> Items);

/// <summary>
/// Moves things between the bag and another <see cref="Hold"/>. A request names a chest by its furniture id, and a piece of equipment by its own
/// id.
/// </summary>
sealed class Chests : Feature
{
    public override void Start() => On<MoveItemReq>(ClientRequestId.OPERATE_USERBOX_ITEM, Move);

    public override void FillLogin(Player player, LoginResponse reply) =>
        reply.userBoxList.AddRange(player.Account.Saved<Stored>().Items.Select(chest => new UserBoxItemsResp { furnitureId = chest.Key, items = chest.Value }));

    public static bool IsEmpty(Account account, UserFurniture thing) => !account.Saved<Stored>().Items.ContainsKey(thing.furnitureId);

    void Move(Player player, MoveItemReq request)
    {
        if (request.optType == PlanBoxes.Operation)
        {
            Get<PlanBoxes>().Move(player, request);
            return;
        }
        var stores = request.itemSource == Bags.OwnBag;
        Require(stores != (request.itemTo == Bags.OwnBag) && request.item.Count > 0 && request.item.All(spec => spec.itemCount > 0), INVALID_REQUEST_DATA);
        var hold = Find(player, stores ? request.itemTo : request.itemSource, request.optType);
        var bag = Bags.Of(player);

        // The move is tried on copies, so that a refusal changes nothing.
        var carried = new Bag { Items = bag.Items, Pieces = bag.Pieces };
        var kept = new Bag { Items = hold.Items, Pieces = bag.Pieces };
        var moved = request.item.Select(spec => stores ? Shift(carried, kept, spec.itemId, spec.itemCount) : Shift(kept, carried, spec.itemId, spec.itemCount)).ToList();
        Require(!stores || moved.All(entry => hold.Takes(entry.Item)), ITEM_TYPE_NOT_MATCH);
        if (stores) Require(Get<Bags>().SlotsTaken(kept) <= hold.Slots, CHEST_IS_FULL);
        else Get<Bags>().Check(player, Goods.None, Goods.Of(moved));

        bag.Items = carried.Items;
        Bags.Tell(player);
        hold.Keep(kept.Items);
        if (stores) Announce(new ItemsStored(player, moved));
    }

    Hold Find(Player player, int store, int operation)
    {
        if (operation is Vehicles.Pack or Vehicles.Cell) return Get<Vehicles>().HoldOf(player, store, operation);
        if (store == PetCare.Store) return PetCare.HoldOf(player, operation);
        var chest = Get<Furnishings>().Usable(player, store, FurnitureKind.Chest, FurnitureKind.BottomlessChest);
        var all = player.Account.Saved<Stored>().Items;
        return new Hold(all.GetValueOrDefault(store, ""), Hold.SlotsOf(Furnishings.Row(chest.itemId)!.Weight), items =>
        {
            if (items == "") all.Remove(store);
            else all[store] = items;
            player.Send(ServerPushId.USER_BOX_INFO, new UserBoxItemsResp { furnitureId = store, items = items });
        });
    }

    static ItemCount Shift(Bag from, Bag to, int id, int count)
    {
        if (count == 1 && from.Piece(id) is { } piece && from.TakeOut(id))
        {
            to.PutIn(id);
            return new ItemCount(piece.itemId, 1);
        }
        Require(ItemText.Count(from.Items, id) >= count, ITEM_NOT_ENOUGH);
        (from.Items, to.Items) = (ItemText.Change(from.Items, id, -count), ItemText.Change(to.Items, id, count));
        return new ItemCount(id, count);
    }
}
