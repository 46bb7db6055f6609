extern alias server;
using Jq.ConfigGen;
using Jq.Game;
using Mox.Clan;
using Mox.Game;
using Nerrin.Client.Tests.Net;
using request;
using response;
using static Mox.Network.ClientRequestId;
using static Nerrin.Client.Tests.PlayedGame;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Social;

public sealed class ClanTests : SocialGame
{
    const int RankTooLow = 1602, InNoClan = 7103, InAClan = 7104;

    static ClanInfos Own => Clans.MyClanInfo!;
    static long[] Members => [.. Own.ClanMembersList.Select(member => member.uid)];

    void Found(string rule = "On request")
    {
        Clans.CreateClanRequest("Owls", "We hoot at night", rule);
        game.Until("the clan", () => Clans.MyClanInfo != null);
    }

    Peer Applicant(long uid)
    {
        var peer = Other(uid);
        Send(peer, CLAN_APPLY, new ClanReq { value = Own.clanId });
        return peer;
    }

    /// <summary>Somebody else creates a clan that is open to all, and the player joins it.</summary>
    Peer JoinOthers()
    {
        var president = Other(50);
        Send(president, CLAN_CREATE, new ClanReq { clanName = "[ff0000]Reds" });
        game.Click("ClanButton");
        game.Click("ClanSearch/Entry1/Apply");
        game.UntilText("You joined [[ff0000]Reds");
        game.Click("ClanHall/Close");
        return president;
    }

    [Fact]
    public void The_leader_answers_requests_and_edits_the_page_and_everything_survives_a_restart()
    {
        Found();
        Assert.Equal(150 - (int)GameConfig.ClanCreateDiamond, Data.GetTotalGold());
        var refused = Applicant(50);
        foreach (var uid in new[] { 51, 52 }) Applicant(uid);
        Send(refused, CLAN_APPLY, new ClanReq { value = Own.clanId });
        Assert.Equal(3, Own.ApplyMembersList.Count);

        game.Click("ClanButton");
        game.Click("People/Entry1/Refuse");
        game.Click("ClanHall/ApproveAll");
        game.Until("the members", () => Members is [_, 51, 52]);
        Assert.Equal("Owls", Wait(() => refused.Expect<common.TitleAndContent>(Mox.Network.ServerPushId.USER_CLAN_REFUSE)).content);
        Applicant(53);
        game.Click("ClanHall/RefuseAll");
        game.Until("the list to be empty", () => Own.ApplyMembersList.Count == 0);
        Applicant(54);
        game.Click("ClanHall/Settings");
        game.UntilText("We hoot at night", "ClanHall/Introduction");
        game.Click("ClanHall/Introduction");
        game.Type("!");
        game.Click("Rule/Open to all");
        // Unsaved text survives a step and a blow.
        game.Press(Key.W);
        Mox.Manager.Unasked.YieldToFight();
        game.Play(0.5);
        game.Click("ClanHall/Save");
        Chat.SendCountryMessage("for us only", 1);
        game.Play(0.2);

        game.Restart();
        game.WalkIn();
        Assert.Equal(("We hoot at night!", ClanEntryMode.DirectEntry, 3, 1), (Own.clanIntroduce, Own.entryMode, Own.curMemberCount, Own.ApplyMembersList.Count));
        Assert.Equal("for us only", Assert.Single(Chat.All_Aliance_ChatData).Message);
        Assert.Empty(Chat.All_Country_ChatData);
        Clans.DismissClanRequest();
        game.UntilText("Owls was disbanded");
        Assert.Empty(game.Ask((world, _) => world.Saved<Server.ClanRoll>().Clans));
    }

    [Fact]
    public void The_server_checks_rank_membership_and_names()
    {
        Found("Open to all");
        var (member, outsider) = (Applicant(50), Other(51));
        var me = new ClanReq { uid = (long)Data.myId, value = 1, clanDesc = "ours now" };
        foreach (var command in new[] { CLAN_APPROVAL, CLAN_KICK, CLAN_MOD_DESC, CLAN_MOD_JT, CLAN_DISMISS, CLAN_REFUSE_APPLY, CLAN_APPROVAL_ALL, CLAN_REFUSE_APPLY_ALL })
            Assert.Equal((RankTooLow, InNoClan), (Refused(member, command, me), Refused(outsider, command, me)));
        foreach (var command in new[] { CLAN_QUIT, CLAN_GET_REWARD }) Assert.Equal(InNoClan, Refused(outsider, command, me));
        Assert.Equal(InNoClan, Refused(outsider, CLAN_CHAT_REQ_MSG, new StringParam { param = "psst" }));
        Assert.Equal(InAClan, Refused(member, CLAN_CREATE, new ClanReq { clanName = "Second" }));
        Assert.Equal(InAClan, Refused(member, CLAN_APPLY, me));
        Assert.Equal([500, 501, 7102, 7102], new[] { " owls", new string('x', 21), "\n", "\u3164" }.Select(name => Refused(outsider, CLAN_CREATE, new ClanReq { clanName = name })));
        Assert.Equal(150, game.Ask((world, _) => world.FindAccount(51)!.Saved<Server.Bag>().FreeGold));
        Assert.Equal(("We hoot at night", 2), (Own.clanIntroduce, Own.curMemberCount));
    }

