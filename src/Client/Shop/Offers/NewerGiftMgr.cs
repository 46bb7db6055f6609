/*
 * Starts the inherited countdown from an ExchangeInfo, and refreshes the time left until the offer
 * ends.
 */
namespace Mox.Manager;

/// <summary>The offer for new players. No other offer follows it.</summary>
public sealed class NewerGiftMgr() : GiftOffer<NewerGiftMgr>(NEWER_GIFT_TICK, EventConstants.NEWER_GIFT_TICK, EventConstants.MESSAGE_NEWER_GIFT_STATE)
{
    public const string NEWER_GIFT_TICK = "NEWER_GIFT_TICK";

    public void OnUpdateGiftInfo(ExchangeInfo info)
    {
        (ExchangeId, EndTime) = (info.id, info.endTime);
        RemindOnce($"NewerGiftPushInit_{Data.myId}");
    }

    private protected override void OnTick(Message? message)
    {
        if (Data.GetClientSeconds() >= EndTime) ticker.Stop();
        // Also runs on the tick that stops the ticker, so that listeners receive zero as the last
        // value.
        TellTimeLeft();
    }
}
