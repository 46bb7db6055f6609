using System;
using Mox.Network;
using response;
using static Mox.Constants.ServerErrorCode;

namespace Nerrin.Server;

/// <summary>What a player carries. Only <see cref="Bags"/> changes it.</summary>
sealed class Bag
{
    /// <summary>See <see cref="ItemText"/>.</summary>
    public string Items { get; set; } = "";
    public long FreeGold { get; set; }
    public long PaidGold { get; set; }
}

sealed record Traded(Player Player, Goods Price, Goods Reward);

/// <summary>Takes every price and gives every reward: all of it or nothing.</summary>
sealed class Bags : Feature
{
    public override void FillLogin(Player player, LoginResponse reply)
    {
        var bag = player.Account.Saved<Bag>();
        reply.userHeroBag = new UserItemsResp { items = bag.Items };
        reply.profile!.freeGold = bag.FreeGold;
        reply.profile.paidGold = bag.PaidGold;
    }

    public int Count(Player player, int item) => ItemText.Count(player.Account.Saved<Bag>().Items, item);

    /// <summary>Refuses the request unless the trade can be made. Changes nothing.</summary>
    public void Check(Player player, Goods price, Goods? reward = null)
    {
        var bag = player.Account.Saved<Bag>();
        Require(price.IsSound && reward?.IsSound != false, INVALID_REQUEST_DATA);
        Require(ItemText.Holds(bag.Items, price.Items), ITEM_NOT_ENOUGH);
        Require(bag.FreeGold + bag.PaidGold >= price.Gold, GOLD_NOT_ENOUGH);
    }

    public void Pay(Player player, Goods price) => Trade(player, price, Goods.None);

    public void Give(Player player, Goods reward) => Trade(player, Goods.None, reward);

    /// <summary>Checks, changes, and tells the client.</summary>
    public void Trade(Player player, Goods price, Goods reward)
    {
        Check(player, price, reward);
        var bag = player.Account.Saved<Bag>();
        Change(bag, price, reward);
        if (price.Items.Count + reward.Items.Count > 0) player.Send(ServerPushId.USER_BAG_INFO, new UserItemsResp { items = bag.Items });
        if (price.Gold + reward.Gold + reward.PaidGold > 0)
            player.Send(ServerPushId.GOLD_INFO_PUSH, new UserGoldResp { freeGold = bag.FreeGold, paidGold = bag.PaidGold });
        Get<Heroes>().GainExp(player, reward.Exp);
        Announce(new Traded(player, price, reward));
    }

    /// <summary>Items and gold for somebody who is not logged in, as in <see cref="Feature.Welcome"/>.</summary>
    public void Give(Account account, Goods reward) => Change(account.Saved<Bag>(), Goods.None, reward);

    static void Change(Bag bag, Goods price, Goods reward)
    {
        foreach (var (item, count) in price.Items) bag.Items = ItemText.Change(bag.Items, item, -count);
        foreach (var (item, count) in reward.Items) bag.Items = ItemText.Change(bag.Items, item, count);
        var free = Math.Min(price.Gold, bag.FreeGold);
        bag.FreeGold += reward.Gold - free;
        bag.PaidGold += reward.PaidGold - (price.Gold - free);
    }
}