    [Fact]
    public void The_player_becomes_leader_when_the_old_one_leaves()
    {
        var president = JoinOthers();
        Assert.False(Clans.IsMyselfPresident());
        Send(president, CLAN_QUIT, new ClanReq());
        Assert.True(Clans.IsMyselfPresident());
        Assert.Equal([(long)Data.myId], Members);
    }

    [Fact]
    public void A_player_thrown_out_while_disconnected_learns_of_it_and_loses_the_clan_chat()
    {
        var president = JoinOthers();
        Say(president, "behave", CLAN_CHAT_REQ_MSG);
        Assert.Single(Chat.All_Aliance_ChatData);
        var heard = Hear(6133, 6137);
        game.Server.Drop(Data.LoginUid);
        Send(president, CLAN_KICK, new ClanReq { uid = Data.LoginUid });
        game.UntilHome();
        Assert.Null(Clans.MyClanInfo);
        Assert.Empty(Chat.All_Aliance_ChatData);
        Assert.Equal(["6133", "6137"], heard);
    }

    [Fact]
    public void The_clan_reward_comes_once_a_day_whatever_the_clan()
    {
        JoinOthers();
        var before = Planks();
        game.Click("ClanButton");
        game.Click("ClanHall/Take");
        game.UntilText("Next one in 11:59:", "Countdown");
        Clans.QuitClanRequest();
        game.Until("the hero to leave the clan", () => Clans.MyClanInfo == null);
        Found();
        Assert.True(Clans.HaveGetClanReward);
        Data.SendData(new ClanReq(), CLAN_GET_REWARD);
        game.UntilFault("7108");
        Assert.Equal(before + 4, Planks());
        game.Skip(12 * 3600);
        game.Until("the next reward", () => !Clans.HaveGetClanReward);

        static int Planks() => PlayerItemManager.Instance.GetItem(1703)?.m_ItemTotalCount ?? 0;
    }

