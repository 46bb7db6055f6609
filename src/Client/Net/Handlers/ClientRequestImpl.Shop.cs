using Mox.GUI.GoogleMobileAds;

namespace Mox.Network;

// Handles the answers about purchases, supplies and adverts. Refusals are ignored here, since the player has been told of them already.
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
