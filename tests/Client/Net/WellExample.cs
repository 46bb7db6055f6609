extern alias server;
using server::common;
using server::Jq.ConfigGen;
using server::Mox.Network;
using server::Nerrin.Server;
using static server::Mox.Constants.ServerErrorCode;

namespace Nerrin.Client.Tests.Net;

// From here on as in src/Server/README.md.
sealed class Wishes { public int Made { get; set; } }           // saved under its class name: don't rename it
sealed record WishMade(Player Player);                           // news for other features

sealed class Well : Feature
{
    const ClientRequestId MakeWish = (ClientRequestId)950;       // its home is src/Protocol/ClientRequestId.cs

    public override void Start()
    {
        On<IntInfo>(MakeWish, Wish);
        Listen<EnemyKilled>(kill => kill.Killer.Account.Saved<Wishes>().Made = 0);
    }

    void Wish(Player player, IntInfo request)
    {
        var wishes = player.Account.Saved<Wishes>();
        var item = ItemConfig.GetConfig((uint)request.value) ?? throw new Refusal(CONFIG_NOT_EXIST);   // 1. check it whole
        Require(wishes.Made < 3, ACTION_ERROR);
        Get<Bags>().Trade(player, price: new() { Gold = 5 }, reward: Goods.Of((int)item.Id));          // the last check, the first change
        wishes.Made++;                                                                                 // 2. change
        player.Send(MakeWish, request);                                                                // 3. tell
        Announce(new WishMade(player));
    }
}
