using Mox.Engine;
using Mox.GUI.HUD;

namespace Nerrin.Client.Tests.Hud;

public sealed class MiniMapTests : PlayedTests
{
    const uint QuietHollow = 23000201;

    Chart Map => game.Find("MiniMap/Land/Chart").GetComponent<Chart>()!;

    [Fact]
    public void An_enemy_is_on_the_minimap_only_while_he_can_be_seen_anyway()
    {
        EnterHollow();
        game.Until("an enemy on the map", () => Map.Find("MapFoe") != null);
        var behindTheCamera = Driver.Hero.LocalPosition - Driver.Data.MainCamera!.Transform.Forward with { Y = 0 } * 17;
        foreach (var enemy in PlayedGame.Data.playerUnits.GetUnits().OfType<EnemyUnit>()) enemy.LocalPosition = behindTheCamera;
        Map.GetComponent<MiniMap>()!.FrameStep();
        Assert.Null(Map.Find("MapFoe"));
    }

    [Fact]
    public void The_minimap_allocates_nothing_during_a_fight()
    {
        EnterHollow();
        game.Until("an enemy on the map", () => Map.Find("MapFoe") != null);
        var map = Map.GetComponent<MiniMap>()!;
        var least = long.MaxValue;
        for (var round = 0; round < 6; round++)
        {
            var before = GC.GetAllocatedBytesForCurrentThread();
            for (var i = 0; i < 20; i++) map.FrameStep();
            least = Math.Min(least, GC.GetAllocatedBytesForCurrentThread() - before);
        }
        Assert.Equal(0, least);
    }

    [Fact]
    public void Home_shows_its_walls_and_a_folded_minimap_stays_folded()
    {
        game.WalkIn();
        game.Until("the walls on the map", () => Map.Find("MapWall") != null && Map.Find("MapDoor") != null);
        game.Click("MiniMap/Fold");
        game.Restart();
        game.WalkIn();
        game.Find("MiniMap/Unfold");
        Assert.False(game.Find("MiniMap").Transform.FindChild("Land")!.Object.ActiveSelf);
    }

    [Fact]
    public void A_click_outside_the_minimaps_round_edge_reaches_the_world()
    {
        game.WalkIn();
        var (middle, corner) = (game.Reach("MiniMap/Land"), ScreenArea.Of(Map.Transform, Map.Rectangle.Min, Map.Rectangle.Max).Low);
        Assert.Equal("Land", WidgetEvents.Hit(middle)?.Name);
        Assert.Equal("Land", WidgetEvents.Hit(middle with { Y = corner.Y + 2 })?.Name);
        Assert.Null(WidgetEvents.Hit(corner + new Vector2(2)));
    }

    [Fact]
    public void The_large_map_explains_the_sign_of_every_resource()
    {
        game.WalkIn();
        game.Click("MiniMap/Land");
        var told = game.Find("Meanings").GetComponentsInChildren<Sprite>().Select(sign => sign.SpriteName).ToHashSet();
        Assert.Superset(Jq.ConfigGen.GatherConfig.All.Select(row => row.MiniMapIcon).OfType<string>().Where(icon => icon != "").ToHashSet(), told);
    }

    [Fact]
    public void The_minimap_never_shows_the_place_that_the_hero_has_left()
    {
        EnterHollow();
        var left = Map.Source;
        Enter(Jq.ConfigGen.RaidConfig.World);
        game.Until("the way home", () => Scenes.Find("MiniMap") == null);
        game.UntilHome();
        Enter(Jq.ConfigGen.RaidConfig.Home);
        game.Until("the map", () => Scenes.Find("MiniMap/Land/Chart") != null);
        Assert.NotEqual(left, Map.Source);

        static void Enter(uint place) => PlayedGame.Data.SendData(new request.EnterRaidReq { raidId = (int)place }, Mox.Network.ClientRequestId.SCENE_ENTER_RAID);
    }

    void EnterHollow()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        game.Click("MessageBox/Yes");
    }
}