    [Fact]
    public void The_clan_reward_is_announced_only_when_the_bag_has_room_for_it()
    {
        const string Arrived = "Your clan reward is in your bag";
        JoinOthers();
        var junk = game.Ask((world, me) => Server.Goods.Of(2701, (int)(Server.Bags.Slots(me.Hero) - world.Get<Server.Bags>().SlotsTaken(me))));
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, junk));
        game.Click("ClanButton");
        game.Click("ClanHall/Take");
        game.UntilText("Your bag is full");
        Assert.DoesNotContain(Scenes.FindAll<Label>(), label => label.Text == Arrived);
        game.TakeFaults();
        game.OnServer((world, me) => world.Get<Server.Bags>().Pay(me, junk));
        game.Click("ClanHall/Take");
        game.UntilText(Arrived);
    }

    [Fact]
    public void A_countdown_that_ends_and_restarts_in_one_frame_goes_on()
    {
        var (heard, now) = (Hear(6145), (int)Data.GetClientSeconds());
        Clans.OnReceiveClanRewardGetState([1]);
        Clans.OnReceiveClanRewardGetState([1, now - 5]);
        Clans.OnReceiveClanRewardGetState([2, now + 25 * 3600 + 30]);
        game.Play(2.1);
        Assert.Equal(["6145", "6145:25:00", "6145:25:00", "6145:25:00"], heard.Select(told => told.Length > 10 ? told[..10] : told));
        Assert.True(Clans.HaveGetClanReward);
    }

    [Fact]
    public void The_search_window_loads_more_clans_and_finds_one_by_name()
    {
        for (var uid = 50; uid < 72; uid++) Send(Other(uid), CLAN_CREATE, new ClanReq { clanName = uid == 71 ? "Last owls" : $"Clan {uid}" });
        game.Click("ClanButton");
        game.Click("ClanSearch/More");
        game.Until("the second page", () => Clans.ApplyClanList.Count == 22);

        game.Click("ClanSearch/Sought");
        game.Type(" OWLS ");
        game.Click("ClanSearch/Search");
        game.Until("the one clan", () => Clans.ApplyClanList is [{ clanName: "Last owls" }]);
        game.Click("ClanSearch/Entry1/Apply");
        game.UntilText("Last owls", "ClanHall");
    }

    [Fact]
    public void Only_a_first_page_or_the_next_one_is_accepted()
    {
        var heard = Hear(6125);
        foreach (var (page, ids) in new (int, int[])[] { (1, [1]), (0, [2]), (1, [3]), (3, [4]), (2, []), (2, [5, 6]) })
        {
            var list = new ClanListResp { page = page };
            list.clan.AddRange(ids.Select(id => new ClanResp { clanId = id, joinType = 2 }));
            Clans.OnReceiveApplyClanList(list);
        }
        Assert.Equal([3, 5, 6], Clans.ApplyClanList.Select(clan => clan.clanId));
        Assert.Equal(ClanEntryMode.DirectEntry, Clans.ApplyClanList[0].entryMode);
        Assert.Equal(["6125:1", "6125:0", "6125:1", "6125:2"], heard);
    }

    [Fact]
    public void Creating_a_clan_without_the_price_sends_no_request()
    {
        Clans.CreateClanRequest("", "", "");
        game.UntilText("The clan needs a name");
        Data.myProfile!.freeGold = (int)GameConfig.ClanCreateDiamond - 1;
        Clans.CreateClanRequest("Owls", "", "");
        game.UntilText("Open the shop?");
        game.Click("Window/Yes");
        game.Until("the shop", () => PanelManager.IsPanelOpened(Mox.GUI.PanelId.SHOP_MAIN));
        var (type, item) = (GameConfig.ClanCreateCostType, GameConfig.ClanCreateItem);
        GameConfig.ClanCreateCostType = 2;
        foreach (var price in new[] { "1001", "wood,3", "1001,x", "1001,9999" })
        {
            GameConfig.ClanCreateItem = price;
            Clans.CreateClanRequest("Owls", "", "");
        }
        (GameConfig.ClanCreateCostType, GameConfig.ClanCreateItem) = (type, item);
        game.UntilText("Not enough: Wood");
        game.Play(0.2);
        Assert.Null(Clans.MyClanInfo);
    }

    [Fact]
    public void Nothing_of_a_clan_shows_under_the_next_account()
    {
        var president = JoinOthers();
        Say(president, "a secret", CLAN_CHAT_REQ_MSG);
        var ticks = Hear(6145);
        Data.ClearConnect();
        Data.UpdateCacheUid(77);
        game.WalkIn();
        Assert.Equal(77UL, Data.myId);
        Assert.Null(Clans.MyClanInfo);
        Assert.Empty(Clans.ApplyClanList);
        Assert.Empty(Chat.All_Aliance_ChatData);
        ticks.Clear();
        game.Play(2);
        Assert.Empty(ticks);
    }

    [Fact]
    public void Each_ranking_has_its_own_order_and_is_forgotten_with_the_scene()
    {
        // Both have the same level. The older account would come first if experience didn't count.
        game.Server.PatchAccount(50, new() { ["Hero"] = new System.Text.Json.Nodes.JsonObject { ["level"] = 4 } });
        game.Server.PatchAccount(51, new() { ["Name"] = "[ff0000]Old", ["Hero"] = new System.Text.Json.Nodes.JsonObject { ["level"] = 4, ["heroExp"] = 9 } });
        game.OnServer((world, me) => me.Account.Saved<Server.DuelRecord>().Won = 2);
        game.Click("RankingsButton");
        game.UntilText("[ff0000]Old", "Rankings/Entry1");
        game.UntilText("You're number 3 of 3");
        game.Click("Rankings/Strength");
        game.UntilText($"{HeroMgr.Instance.MainHero!.Strength}", "Rankings/Entry3");
        game.Click("Rankings/Duels");
        game.UntilText("2 won", "Rankings/Entry1");

        var store = RankManager.Instance;
        store.UpdatePlayerInfoList(4, [new RankPlayer(), null, new RankMember()]);
        Assert.Equal((1, 2), (store.GetPlayerInfos(4)!.Count, game.TakeFaults().Length));
        game.LogInAgain();
        Assert.Equal((null, null, 3u, true), (store.GetPlayerInfos(1), store.GetPubInfo(1), store.CurrentType, store.isRankDataDirty[4]));
    }
}
