using Mox.Pay;

namespace Mox.Manager;

/// <summary>An offer that ends after a while, or when the player buys it. Its panel shows a countdown, and notifications remind the player of it once.</summary>
public abstract class GiftOffer<T> : Singleton<T> where T : GiftOffer<T>, new()
{
    /// <summary>The offer's id; 0 if there is none.</summary>
    public int ExchangeId;

    private protected readonly Ticker ticker;
    readonly EventConstants state;
    double endTime;

    private protected GiftOffer(string timer, EventConstants tick, EventConstants state)
    {
        ticker = new(timer, tick, OnTick);
        this.state = state;
        PlayerChange.Clears(() => (ExchangeId, EndTime) = (0, 0));
    }

    /// <summary>When the offer ends, by the server's clock; 0 after the player has bought it.</summary>
    public double EndTime
    {
        get => endTime;
        set
        {
            endTime = value;
            if (CanShowGift()) ticker.Start();
            else ticker.Stop();
            TellTimeLeft();
        }
    }

    public bool CanShowGift() => !Data.IsReviewPkg && Data.GetClientSeconds() < endTime;

    private protected abstract void OnTick(Message? message);

    internal bool Owns(PayResponse resp) => ExchangeId > 0 && resp.exchangeId == ExchangeId;

    internal void OnPayResponse(PayResponse resp)
    {
        if (resp.result != (int)PayResult.PAY_SUCCESS) return;
        EndTime = 0;
        GuiUtils.ShowNotice(ShopItemMgr.ThanksText);
        PushMgr.Instance.RemoveNewGiftPush();
    }

    private protected void TellTimeLeft() => state.Send(TimeUtils.GetTimeSymbolDesc(CanShowGift() ? TimeUtils.GetLeftSeconds((int)endTime) : 0));

    private protected void RemindOnce(string marker)
    {
        if (WorldMapMgr.IsFirstTime(marker)) PushMgr.Instance.CheckNewGiftPush((int)endTime);
    }
}
