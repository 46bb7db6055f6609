namespace Mox.Game;

/// <summary>Something that the player has bought, and that the server keeps until he collects it.</summary>
public sealed class ShopSupplyItem(string orderID, int startTime)
{
    public string m_OrderID = orderID;
    public int m_StartTime = startTime;
    public PackItem m_PackItem = new();
}

// The purchases that the player can collect, and the boxes that he can open.
partial class ShopItemMgr
{
    const uint Material = 1, Equipment = 2, Box = 5, Drawing = 7, MonthlyRewardType = 3;
    const uint Durability = (uint)MoxItemValueType.EEndure;

    /// <summary>
    /// Whether things of this category are single pieces, such as equipment and blueprints. In a record of such a piece, the field for the count holds its
    /// durability.
    /// </summary>
    internal static bool IsOneOfAKind(uint category) => category is Equipment or Drawing;

    public void ReceiveUpdateSupply(PayInfoList list)
    {
        RefillSupplies(list.payInfoList);
        EventConstants.MESSAGE_SHOP_REFRESH_SUPPLY.Send();
        EventConstants.MESSAGE_SHOP_REFRESH_DISP.Send();
    }

    void RefillSupplies(List<PayInfo> records)
    {
        m_ShopSupplyList.Clear();
        m_HaveBoxNumMap.Clear();
        records.ForEach(ReceiveUpdateBag);
    }

    public void ReceiveUpdateBag(PayInfo info)
    {
        foreach (var spec in info.items)
        {
            if (ItemConfig.GetConfig((uint)spec.itemId) is { } row) AddSupply(info, spec, row);
            else LogUtils.Error($"the table Item has no row {spec.itemId}");
        }
        ResetDataOrder(m_ShopSupplyList);
    }

    void AddSupply(PayInfo info, ItemSpec spec, ItemConfig row)
    {
        var line = ItemText.Fill(new PackItem { m_ItemID = spec.itemId, m_ItemCount = spec.itemCount }, row);
        if (IsOneOfAKind(row.Categry))
        {
            (line.m_ItemCount, line.m_ItemValueMap[Durability]) = (1, spec.itemCount);
            Add(line);
        }
        else if (row.Categry != Box) ItemText.Stacks(line, m_ShopSupplyList.Count).ForEach(stack => Add(stack));
        else if (ExchangeConfig.GetConfig((uint)info.exchangeId) is { } offer) m_HaveBoxNumMap[(int)offer.Group] = Add(line);
        else LogUtils.Error($"the table Exchange has no row {info.exchangeId}, which the order {info.orderId} names");

        ShopSupplyItem Add(PackItem goods)
        {
            // The player's total of this item only counts what is in his bag, and these things aren't there yet.
            goods.m_ItemTotalCount = 0;
            m_ShopSupplyList.Add(new(info.orderId, info.createTime) { m_PackItem = goods });
            return m_ShopSupplyList[^1];
        }
    }

    public void ResetDataOrder(List<ShopSupplyItem> list) => list.Sort(PackItemCompare);

    /// <summary>Sorts the purchases: boxes that are no longer sold first, then the monthly card's rewards, then the newest.</summary>
    public int PackItemCompare(ShopSupplyItem x, ShopSupplyItem y) => Rank(y).CompareTo(Rank(x));

    (bool, bool, int, uint) Rank(ShopSupplyItem supply) =>
        (IsNotOnSaleBox(supply.m_PackItem), IsMonthlyReward(supply.m_PackItem), supply.m_StartTime, supply.m_PackItem.m_OrderID);

    public bool IsNotOnSaleBox(PackItem item) =>
        item.m_ItemCategry == Box && ExchangeConfig.GetConfig(item.m_RelatedID) is { } offer && !IsOnSale((int)offer.Id);

    public bool IsMonthlyReward(PackItem item) => item is { m_ItemCategry: Material, m_ItemType: MonthlyRewardType };

    public void TakeSupplyMessage(object? objData)
    {
        if (objData is not ShopSupplyItem { m_PackItem: var goods } supply) return;
        var count = IsOneOfAKind(goods.m_ItemCategry) ? (int)goods.m_ItemValueMap.GetValueOrDefault(Durability) : goods.m_ItemCount;
        OpenBoxMessage(goods.m_ItemID, count, supply.m_OrderID);
    }

    public void OpenBoxMessage(int boxItemID, int boxNum, string boxOrderID) =>
        Data.SendData(new PayInfoItemReq { itemId = boxItemID, count = boxNum, orderId = boxOrderID }, ClientRequestId.SHOP_TAKE_SUPPLY);

    public void OnReceiveOpenBoxSuccess(StatusMessageResp? reply)
    {
        if (reply is { statusCode: 1 })
        {
            EventConstants.MESSAGE_SHOP_OB_START_ANIMATION.Send(reply.message);
            return;
        }
        EventConstants.MESSAGE_SHOP_OB_FAILED_ANIMATION.Send();
        LogUtils.Error($"the box couldn't be opened (status {reply?.statusCode ?? 0})");
    }

    static string SeenKey(int group) => $"shopOpenBoxNew_{Data.myId}_{group}";

    public bool IsShowCellNew(int groupID) => !Prefs.HasKey(SeenKey(groupID));
    public bool IsShowMainNew() => !Data.IsReviewPkg && m_OpenBoxInfoMap.Keys.Any(IsShowCellNew);

    public void ClickCell(int groupID)
    {
        if (WorldMapMgr.IsFirstTime(SeenKey(groupID))) EventConstants.MESSAGE_SHOP_REFRESH_NEW_HINT.Send();
    }
}
