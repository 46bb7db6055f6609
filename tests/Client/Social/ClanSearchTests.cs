extern alias server;
using request;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;
using GameConfig = server::Jq.ConfigGen.GameConfig;

namespace Nerrin.Client.Tests.Social;

/// <summary>Finding a clan among many, and the limits of a clan.</summary>
public sealed class ClanSearchTests : SocialGame
{
    const int IsFull = 7105, TooMany = 7106, NoBanner = 7109;

    /// <summary>Creates "Clan 1" and so on, each with that many members and open requests, all from players who are away.</summary>
    void Fill(int clans, int members = 1, int requests = 0) => game.OnServer((world, _) =>
    {
        var (roll, uid) = (world.Saved<ClanRoll>(), 1000L);
        for (var i = 0; i < clans; i++)
            roll.Clans.Add(new Clan
            {
                Id = ++roll.LastClan, Name = $"Clan {roll.LastClan}", OnRequest = true,
                Members = [.. Enumerable.Range(0, members).Select(_ => new ClanSeat(uid++, 0))],
                Applications = [.. Enumerable.Range(0, requests).Select(_ => new ClanApplication(++roll.LastApplication, uid++))],
            });
    });

    [Fact]
    public void More_brings_the_next_page_and_a_search_only_what_matches()
    {
        Fill(45);
        game.Click("ClanButton");
        foreach (var listed in new[] { 40, 45 })
        {
            game.Click("ClanSearch/More");
            game.Until("a longer list", () => Clans.ApplyClanList.Count == listed);
        }
        // Only the server knows that these were all.
        game.Click("ClanSearch/More");
        game.Play(1);
        Assert.Equal((45, null), (Clans.ApplyClanList.Count, Scenes.Find("ClanSearch/More")));
        game.Scroll("ClanSearch/List", -100);
        game.UntilText("Clan 45", "ClanSearch/List");

        game.Click("ClanSearch/Sought");
        game.Type("AN 4");
        game.Press(Key.Enter);
        game.Until("a short list", () => Clans.ApplyClanList.Select(clan => clan.clanId).SequenceEqual([4, 40, 41, 42, 43, 44, 45]));
        game.Click("ClanSearch/Entry1/Apply");
        game.UntilText("Applied", "ClanSearch/Entry1");
        game.Click("ClanSearch/Sought");
        game.Type("x");
        game.Click("ClanSearch/Search");
        game.UntilText("No clans here");
    }

    [Fact]
    public void Going_back_to_the_list_shows_clans_created_in_the_meantime()
    {
        game.Click("ClanButton");
        game.UntilText("No clans here");
        game.Click("ClanSearch/New clan");
        Fill(1);
        game.Click("ClanSearch/Join");
        game.UntilText("Clan 1", "ClanSearch/List");
    }

    [Fact]
    public void A_new_clan_gets_its_whole_name_however_quickly_the_player_moves_to_the_next_field()
    {
        game.Click("ClanButton");
        game.Click("ClanSearch/New clan");
        game.Click("ClanSearch/ClanName");
        game.Play(0.6);
        game.TypeAndClick("Straw Hats", "ClanSearch/Introduction");
        game.TypeAndClick("Ahoy", "ClanSearch/Create");
        game.Until("the clan", () => Clans.MyClanInfo != null);
        Assert.Equal(("Straw Hats", "Ahoy"), (Clans.MyClanInfo!.clanName, Clans.MyClanInfo.clanIntroduce));
    }

    [Theory]
    [InlineData("Join", "Sought")]
    [InlineData("New clan", "ClanName")]
    [InlineData("New clan", "Introduction")]
    public void A_blow_leaves_a_selected_field_selected_even_before_anything_is_typed(string tab, string field)
    {
        game.Click("ClanButton");
        game.Click("ClanSearch/" + tab);
        game.Click("ClanSearch/" + field);
        game.Play(0.2);
        Mox.Manager.Unasked.YieldToFight();
        game.Play(1);
        game.Type("Ibex");
        Assert.Equal("Ibex", game.Find("ClanSearch/" + field).GetComponent<InputField>()!.Value);

        game.Press(Key.Escape);
        Assert.False(PanelManager.IsPanelOpened(Mox.GUI.PanelId.UNION_ESTABLISH_PANEL));
    }

