using loot;
using Mox.Loot;

namespace Mox.Manager;

// Which items the hero picks up by himself, and how the server is asked for them.
partial class DropMgr
{
    const string PICK_NAME = "AutoPickTypes";

    /// <summary>For each subtype of items, whether the hero picks them up by himself. He does if a subtype isn't listed.</summary>
    public readonly Dictionary<uint, bool> AutoPickTypes = [];

    /// <summary>Reads which subtypes the hero picks up by himself: from the player's setting, such as "3,1;7,0", or else from the table.</summary>
    public void InitPickTypes()
    {
        AutoPickTypes.Clear();
        foreach (var entry in Prefs.GetString(PICK_NAME).Split(';'))
        {
            if (entry.Split(',') is not [var number, var flag, ..]) continue;
            if (!uint.TryParse(number, CultureInfo.InvariantCulture, out var subType) || !AutoPickTypes.TryAdd(subType, flag == "1"))
                LogUtils.Warn($"the setting '{PICK_NAME}' contains '{entry}', which isn't a number or is there twice");
        }
        for (var i = 0; i < ItemDropDropSubTypeConfig.count; i++)
            if (ItemDropDropSubTypeConfig.GetConfigByIndex(i) is { AutoPick: true } row) AutoPickTypes.TryAdd(row.Id, true);
    }

    /// <summary>Asks the server for the items that fit into the bag. Each stays on the ground until the server says who gets it.</summary>
    public void PickUpLoot(List<LootItem> loots)
    {
        var request = new LongArrayInfo();
        foreach (var loot in loots)
        {
            if (Fits(loot)) request.array.Add((long)loot.Id);
            else GuiMgr.Instance.bubbleMsgPanel?.AddBillBoardMsg((uint)ServerErrorCode.WEIGHT_NOT_ENOUGH);
        }
        if (request.array.Count > 0) Data.SendData(request, ClientRequestId.SCENE_PICK_LOOT);
    }

    internal static bool Fits(LootItem loot) => !NeedsRoom(loot) || PlayerItemManager.Instance.CheckWeight($"{loot.ItemTemplateId},{loot.ItemCount}");

    /// <summary>All items on the ground that come to a hero who is near.</summary>
    internal IEnumerable<DroppedItem> OnGround => Layer.Children.Select(home => home.Object.GetComponent<DroppedItem>()).OfType<DroppedItem>().Where(item => item.Lies);

    /// <summary>The nearest item that the hero would pick up if he went there. Items close to him come by themselves, and don't count.</summary>
    internal DroppedItem? NearestToFetch(Vector3 hero, float within, Predicate<DroppedItem> counts)
    {
        DroppedItem? best = null;
        foreach (var home in Layer.Children)
            if (home.Object.GetComponent<DroppedItem>() is { } item && BaseUnitUtils.GetXZDistance(hero, item.loot.Position) is var away
                && away < within && away > item.Reach && item.IsToFetch && counts(item)) (best, within) = (item, away);
        return best;
    }

    /// <summary>Whether the item needs room in the bag. Gold and things that heal don't.</summary>
    static bool NeedsRoom(LootItem loot) => RuneConfig.GetConfig(loot.ItemTemplateId) is not { SubType: RuneConfig.SubTypeType.Money or RuneConfig.SubTypeType.Drug };

    internal void Receive(LootChange change)
    {
        var unit = (ulong)change.unitId;
        foreach (var fallen in change.dropped) AddLoot(Record(fallen), unit, playEffect: true);
        foreach (var gone in change.gone)
        {
            // An item flies to the unit that has picked it up. If that unit isn't here, or the item's model hasn't loaded yet, the item just disappears.
            var flies = Data.GetPlayerUnit(unit) != null && droppedMap.GetValueOrDefault((ulong)gone.id)?.itemObj != null;
            RemoveLoot((ulong)gone.id, flies ? unit : 0);
        }
    }

    static LootItem Record(loot.Loot sent) => new()
    {
        Id = (ulong)sent.id, ItemTemplateId = (uint)sent.itemId, ItemCount = (uint)sent.count, Type = ItemType.Item,
        OwnerId = (ulong)sent.ownerId, Position = new Vector3(sent.x, 0, sent.z),
    };
}
