namespace Mox.Game;

/// <summary>The shop: the server's offers, sorted into tabs; what the player has bought; and what he can still collect.</summary>
public sealed partial class ShopItemMgr : Singleton<ShopItemMgr>
{
    public const string SHOP_ITEM_TICK = "SHOP_ITEM_TICK";

    const int TimedSale = 1;

    enum GoodsType { Weapon = 1, Equipment, Money, NewcomerGift, Building, Vehicle, MonthlyCard, PushedGift }

    /// <summary>The offers by id. Of each group of boxes, only the first one is included. A sold-out offer is removed here, but not from its tabs.</summary>
    public Dictionary<int, ExchangeInfo> m_TotalItemMap = [];
    public List<ExchangeInfo> m_BestItemMap = [], m_WeaponItemMap = [], m_EquipItemMap = [], m_MoneyItemMap = [],
        m_BuildingItemMap = [], m_MotorItemMap = [];
    /// <summary>The ids of all offers in each group of boxes.</summary>
    public Dictionary<int, List<int>> m_OpenBoxInfoMap = [];
    /// <summary>The latest box of each group.</summary>
    public Dictionary<int, ShopSupplyItem> m_HaveBoxNumMap = [];
    public List<ShopSupplyItem> m_ShopSupplyList = [];
    /// <summary>The offers that the player has bought before. The first purchase of an offer counts double.</summary>
    public List<int> m_ShopDoubleDiamondList = [];
    public ExchangeInfo? m_MonthlyItem;
    public int m_MonthlyLeftDayCount;

    readonly Ticker ticker;

    public ShopItemMgr()
    {
        ticker = new(SHOP_ITEM_TICK, EventConstants.SHOP_ITEM_TICK, OnTick);
        PlayerChange.Clears(Forget);
    }

    List<ExchangeInfo>[] Tabs => [m_BestItemMap, m_WeaponItemMap, m_EquipItemMap, m_MoneyItemMap, m_BuildingItemMap, m_MotorItemMap];

    /// <summary>Clears the data that a new login doesn't replace.</summary>
    void Forget()
    {
        m_ShopDoubleDiamondList.Clear();
        (m_MonthlyItem, m_MonthlyLeftDayCount) = (null, 0);
    }

    public void LoginReceive(LoginResponse account)
    {
        m_TotalItemMap.Clear();
        m_OpenBoxInfoMap.Clear();
        foreach (var tab in Tabs) tab.Clear();
        ReceiveUpdateShopItemMap(account.exechangeList);
        RefillSupplies(account.payInfoList);
        CheckStartOnTick();
        CheckStopOnTick();
    }

    public void ReceiveUpdateShopItemMap(List<ExchangeInfo> offers)
    {
        foreach (var offer in offers)
        {
            Pay.PayController.Instance?.AddPayPrice(offer.productId, offer.price);
            var isLottery = offer.isLottery > 0;
            if (!isLottery || offer.group > 0 && !m_OpenBoxInfoMap.ContainsKey(offer.group)) Enter(offer);
            if (!isLottery) continue;
            m_OpenBoxInfoMap.TryAdd(offer.group, []);
            m_OpenBoxInfoMap[offer.group].Add(offer.id);
        }
        ResetDatasOrder();
    }

    void Enter(ExchangeInfo offer)
    {
        m_TotalItemMap[offer.id] = offer;
        switch ((GoodsType)offer.goodsType)
        {
            case GoodsType.Weapon: AddItemToMap(m_WeaponItemMap, offer); break;
            case GoodsType.Equipment: AddItemToMap(m_EquipItemMap, offer); break;
            case GoodsType.Money: AddItemToMap(m_MoneyItemMap, offer); break;
            case GoodsType.Building: AddItemToMap(m_BuildingItemMap, offer); break;
            case GoodsType.Vehicle: AddItemToMap(m_MotorItemMap, offer); break;
            case GoodsType.NewcomerGift: NewerGiftMgr.Instance.OnUpdateGiftInfo(offer); break;
            case GoodsType.PushedGift: PushGiftMgr.Instance.OnUpdateGiftInfo(offer); break;
            case GoodsType.MonthlyCard: m_MonthlyItem = offer; break;
        }
        if (offer.best == 1) AddItemToMap(m_BestItemMap, offer);
    }

    public void ReceiveDoubleDiamondList(IntArrayInfo used) => m_ShopDoubleDiamondList = [.. used.array];

    public void AddItemToMap(List<ExchangeInfo> tab, ExchangeInfo offer)
    {
        if (tab.FindIndex(other => other.id == offer.id) is >= 0 and var old) tab.RemoveAt(old);
        tab.Add(offer);
    }

    public void ResetDatasOrder() => Array.ForEach(Tabs, ResetDataOrder);
    public void ResetDataOrder(List<ExchangeInfo> tab) => tab.Sort(PackItemCompare);

    /// <summary>Sorts the offers: those whose next purchase counts double first, then by their order.</summary>
    public int PackItemCompare(ExchangeInfo a, ExchangeInfo b) =>
        (IsInDoubleDiamondList(a.id), b.order).CompareTo((IsInDoubleDiamondList(b.id), a.order));

    public bool IsInDoubleDiamondList(int exchangeID) => m_ShopDoubleDiamondList.Contains(exchangeID);
    public bool IsShowDoubleTab() => m_MoneyItemMap.Count > 0;

    public bool IsOnSale(int exchangeID) => m_TotalItemMap.TryGetValue(exchangeID, out var offer) && (offer.timeType != TimedSale || IsRunning(offer));
    public bool IsTimedBagOnSale(int exchangeID) => m_TotalItemMap.TryGetValue(exchangeID, out var offer) && IsRunning(offer);
    public int GetShopItemLeftTime(int exchangeID) => IsTimedBagOnSale(exchangeID) ? (int)(m_TotalItemMap[exchangeID].para2 - Data.GetClientSeconds()) : 0;

    static bool IsRunning(ExchangeInfo offer) => offer.timeType == TimedSale && Data.GetClientSeconds() < offer.para2;

    public string GetDiamondIconString(int diamondNum) => IconFor(diamondNum, GameConfig.DiamondsIcon);

    /// <summary>The icon for an amount. It belongs to the first threshold above the amount; if there is none, the first icon is used.</summary>
    internal static string IconFor(int amount, string? icons)
    {
        var pairs = (icons ?? "").Split(';');
        foreach (var pair in pairs)
        {
            if (pair.Split(',') is not [var limit, var icon] || !int.TryParse(limit, CultureInfo.InvariantCulture, out var threshold))
                Log.Error($"GameConfig.DiamondsIcon needs an amount and a picture, not '{pair}'");
            else if (threshold > amount) return icon;
        }
        return pairs[0].Split(',') is [_, var first] ? first : "";
    }

    public bool NeedOnTick() => m_TotalItemMap.Values.Any(IsRunning);

    public void CheckStartOnTick()
    {
        if (NeedOnTick()) ticker.Start();
    }

    public void CheckStopOnTick()
    {
        if (!NeedOnTick()) ticker.Stop();
    }

    /// <summary>Announces how much time is left of each sale. This continues until a second after the end, so that the countdown reaches 0.</summary>
    public void OnTick(Message? message)
    {
        var now = Data.GetClientSeconds();
        foreach (var offer in m_TotalItemMap.Values.ToArray())
            if (offer.timeType == TimedSale && offer.para2 + 1.0 > now) EventConstants.MESSAGE_SHOP_ITEM_COUNT_DOWN.Send(offer.id);
        CheckStopOnTick();
    }
}