    [Fact]
    public void Clicking_beside_the_fields_keeps_the_player_typing_and_clicking_the_other_field_moves_there()
    {
        game.Click("ClanButton");
        game.Click("ClanSearch/New clan");
        game.Click("ClanSearch/ClanName");
        game.Type("Bo");
        game.Click("ClanSearch/Title");
        game.Press(Key.B);
        game.Type("b");
        game.Click("ClanSearch/Introduction");
        game.Type("Ahoy");
        game.Click("ClanSearch/Title");
        game.Type("!");
        Assert.Equal(("Bob", "Ahoy!"), (Written("ClanName"), Written("Introduction")));
        game.Click("ClanSearch/Open to all");
        Assert.False(Keys.Typing);

        string Written(string field) => game.Find("ClanSearch/" + field).GetComponent<InputField>()!.Value;
    }

    [Theory]
    [InlineData(30, 0, 0, IsFull)]
    [InlineData(1, 20, 0, TooMany)]
    [InlineData(1, 19, 5, TooMany)]
    public void Members_and_requests_have_their_limits(int members, int requests, int accepted, int refusal)
    {
        Fill(6, members, requests);
        game.Click("ClanButton");
        game.UntilText(refusal == IsFull ? "No room" : "Apply", "ClanSearch/Entry1/Apply");
        for (var clan = 1; clan <= accepted + 1; clan++) Clans.ApplyEntryClanRequest(clan);
        game.UntilFault($"Error Code: {refusal}");
        Assert.Equal(accepted, Clans.ApplyClanList.Count(clan => clan.haveApplied));
    }

    [Fact]
    public void A_world_that_sets_no_limits_accepts_every_request_and_a_clan_name_of_any_length()
    {
        var shipped = (GameConfig.ClanNameLimit, GameConfig.ClanPlayerNumLimit, GameConfig.ClanApplyListLimit, GameConfig.PlayerClanApplyLimit);
        (GameConfig.ClanNameLimit, GameConfig.ClanPlayerNumLimit, GameConfig.ClanApplyListLimit, GameConfig.PlayerClanApplyLimit) = (0, 0, 0, 0);
        Fill(1);
        game.Click("ClanButton");
        game.Click("ClanSearch/Entry1/Apply");
        game.UntilText("Applied", "ClanSearch/Entry1");
        Clans.CreateClanRequest(new string('x', 21), "", "Open to all");
        game.Until("the clan", () => Clans.MyClanInfo != null);
        (GameConfig.ClanNameLimit, GameConfig.ClanPlayerNumLimit, GameConfig.ClanApplyListLimit, GameConfig.PlayerClanApplyLimit) = shipped;
    }

    [Fact]
    public void Approving_all_stops_when_the_clan_is_full()
    {
        Fill(1, members: 28, requests: 3);
        game.OnServer((world, me) => world.Saved<ClanRoll>().Clans[0].Members.Insert(0, new ClanSeat(me.Uid, 0)));
        game.LogInAgain();
        game.Click("ClanButton");
        game.Click("ClanHall/ApproveAll");
        game.UntilFault($"Error Code: {IsFull}");
        Assert.Equal((30, 2), (Clans.MyClanInfo!.curMemberCount, Clans.MyClanInfo.ApplyMembersList.Count));
    }

    [Fact]
    public void A_clan_cannot_be_created_without_a_banner()
    {
        Assert.True(Clans.IsUnlockClan);
        Mox.Manager.FurnitureMgr.Instance.SendTakeFurniture(9);
        game.Until("the clan to be locked", () => !Clans.IsUnlockClan);
        game.Click("ClanButton");
        game.Click("ClanSearch/New clan");
        game.UntilText("First craft a clan banner (from level 5)", "ClanSearch/NoBanner");
        PlayedGame.Data.SendData(new ClanReq { clanName = "Owls" }, CLAN_CREATE);
        game.UntilFault($"Error Code: {NoBanner}");
        Assert.Equal(150, PlayedGame.Data.GetTotalGold());
    }
}
