extern alias server;
using System.Linq;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.Network;
using Mox.Gather;
using Mox.Units.Npc;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.WorldMap;

/// <summary>The basket in front of a home.</summary>
public sealed class GuestTests : PlayedTests
{
    const long Neighbour = 2;
    const uint HoneyCake = 1922, Bert = 101, MaraAtHome = 14900002;

    static GatherNpc? Gift => GameMgr.Instance.NpcMgr.FindMgr.OfType<GatherNpc>().FirstOrDefault();

    int Cakes => game.Ask((world, me) => world.Get<Bags>().Count(me, (int)HoneyCake));

    void Enter(uint raid)
    {
        Data.SendData(new EnterRaidReq { raidId = (int)raid }, ClientRequestId.SCENE_ENTER_RAID);
        game.UntilHome();
    }

    void GoHome() => Enter(RaidConfig.Home);

    void TakeGift(int cakesThen)
    {
        game.StandAt(Gift!.LocalPosition + Vector3.UnitX);
        game.Play(0.5);
        Gift!.OnHit();
        game.Until("the cake", () => Cakes == cakesThen);
    }

    [Fact]
    public void A_beginner_without_neighbours_visits_the_guide_who_gives_way_to_players()
    {
        game.Prepare("""{ "Saved": { "Guide": { "Step": 1 } } }""");
        game.WalkIn();
        Assert.Equal(("Mara", ""), (NameAt(RaidConfig.neighbor1), NameAt(RaidConfig.neighbor2)));
        game.TravelTo(RaidConfig.neighbor1);
        Assert.Null(GameMgr.Instance.NpcMgr.FindMgr[Bert]);
        game.TalkTo(MaraAtHome);
        game.UntilText("Welcome to my house!", "Dialog");
        game.ReadOn();
        TakeGift(cakesThen: 2);

        // Ben takes her plot while the player is on the map, which shows her there until it is built again.
        Enter(RaidConfig.World);
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ben" });
        Enter(RaidConfig.neighbor1);
        game.LogInAgain();
        Assert.Equal(("Mara", Neighbors.Mara), (NameAt(RaidConfig.neighbor1), game.Ask((_, me) => me.Place.Owner)));
        Enter(RaidConfig.World);
        Assert.Equal(("Ben", "Mara"), (NameAt(RaidConfig.neighbor1), NameAt(RaidConfig.neighbor2)));
        Enter(RaidConfig.neighbor2);
        Assert.Equal(Neighbors.Mara, game.Ask((_, me) => me.Place.Owner));

        // Another player's home takes the last plot on the map, while the hero is in Mara's.
        game.Server.PatchAccount(Neighbour + 1, new() { ["Name"] = "Cora" });
        Enter(RaidConfig.World);
        Assert.Equal("Cora", NameAt(RaidConfig.neighbor2));
        Enter(RaidConfig.neighbor2);
        Assert.Equal(Neighbors.Mara, game.Ask((_, me) => me.Place.Owner));

        static string NameAt(uint raid) => Mox.Manager.WorldMapMgr.Instance.GetNeighborName(raid);
    }

    [Fact]
    public void A_players_home_looks_the_same_to_his_guests_and_only_Maras_looks_different()
    {
        game.Prepare("""{ "Saved": { "Guide": { "Step": 1 } } }""");
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ben" });
        game.WalkIn();
        Assert.False(IsMaras());
        game.TravelTo(RaidConfig.neighbor1);
        Assert.False(IsMaras());
        GoHome();
        game.TravelTo(RaidConfig.neighbor2);
        Assert.True(IsMaras());

        static bool IsMaras() => Scenes.FindAll<Mox.Build.HomeOf>().Single(look => look.Name is "Mara's" or "player's").Mara;
    }

    [Fact]
    public void A_click_on_the_basket_from_afar_takes_what_is_in_it()
    {
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ben" });
        game.WalkIn();
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        var basket = Scenes.FindAll<Remark>().Find(static remark => Vector3.Distance(remark.Transform.Position, Gift!.LocalPosition) < 0.5f)!.Transform.Position;
        game.StandAt(basket + new Vector3(-1, 0, 6));
        game.Play(1);
        game.Click(basket + new Vector3(0.42f, 0.1f, 0));
        game.Until("the cakes", () => Cakes == 2);
    }

    [Fact]
    public void An_empty_basket_says_so_even_with_the_neighbours_bush_nearby()
    {
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ben" });
        game.WalkIn();
        game.TravelTo(RaidConfig.neighbor1);
        game.Click("MessageBox/Yes");
        game.StandAt(Gift!.LocalPosition + Vector3.UnitZ * 4);
        game.WalkTo(Gift!.LocalPosition, 2);
        game.Play(0.5);
        game.Press(Key.E);
        game.Until("the cakes", () => Cakes == 2);
        game.Play(1);
        game.Press(Key.E);
        game.UntilText("Nothing in it worth taking", seconds: 0.5);
    }

    [Fact]
    public void A_guest_gets_something_once_a_day_and_leaves_as_much_for_the_owner()
    {
        game.Server.PatchAccount(Neighbour, new() { ["Name"] = "Ben" });
        game.WalkIn();
        Assert.Null(Gift);
        game.TravelTo(RaidConfig.neighbor1);
        TakeGift(cakesThen: 2);
        GoHome();
        game.TravelTo(RaidConfig.neighbor1);
        Assert.Null(Gift);

        game.Restart(secondsAway: 86400);
        game.WalkIn();
        TakeGift(cakesThen: 4);
        Assert.Equal(2, game.Ask((world, _) => world.FindAccount(Neighbour)!.Saved<Basket>().Gifts));

        // Two guests have been at the player's own home meanwhile, too.
        game.OnServer((_, me) => me.Account.Saved<Basket>().Gifts = 2);
        GoHome();
        TakeGift(cakesThen: 8);
        GoHome();
        Assert.Null(Gift);
    }
}
