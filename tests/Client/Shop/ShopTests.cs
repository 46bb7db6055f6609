extern alias server;
using common;
using Mox.Game;
using Mox.GUI.GoogleMobileAds;
using Mox.Network;
using request;
using response;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Shop;

/// <summary>Offers, supplies and countdowns, against the local server.</summary>
public sealed class ShopTests : PlayedTests
{
    const int Wood = 1001, Staff = 2503, Box = 6201, StaffOffer = 6202, TimedOffer = 6204, Timber = 6205, Day = 86400;

    static ShopItemMgr Shop => ShopItemMgr.Instance;
    static int Now => (int)Data.GetClientSeconds();

    void WalkInWith(int gold)
    {
        game.Prepare($$"""{ "Saved": { "Bag": { "FreeGold": {{gold}} } } }""");
        game.WalkIn();
    }

    void Buy(int offer)
    {
        Shop.BuyItemByDiamond(offer);
        game.Play(0.1);
    }

    void UntilRefused(ClientRequestId command) => game.UntilFault($"Command Id: {(int)command} ");

    static List<string> Heard(EventConstants id)
    {
        var bodies = new List<string>();
        id.Listen(message => bodies.Add($"{message.Body}"));
        return bodies;
    }

    [Fact]
    public void The_server_takes_the_price_and_refuses_offers_that_are_sold_out_over_or_for_real_money()
    {
        WalkInWith(320);
        Buy(StaffOffer);
        Assert.False(Shop.IsOnSale(StaffOffer));
        Buy(StaffOffer);
        game.UntilText("The purchase failed");
        game.LogInAgain();
        Assert.False(Shop.IsOnSale(StaffOffer));
        Buy(6221);
        UntilRefused(ClientRequestId.PAY_DIAMONDS);
        Assert.InRange(Shop.GetShopItemLeftTime(TimedOffer), 3 * Day - 20, 3 * Day);
        game.Skip(3 * Day);
        game.Play(1.1);
        Assert.Equal((false, null), (Shop.IsOnSale(TimedOffer), TimeManager.Instance!.SearchTimerByName(ShopItemMgr.SHOP_ITEM_TICK)));
        Buy(TimedOffer);
        Buy(6203);
        Buy(6203);
        UntilRefused(ClientRequestId.PAY_DIAMONDS);
        Assert.Equal(320 - 150 - 90, Data.GetTotalGold());
        Assert.Equal([2704, Staff], Shop.m_ShopSupplyList.Select(supply => supply.m_PackItem.m_ItemID));
    }

