using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>The blueprints in a player's chests by furniture id: each blueprint's item, and how many uses of it are there.</summary>
sealed class StoredPlans
{
    public Dictionary<int, string> Items { get; init; } = [];
}

/// <summary>Moves blueprints between the bag and chests. In a chest they are kept apart from other things, and take no slot.</summary>
sealed class PlanBoxes : Feature
{
    /// <summary>The number that marks a request to move things as one about blueprints.</summary>
    public const int Operation = 6;

    static Dictionary<int, string> Of(Account account) => account.Saved<StoredPlans>().Items;

    public override void FillLogin(Player player, LoginResponse reply) =>
        reply.userBlueprintBoxList.AddRange(Of(player.Account).Select(box => new UserBoxItemsResp { furnitureId = box.Key, items = box.Value }));

    public static bool IsEmpty(Account account, UserFurniture thing) => !Of(account).ContainsKey(thing.furnitureId);
    public static bool Holds(Account account, int plan) => Of(account).Values.Any(box => ItemText.Count(box, plan) > 0);

    /// <summary>Moves one use of a blueprint, which the bag names by its own number and the chest by its item.</summary>
    public void Move(Player player, MoveItemReq request)
    {
        Require(request.item is [{ itemCount: 1 }], INVALID_REQUEST_DATA);
        var (id, stores) = (request.item[0].itemId, request.itemSource == Bags.OwnBag);
        var chest = stores ? request.itemTo : request.itemSource;
        Get<Furnishings>().Usable(player, chest, FurnitureKind.Chest, FurnitureKind.BottomlessChest);
        var boxes = Of(player.Account);
        var kept = boxes.GetValueOrDefault(chest, "");
        if (stores) kept = ItemText.Change(kept, Drawings.TakeUse(player, id), 1);
        else
        {
            Require(ItemText.Count(kept, id) > 0, ITEM_NOT_ENOUGH);
            kept = ItemText.Change(kept, id, -1);
            Drawings.GiveBack(player, id);
        }
        if (kept == "") boxes.Remove(chest);
        else boxes[chest] = kept;
        player.Send(ServerPushId.USER_BLUEPRINT_BOX_INFO, new UserBoxItemsResp { furnitureId = chest, items = kept });
    }
}
