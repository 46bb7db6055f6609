/*
 * Sends the player's purchases to the server and turns the answers into counts and messages. The
 * requests change nothing here; that waits until an answer reaches OnPayResponse, OnDiamondResult
 * or OnReceiveExchangeItem. Both payment handlers find the offer's row in ExchangeConfig by
 * exchangeId and use JudgeBuyTime to count the purchase in m_TotalItemMap, which the rest of the
 * class shares. Offers of boxes are announced by TellOfBoxes, which takes the number from the
 * row's Item text.
 */
using Mox.Pay;

namespace Mox.Game;

// Buys things in the shop, and tells the player about it.
partial class ShopItemMgr
{
    internal const string ThanksText = "1001048";
    const string BoxesText = "1001121", DiamondsText = "1001370", FailedText = "1001463", CardTitle = "1001678", CardText = "1001677";
    const uint SellsDiamonds = 1, SellsItems = 3, SellsCard = 5;

    public void BuyItemByDiamond(int exhcnageID) => Data.SendData(new IntInfo { value = exhcnageID }, ClientRequestId.PAY_DIAMONDS);

    public void ExchangeShopItem(int shopId, int commodityId) =>
        Data.SendData(new ExChangeItemReq { shopId = shopId, commodityId = commodityId }, ClientRequestId.EXCHANGE_ITEM);

    public void OnPayResponse(PayResponse resp)
    {
        if (resp.result != (int)PayResult.PAY_SUCCESS) return;
        // This comes before the row is checked, so a purchase counts even if there is nothing to
        // announce.
        JudgeBuyTime(resp.exchangeId);
        if (ExchangeConfig.GetConfig((uint)resp.exchangeId) is not { } row || string.IsNullOrEmpty(row.Item) && row.Golddoller == 0) return;
        switch (row.Type)
        {
            case SellsCard:
                new MessageBox(CardTitle, CardText) { Values = () => [$"{row.Golddoller}", $"{m_MonthlyLeftDayCount}", FirstCount(row)?.Trim() ?? ""] }.Show();
                EventConstants.MESSAGE_SHOP_REFRESH_SHOP_CELL.Send(false);
                break;
            case SellsItems when row.IsLottery == 1: TellOfBoxes(row, "OnPayResponse"); break;
            // UseDouble also records the purchase, so it must run only once per answer: with a
            // Golddoller of 500, the first purchase shows 1000 and the next one 500.
            case SellsDiamonds: GuiUtils.ShowNotice(DiamondsText, UseDouble(resp.exchangeId) ? 2L * row.Golddoller : row.Golddoller); break;
            default: GuiUtils.ShowNotice(ThanksText); break;
        }
    }

    public void OnDiamondResult(PayResponse resp)
    {
        if (resp.result != (int)PayResult.PAY_SUCCESS)
        {
            GuiUtils.ShowNotice(FailedText);
            return;
        }
        if (ExchangeConfig.GetConfig((uint)resp.exchangeId) is not { Item.Length: > 0 } row) return;
        EventConstants.MESSAGE_SHOP_REFRESH_SHOP_CELL.Send();
        if (row.IsLottery != 1) GuiUtils.ShowNotice(ThanksText);
        else if (!TellOfBoxes(row, "OnDiamondResponse")) return;
        JudgeBuyTime(resp.exchangeId);
    }

    public void OnReceiveExchangeItem(IntInfo result)
    {
        if (result.value > 0) EventConstants.MESSAGE_EXCHANGE_RESULT.Send(result.value);
    }

    /// <summary>Counts a purchase of an offer, and removes the offer if it is sold out.</summary>
    public void JudgeBuyTime(int exchangeID)
    {
        HeroMgr.RemarkWhenSeen(ChatConfig.PURCHASE_SUCCEEDS);
        // A buyTimes of 0 means no limit, but the purchase is still counted. With a buyTimes of 3,
        // the third purchase removes the offer.
        if (!m_TotalItemMap.TryGetValue(exchangeID, out var offer)) LogUtils.Warn($"the offer {exchangeID} has been bought, but it isn't in the shop");
        else if (++offer.currentTimes >= offer.buyTimes && offer.buyTimes != 0) m_TotalItemMap.Remove(exchangeID);
    }

    /// <returns>Whether this was the first purchase of the offer, which counts double.</returns>
    bool UseDouble(int exchangeId)
    {
        if (IsInDoubleDiamondList(exchangeId)) return false;
        m_ShopDoubleDiamondList.Add(exchangeId);
        // The order depends on m_ShopDoubleDiamondList, so the id has to be added before sorting.
        ResetDataOrder(m_MoneyItemMap);
        EventConstants.MESSAGE_SHOP_REFRESH_SHOP_CELL.Send(false);
        return true;
    }

    static bool TellOfBoxes(ExchangeConfig row, string otherwise)
    {
        var count = FirstCount(row);
        if (count == null) LogUtils.Debug(otherwise);
        else GuiUtils.ShowNotice(BoxesText, LanguageString.GetLang(row.Name), count);
        return count != null;
    }

    /// <summary>
    /// Takes the count from the first "id,count" pair: "1001,5;1002,3" gives "5". Without exactly
    /// two parts, as in an empty Item, the result is null.
    /// </summary>
    static string? FirstCount(ExchangeConfig row) => (row.Item ?? "").Split(';')[0].Split(',') is [_, var count] ? count : null;
}