    [Fact]
    public void A_supply_can_be_taken_once_and_waits_while_the_bag_is_full()
    {
        WalkInWith(25);
        Buy(Timber);
        var stacks = Shop.m_ShopSupplyList.Where(supply => supply.m_PackItem.m_ItemID == Wood).ToList();
        Assert.Equal(30, stacks.Sum(stack => stack.m_PackItem.m_ItemCount));
        var failures = Heard(EventConstants.MESSAGE_SHOP_OB_FAILED_ANIMATION);
        var junk = game.Ask((world, me) => Server.Goods.Of(2701, (int)(Server.Bags.Slots(me.Hero) - world.Get<Server.Bags>().SlotsTaken(me))));
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, junk));
        Shop.TakeSupplyMessage(stacks[0]);
        game.UntilText("Your bag is full");
        game.OnServer((world, me) => world.Get<Server.Bags>().Pay(me, junk));
        Shop.OpenBoxMessage(Wood, 31, stacks[0].m_OrderID);
        Shop.OpenBoxMessage(Wood, -1, stacks[0].m_OrderID);
        foreach (var stack in stacks.Append(stacks[0])) Shop.TakeSupplyMessage(stack);
        game.Play(0.1);
        Assert.Equal((30, 4), (game.Ask((world, me) => world.Get<Server.Bags>().Count(me, Wood)), failures.Count));
        Assert.DoesNotContain(Shop.m_ShopSupplyList, supply => supply.m_PackItem.m_ItemID == Wood);
        Assert.All(game.TakeFaults(), fault => Assert.Matches("Command Id: 651|the box couldn't be opened", fault));
    }

    [Fact]
    public void A_full_bag_does_not_let_the_player_choose_what_a_box_holds()
    {
        const int Plank = 1703, Junk = 2701;
        WalkInWith(60);
        Buy(6212);
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Plank)));
        game.OnServer((world, me) =>
            world.Get<Server.Bags>().Give(me, Server.Goods.Of(Junk, (int)(Server.Bags.Slots(me.Hero) - world.Get<Server.Bags>().SlotsTaken(me)))));
        for (var click = 0; click < 60 && Shop.m_HaveBoxNumMap.ContainsKey(1); click++)
        {
            Shop.OpenBoxMessage(Box, 1, Shop.m_HaveBoxNumMap[1].m_OrderID);
            game.Play(0.05);
        }
        game.TakeFaults();
        Assert.True(Shop.m_HaveBoxNumMap.ContainsKey(1), "all five boxes held planks, the only thing there was room for");
    }

    [Fact]
    public void A_box_that_is_no_longer_sold_can_still_be_opened()
    {
        WalkInWith(15);
        Buy(6211);
        Shop.m_OpenBoxInfoMap.Clear();
        game.Press(Key.G);
        game.Click("Shop/Tabs/Supplies");
        game.Click("Shop/Entry1/Buy");
        game.Click("Boxes/OpenOne");
        game.UntilText("Now in your bag", "Boxes");
    }

    [Fact]
    public void Closing_a_box_at_once_still_shows_what_was_in_it()
    {
        WalkInWith(15);
        Buy(6211);
        game.Press(Key.G);
        game.Click("Shop/Tabs/Supplies");
        game.Click("Shop/Entry1/Buy");
        game.Click("Boxes/OpenOne");
        game.Press(Key.Escape);
        game.UntilText("In the box: ", seconds: 2);
    }

    [Fact]
    public void Offers_and_supplies_are_filed_and_sorted()
    {
        game.WalkIn();
        var reply = new LoginResponse();
        reply.exechangeList.AddRange([
            new() { id = 1, goodsType = 1, isLottery = 1, group = 4 }, new() { id = 2, goodsType = 1, isLottery = 1, group = 4 }, new() { id = 3, goodsType = 1, isLottery = 1 },
            new() { id = 4, goodsType = 3, order = 9, best = 1 }, new() { id = 5, goodsType = 3, order = 1 }, new() { id = 6, goodsType = 3, order = 2 },
            new() { id = 6, goodsType = 3, order = 0 }]);
        reply.payInfoList.AddRange([Record(1, 6211, (Box, 3)), Record(2, 0, (6202, 20)), Record(3, 0, (Staff, 80), (404, 1), (1702, 125)), Record(4, 0, (Box, 1))]);
        Shop.m_ShopDoubleDiamondList = [4];
        Shop.LoginReceive(reply);
        Assert.Equal([1, 4, 5, 6], Shop.m_TotalItemMap.Keys.Order());
        Assert.Equal([1, 2], Shop.m_OpenBoxInfoMap[4]);
        Assert.Equal([5, 6, 4], Shop.m_MoneyItemMap.Select(offer => offer.id));
        Assert.Equal([(Box, 3), (6202, 20), (Staff, 1)], Shop.m_ShopSupplyList.Take(3).Select(supply => (supply.m_PackItem.m_ItemID, supply.m_PackItem.m_ItemCount)));
        Assert.Equal([25, 100], Shop.m_ShopSupplyList.Skip(3).Select(supply => supply.m_PackItem.m_ItemCount).Order());
        Assert.Equal("1", Shop.m_HaveBoxNumMap[1].m_OrderID);
        Assert.Equal(2, game.TakeFaults().Length);
        Shop.LoginReceive(new());
        Assert.Empty(Shop.m_HaveBoxNumMap);

        Assert.Equal(["a", "b", "a"], new[] { 50, 100, 5000 }.Select(amount => ShopItemMgr.IconFor(amount, "100,a;500,b;1000,c")));
        Assert.Equal("", ShopItemMgr.IconFor(5000, "broken;500,b"));
        game.UntilFault("DiamondsIcon");
    }

    static PayInfo Record(int time, int offer, params (int Item, int Count)[] items)
    {
        var record = new PayInfo { orderId = $"{time}", createTime = time, exchangeId = offer };
        record.items.AddRange(items.Select(one => new ItemSpec { itemId = one.Item, itemCount = one.Count }));
        return record;
    }

    [Fact]
    public void The_tabs_stay_under_the_mouse_when_the_list_below_them_gets_shorter()
    {
        game.WalkIn();
        Screen.Resize(1440, 1080);
        Wait(7);
        PanelManager.CheckShow(Mox.GUI.PanelId.SHOP_MAIN, "Supplies");
        game.Find("Shop/Tabs");
        game.Play(0.5);
        var (tabs, height) = (game.Find("Shop/Tabs").Transform.Position, Height());
        game.Click("Shop/Entry1/Buy");
        Wait(2);
        game.Play(0.5);
        Assert.True(Height() < height - 50);
        Assert.Equal(tabs.Y, game.Find("Shop/Tabs").Transform.Position.Y, 0.01f);
        // None of these can really be taken.
        Assert.NotEmpty(game.TakeFaults());

        int Height() => game.Find("Shop/Window").GetComponent<Widget>()!.Height;

        static void Wait(int supplies)
        {
            var list = new PayInfoList();
            list.payInfoList.AddRange(Enumerable.Range(1, supplies).Select(i => Record(i, 0, (Wood, i))));
            Shop.ReceiveUpdateSupply(list);
        }
    }

    [Fact]
    public void A_countdown_stopped_and_restarted_in_one_frame_goes_on_and_a_long_frame_misses_no_end()
    {
        game.WalkIn();
        var (gift, first) = (PushGiftMgr.Instance, PushGiftMgr.Instance.ExchangeId);
        var told = Heard(EventConstants.MESSAGE_PUSH_GIFT_STATE);
        gift.EndTime = 0;
        gift.EndTime = Now + 3725;
        game.Play(2.1);
        Assert.Equal(["00:00:00", "01:02:05"], told[..2]);
        Assert.Equal(4, told.Distinct().Count());
        Assert.Equal(4, told.Count);
        game.Frame(2 * Day + 5);
        game.Until("the next offer", () => gift.CanShowGift() && gift.ExchangeId != first);
        Assert.False(NewerGiftMgr.Instance.CanShowGift());
    }

    [Fact]
    public void After_an_offer_has_been_bought_the_next_one_comes()
    {
        game.WalkIn();
        var (gift, first) = (PushGiftMgr.Instance, PushGiftMgr.Instance.ExchangeId);
        game.OnServer((world, me) => world.Get<Server.Shop>().Deliver(me.Account, server::Jq.ConfigGen.ExchangeConfig.GetConfig((uint)first)!));
        gift.OnPayResponse(new PayResponse { result = 1, exchangeId = first });
        game.Frame(2 * Day);
        game.Until("the next offer", () => gift.CanShowGift() && gift.ExchangeId != first);
    }

    [Fact]
    public void Nothing_of_one_account_shows_under_the_next_but_a_repeated_reply_clears_nothing()
    {
        game.WalkIn();
        Shop.m_ShopDoubleDiamondList.Add(1);
        Shop.ClickCell(1);
        LogInAs((long)Data.myId);
        Assert.Equal((true, true, true, true, true, false), State());
        LogInAs(77);
        Assert.Equal((false, false, false, false, false, true), State());

        // A reply without any offer, so that nothing is merely overwritten.
        void LogInAs(long uid)
        {
            var reply = new LoginResponse { gameUid = uid, serverTime = Now, profile = Data.myProfile };
            reply.userHeroList.Add(HeroMgr.Instance.MainHero!);
            ClientRequestImpl.LoginSteps(reply).Run();
        }

        static (bool, bool, bool, bool, bool, bool) State() => (Shop.IsInDoubleDiamondList(1), Shop.m_MonthlyItem != null,
            NewerGiftMgr.Instance.CanShowGift(), PushGiftMgr.Instance.CanShowGift(), LoginActMgr.Instance.CanGetGift(), Shop.IsShowCellNew(1));
    }

    [Fact]
    public void A_daily_reward_cannot_be_taken_twice_or_early_and_the_cart_shows_the_next_one()
    {
        game.WalkIn();
        var week = LoginActMgr.Instance;
        var gift = Jq.ConfigGen.SuccessiveLoginConfig.GetConfig(Jq.ConfigGen.GameConfig.SevenDaysLoginList[0])!;
        int Gifts() => game.Ask((world, me) => world.Get<Server.Bags>().Count(me, (int)gift.ItemId));
        var had = Gifts();
        week.SendGetRewardReq();
        week.SendGetRewardReq();
        UntilRefused(ClientRequestId.SEVEN_DAY_REWARD);
        Assert.Equal((1, false, true), (week.CurrentDay, week.CanGetGift(), week.CanShowLine()));
        Assert.Equal(had + gift.Num, Gifts());

        Data.SendData(new EnterRaidReq { raidId = (int)Jq.ConfigGen.RaidConfig.World }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
        week.CreateLoginActMoveLine();
        week.CreateLoginActMoveLine();
        game.Skip(Day / 2);
        game.Play(0.2);
        Assert.Single(Data.WorldLineLayer.Transform.Children, child => child.Name == "LoginActLineGo");
        var fromHome = week.HudTarget!.Transform.Position - WorldMapMgr.Instance.GetMyHomePos();
        Assert.Equal((35, 2, 35), ((int)fromHome.X, (int)MathF.Round(fromHome.Y), (int)fromHome.Z));
        game.Skip(5.5 * Day);
        game.Play(0.2);
        Assert.Equal((null, 7, true), (week.HudTarget, week.GetCanGetDayCount(), week.CanGetGift()));
    }

    [Fact]
    public void The_hero_is_protected_during_the_greetings_and_a_disconnection_does_not_end_them()
    {
        game.WalkIn();
        Assert.False(IsSheltered());
        game.Restart(Day);
        game.LogIn();
        game.Find("Welcome/Window");
        Assert.True(IsSheltered());
        AssertNoBlow();
        game.LogInAgain();
        game.Find("SevenDays/Window");
        Assert.Null(Scenes.Find("BagButton"));
        game.CloseGreetings();
        game.Find("BagButton");
        Assert.False(IsSheltered());
        // The greetings come only once per run, so now only time ends the protection.
        game.LogInAgain();
        Assert.True(IsSheltered());
        game.Skip(121);
        Assert.False(IsSheltered());

        bool IsSheltered() => game.Ask((world, me) => world.Get<Server.Shelter>().Covers(me));

        // A blow that costs the hero nothing isn't shown either.
        void AssertNoBlow()
        {
            var shambler = server::Jq.ConfigGen.EnemyConfig.GetConfig(10700001)!;
            var foe = game.Ask((world, me) => world.Get<Server.Creatures>().Add(me.Place, shambler, me.Position + Vector2.UnitX));
            game.Until("a foe", () => Data.GetPlayerUnit((ulong)foe.Id) is { CanUseRes: true });
            Assert.Null(ZrServerScriptAuto.ConfigScriptAuto._.Attack(1, 0, Data.GetPlayerUnit((ulong)foe.Id), Data.myPlayerUnit, shambler.CommonAttack, 0));
            game.OnServer((world, _) => world.Get<Server.Fights>().Kill(foe, 0, null));
        }
    }

    [Fact]
    public void An_advert_pays_once_an_hour_and_a_refusal_does_not_unlock_the_next()
    {
        game.WalkIn();
        game.OnServer((_, me) => me.Account.Saved<Server.Watched>().NextAt = Now + 60);
        GoogleMobileAdsScript.Instance!.UserOptToWatchAd();
        UntilRefused(ClientRequestId.CMD_GET_ADS_REWARD);
        Assert.Equal((2, 0), (GoogleMobileAdsScript.Instance.GetAdsBtnState(), Data.GetTotalGold()));
        game.Skip(301);
        GoogleMobileAdsScript.Instance.UserOptToWatchAd();
        game.Until("the reward", () => Data.GetTotalGold() == 20);
        game.Restart(3000);
        game.WalkIn();
        Assert.InRange(GoogleMobileAdsScript.Instance.NextFreeTimestamp - Now, 570, 600);
    }

    [Fact]
    public void Only_a_player_who_is_waiting_for_an_advert_is_told_how_its_loading_ended()
    {
        game.WalkIn();
        var (here, adverts) = (Data.loginIP, GoogleMobileAdsScript.Instance!);
        BreakOff();
        Assert.False(IsTold());
        Data.loginIP = "192.0.2.1";
        BreakOff();
        Assert.False(IsTold());
        adverts.UserOptToWatchAd();
        game.UntilText("No ads are currently available", seconds: 1);
        Data.loginIP = here;
        adverts.UserOptToWatchAd();
        game.UntilText("Ads load sucess!", seconds: 1);

        void BreakOff()
        {
            adverts.UserOptToWatchAd();
            game.Play(1);
            game.Press(Key.Escape);
            game.Play(0.5);
        }

        static bool IsTold() => Scenes.FindAll<Mox.GUI.BubbleMsg.BubbleMsg>().Exists(notice => notice.label?.Text.Contains("ads", StringComparison.OrdinalIgnoreCase) == true);
    }

    [Fact]
    public void A_player_who_cannot_pay_is_led_to_the_gold_offers()
    {
        WalkInWith(3);
        PanelManager.CheckShow(Mox.GUI.PanelId.SHOP_MAIN);
        game.Click("Shop/Entry4/Buy");
        game.Find("Boxes");
        Driving.Driver.Lua($"require('Mox/GUI/Shop/Wares').Buy({StaffOffer})");
        game.UntilText("You have 3.", "MessageBox");
        game.Play(0.6);
        game.Press(Key.E);
        game.UntilText("Sack of gold", "Shop");
        game.Reach("Shop/Entry1/Buy");
    }
}
