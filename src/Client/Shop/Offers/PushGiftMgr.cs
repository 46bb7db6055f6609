using Mox.Network;
using request;
using response;

namespace Mox.Manager;

/// <summary>The offer of the hour. When it has run out, the server is asked for the next.</summary>
public sealed class PushGiftMgr() : GiftOffer<PushGiftMgr>(PUSH_GIFT_TICK, EventConstants.PUSH_GIFT_TICK, EventConstants.MESSAGE_PUSH_GIFT_STATE)
{
    public const string PUSH_GIFT_TICK = "PUSH_GIFT_TICK";

    /// <summary>Seconds after the end, by when the server's clock has passed it too.</summary>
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
