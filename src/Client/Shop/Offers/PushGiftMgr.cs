namespace Mox.Manager;

/// <summary>The offer that changes every hour. When it ends, the client asks the server for the next one.</summary>
public sealed class PushGiftMgr() : GiftOffer<PushGiftMgr>(PUSH_GIFT_TICK, EventConstants.PUSH_GIFT_TICK, EventConstants.MESSAGE_PUSH_GIFT_STATE)
{
    public const string PUSH_GIFT_TICK = "PUSH_GIFT_TICK";

    /// <summary>How many seconds after the end the client asks for the next offer, to make sure that the offer has also ended by the server's clock.</summary>
    const int Leeway = 1;

    public void OnUpdateGiftInfo(ExchangeInfo? info)
    {
        if (info == null) return;
        (ExchangeId, EndTime) = (info.id, info.endTime);
        if (info.endTime >= 1) RemindOnce($"PushGiftPushInit_{Data.myId}_{info.id}");
    }

    private protected override void OnTick(Message? message)
    {
        TellTimeLeft();
        if (Data.GetClientSeconds() - EndTime <= Leeway) return;
        Data.SendData(new GainPushGiftReq(), ClientRequestId.GAIN_PUSHGIFT);
        ticker.Stop();
    }
}
