using Mox.GUI.GoogleMobileAds;

namespace Mox.Network;

// Purchases for diamonds, supplies, adverts. The player has been told of a refusal already, so it is ignored here.
partial class ClientRequestImpl
{
    const int BetweenAdverts = 3600;

    public void OnReceiveAdsReward(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<IntInfo>(claimed => GoogleMobileAdsScript.Instance?.NextFreeTimestamp = claimed.value + BetweenAdverts);
    }

    public void OnReceiveOpenBoxCallback(SocketConnectEventArgs e) =>
        ShopItemMgr.Instance.OnReceiveOpenBoxSuccess(DataHelper.BytesToObject<StatusMessageResp>(e));

    public void OnReceiveDiamondResult(SocketConnectEventArgs e)
    {
        if (!e.IsError) e.Use<PayResponse>(ShopItemMgr.Instance.OnDiamondResult);
    }

    public void OnReceiveExchangeResult(SocketConnectEventArgs e) => e.Use<IntInfo>(ShopItemMgr.Instance.OnReceiveExchangeItem);
}
