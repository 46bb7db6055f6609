extern alias server;
using PushId = server::Mox.Network.ServerPushId;
using Server = server::Nerrin.Server;

namespace Nerrin.Client.Tests.Net;

/// <summary>Messages that the local server rarely sends, or that only another one would.</summary>
public sealed class RarePushTests : PlayedTests
{
    [Fact]
    public void A_hero_who_claims_to_be_far_outside_the_field_is_put_back_at_its_edge()
    {
        game.WalkIn();
        var edge = game.Ask((_, me) => me.Place.Raid.Edge);
        Driver.Data.SendData(new map.C2S_moveAction { x = 2, y = -500, angle = 90 }, Mox.Network.ClientRequestId.SCENE_MOVE);
        game.Until("the hero to be at the edge", () => Vector3.Distance(Driver.Hero.LocalPosition, new Vector3(2, 0, -edge)) < 0.1f);
    }

    [Fact]
    public void A_list_of_heroes_updates_the_players_own()
    {
        game.WalkIn();
        game.OnServer((_, me) =>
        {
            me.Hero.hp = 37;
            me.Send(PushId.HERO_LIST_INFO, new server::response.UserHeroListInfo { userHeroList = { me.Hero } });
        });
        game.UntilText("37 / 100", "Hud/Condition", 0.1);
    }

    [Fact]
    public void New_contents_of_a_blueprint_box_replace_the_old_ones()
    {
        const int Box = 7;
        game.WalkIn();
        var refreshes = 0;
        EventConstants.MESSAGE_BLUE_DETAIL_REFRESH.Listen(_ => refreshes++);
        foreach (var items in (string[])["1,2;3,4", "5,6"])
            game.OnServer((_, me) => me.Send(PushId.USER_BLUEPRINT_BOX_INFO, new server::response.UserBoxItemsResp { furnitureId = Box, items = items }));
        var held = Assert.Single(HeroMgr.Instance.BPDrawingMap[Box]);
        Assert.Equal((5, 6, 2), (held.itemId, held.itemCount, refreshes));
    }

    [Fact]
    public void A_minimap_that_reports_itself_ready_is_told_of_every_piece_and_all_furniture()
    {
        game.WalkIn();
        var told = 0;
        EventConstants.ADD_FURNITURE.Listen(_ => told++);
        EventConstants.AFTER_MINI_MAP_INITED.Send();
        Assert.Equal(game.Ask((_, me) => me.Account.Saved<Server.House>() is var house ? house.Pieces.Count + house.Furniture.Count : 0), told);
    }
}
