namespace Mox.Game;

/// <summary>The content of the player's chests and other furniture, as stacks like those of the bag. Only the server changes it.</summary>
public sealed class FurnitureItemMgr : Singleton<FurnitureItemMgr>
{
    /// <summary>In furniture of this item type, stacks have no limit, so all items of one kind share a slot.</summary>
    const uint BottomlessType = 3;

    /// <summary>
    /// The content of each piece of furniture as the server has sent it. How it is split into stacks depends on the furniture, which may become
    /// known later.
    /// </summary>
    readonly List<UserBoxItemsResp> _itemDatasMaps = [];
    readonly Dictionary<int, List<PackItem>> furnitureItemMap = [];

    public Dictionary<int, List<PackItem>> FurnitureItemMap => furnitureItemMap;

    public List<PackItem> GetItemsDataByFurnitureID(int furnitureID) => furnitureItemMap.GetValueOrDefault(furnitureID) ?? [];

    public uint GetItemsLoadByFurnitureID(int furnitureID) =>
        (uint)GetItemsDataByFurnitureID(furnitureID).Sum(entry => entry.m_ItemCount * (int)entry.m_ItemLoad);

    public void LoginReceive(LoginResponse reply) => ReceiveUpdateFurnitureItemMap(reply.userBoxList);

    public void ReceiveUpdateFurnitureItemMap(List<UserBoxItemsResp> records)
    {
        _itemDatasMaps.Clear();
        _itemDatasMaps.AddRange(records);
        RefreshAllFurnitureItemData();
    }

    public void ReceiveUpdateFurnitureItemData(UserBoxItemsResp record)
    {
        if (_itemDatasMaps.FindIndex(known => known.furnitureId == record.furnitureId) is >= 0 and var index) _itemDatasMaps[index] = record;
        else _itemDatasMaps.Add(record);
        RefreshAllFurnitureItemData();
        PlayerItemManager.Instance.AddNewCD(record.useItemId);
    }

    public void RefreshAllFurnitureItemData()
    {
        furnitureItemMap.Clear();
        foreach (var record in _itemDatasMaps)
            furnitureItemMap[record.furnitureId] = ParseStringToItemList(IsSplitFurnitureItem(record.furnitureId), record.items);
        if (_itemDatasMaps.Count > 0) EventConstants.MESSAGE_BOX_RESET_CELL.Send();
    }

    public bool IsSplitFurnitureItem(int furnitureUUID) => FurnitureMgr.Instance.GetFurnitureById(furnitureUUID)?.userFurniture.Item is not { Type: BottomlessType };

    public List<PackItem> ParseStringToItemList(bool isNeedSplit, string itemDatas) => ItemText.Parse(itemDatas, nameof(FurnitureItemMgr), isNeedSplit);
    public void ResetDatasOrder(List<PackItem> list) => list.Sort(ItemText.Compare);

    /// <summary>Asks the server to move items from one store to another. Picks of the same item are combined.</summary>
    /// <param name="categryID">The store to which the items go.</param>
    public void ItemMoveMessage(object?[] pickItems, int categryID, int sourceID, int optType)
    {
        var request = new MoveItemReq { itemTo = categryID, itemSource = sourceID, optType = optType };
        foreach (var picks in pickItems.OfType<ItemSpec>().GroupBy(pick => pick.itemId))
            request.item.Add(new ItemSpec { itemId = picks.Key, itemCount = picks.Sum(pick => pick.itemCount) });
        if (request.item.Count > 0) SendMove(request);
    }

    internal static void SendMove(MoveItemReq request)
    {
        LogUtils.Debug($"sendData.item.itemId : {request.item[0].itemId}, sendData.item.itemCount : {request.item[0].itemCount}, "
            + $"sendData.heroId : {request.itemTo}, sendData.itemSource : {request.itemSource}, sendData.optType : {request.optType}");
        Data.SendData(request, ClientRequestId.OPERATE_USERBOX_ITEM);
    }
}
