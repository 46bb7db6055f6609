extern alias server;
using System.Threading.Tasks;
using Jq.ConfigGen;
using map;
using Mox.GUI;
using Mox.Network;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using request;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.WorldMap;

public sealed class JourneyTests : PlayedTests
{
    const int DryCreek = 23000104, QuietHollow = 23000201, Run = 1, Walk = 2, Wood = 1001;

    static WorldMapMgr Land => WorldMapMgr.Instance;
    static string Music => Mox.Engine.AudioManager.Instance.SceneSoundInstance.Keys.First();

    void Enter(uint raid)
    {
        RaidManager.Instance.TryEnterRaid(raid);
        game.UntilHome();
    }

    [Fact]
    public void Dying_on_the_White_Pass_leaves_the_hero_the_snowshoes_he_needs_to_fetch_his_things()
    {
        const int SnowShoes = 1951;
        Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare("""{ "RaidId": 23000171, "Saved": { "Bag": { "Items": "1951,1;1001,5" } } }""");
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        Assert.Equal((1, 0), game.Ask((world, me) => (world.Get<Bags>().Count(me, SnowShoes), world.Get<Bags>().Count(me, Wood))));
    }

    [Fact]
    public void Dying_in_the_Ring_costs_the_hero_none_of_his_things()
    {
        game.Prepare("""{ "RaidId": 23000181, "Saved": { "Bag": { "Items": "1001,5" } } }""");
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        Assert.Equal(5, game.Ask((world, me) => world.Get<Bags>().Count(me, Wood)));
    }

    [Fact]
    public void A_second_death_in_the_same_place_leaves_the_things_of_both_together()
    {
        game.Prepare($$"""{ "RaidId": {{QuietHollow}}, "Saved": { "Bag": { "Items": "1001,5" } } }""");
        game.WalkIn();
        game.DieAndWake();
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Wood, 3)));
        game.TravelTo(QuietHollow);
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        Assert.Equal([new ItemCount(Wood, 8)], game.Ask((world, _) => world.Saved<Remains>().Bodies.Single().Items));
    }

    /// <summary>Corin drops better things for a better hero. The shamblers of Quiet Hollow drop the same for everybody.</summary>
    [Theory]
    [InlineData(23000181, 10718101, 3, 1706)]
    [InlineData(23000181, 10718101, 5, 1601)]
    [InlineData(23000181, 10718101, 6, 1602)]
    [InlineData(QuietHollow, 10702002, 6, 1704)]
    public void A_dead_enemy_drops_what_belongs_to_its_rank(int place, int kind, int level, int thing)
    {
        game.Prepare($$"""{ "RaidId": {{place}}, "Hero": { "level": {{level}} } }""");
        game.WalkIn();
        game.OnServer((world, me) => world.Get<Creatures>().Bury(Creatures.In(me.Place).OfType<Creature>().First(one => one.Kind == kind), me));
        game.Until("the loot", () => Scenes.FindAll<Mox.Loot.DroppedItem>().Any(item => item.TemplateId == thing));
    }

    [Fact]
    public void The_hero_finds_the_way_out_and_home_again()
    {
        game.WalkIn();
        Assert.Equal("music_home_0", Music);
        RaidManager.Instance.TryEnterRaid(DryCreek);
        Enter(RaidConfig.World);
        Assert.Equal("music_world_0", Music);
        var creek = Land.GetWorldCityById(DryCreek)!;
        Assert.Equal($"CITY_TYPE_PLAYER_{Data.myId}", Land.GetCurrentCityName());
        Assert.Null(Land.GetWorldCityById((int)RaidConfig.neighbor1));

        // The first try only warns of other players, even if it was a double click.
        Land.BeginGoToRaid(creek.Name, Walk);
        Land.BeginGoToRaid(creek.Name, Walk);
        game.Until("the warning", () => PanelManager.IsPanelOpened(PanelId.PVP_RAID_TIP));
        PanelManager.Close(PanelId.PVP_RAID_TIP);
        Assert.Equal(-1, Land.GetWorldMoveTargetID());
        game.Server.MarchPace = double.PositiveInfinity;
        Land.BeginGoToRaid(creek.Name, Walk);
        game.Until("the arrival on the map", () => Data.LastRaidId == DryCreek);
        Assert.Equal(creek.Name, Land.GetCurrentCityName());
        Enter(DryCreek);
        Assert.True(Data.IsInPvpRaid);
        Assert.Equal("music_field_0", Music);
        Assert.Null(Land.GetWorldCityById(DryCreek));
        Enter(RaidConfig.Home);
        game.Until("a body", () => Data.myPlayerUnit!.CanUseRes);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public void A_place_is_cleared_by_killing_everybody_who_lives_there_not_one_enemy_again_and_again()
    {
        game.WalkIn();
        game.TravelTo(QuietHollow);
        Assert.NotEqual(7, StarsAfter(row => row.IsBoss == 0));
        Assert.Equal(7, StarsAfter(row => row.IsBoss != 0));

        int StarsAfter(Func<server::Jq.ConfigGen.EnemyConfig, bool> falls) => game.Ask((world, me) =>
        {
            var kinds = Creatures.Of(server::Jq.ConfigGen.RaidConfig.GetConfig(QuietHollow)!).Where(row => !row.IsHarmless && falls(row));
            foreach (var row in kinds.ToArray())
                for (var i = 0; i < 20; i++) world.Announce(new EnemyKilled(me, (int)row.Id, 0, default));
            var scene = new server::map.S2C_sceneInfo();
            world.Get<Explorations>().BeforeScene(me, scene);
            return scene.raidTracks.Single(track => track.raidId == QuietHollow).stars;
        });
    }

    [Fact]
    public void The_map_follows_the_finger_and_the_wheel_until_a_tap_selects_a_city()
    {
        game.WalkIn();
        Enter(RaidConfig.World);
        game.Until("the interface", () => Scenes.Find("WorldHud") != null && PanelManager.IsPanelOpened(PanelId.NPC_CHATDIALOG));
        PanelManager.Close(PanelId.NPC_CHATDIALOG);
        game.Play(0.5);
        var (eye, creek) = (Data.MainCamera!, Land.GetWorldCityById(DryCreek)!.cityTransform!);
        Vector2 OnScreen(Vector3 place) => eye.WorldToScreen(place) is var at ? new Vector2(at.X, at.Y) : default;

        var (from, pull) = (OnScreen(creek.Position), new Vector2(-300, -90));
        Touches.Feed(0, TouchPhase.Start, from);
        for (var step = 1; step <= 5; step++)
        {
            game.Play(0.03);
            Touches.Feed(0, TouchPhase.Held, from + pull * step / 5);
        }
        game.Play(0.1);
        Assert.True(Vector2.Distance(from + pull, OnScreen(creek.Position)) < 2, $"{from} went to {OnScreen(creek.Position)}");
        Touches.Feed(0, TouchPhase.End, from + pull);
        game.Play(0.1);
        Assert.NotSame(creek, Scenes.Find("World_select")?.Transform.Parent);

        var view = eye.FieldOfView;
        RawInput.Wheel = 1;
        game.Play(0.1);
        Assert.Equal(view - 3, eye.FieldOfView, 2);

        Touches.Feed(0, TouchPhase.Start, OnScreen(creek.Position + Vector3.UnitY));
        game.Play(0.05);
        Touches.Feed(0, TouchPhase.End, OnScreen(creek.Position + Vector3.UnitY));
        game.Until("the frame around the city", () => Scenes.Find("World_select")?.Transform.Parent == creek);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public async Task In_a_field_other_players_and_creatures_walk_smoothly()
    {
        using var peer = await MeetInTheCreek();
        var visitor = Visitor()!;
        var creatures = Data.playerUnits.GetUnits().OfType<EnemyUnit>().Select(unit => (unit, from: unit.LocalPosition)).ToArray();

        // The visitor walks up the field at 4 m a second and reports ten times a second. He must also be seen walking in between, and never jump.
        for (var frame = 0; frame < 250; frame++)
        {
            if (frame % 5 == 0) await peer.Send(ClientRequestId.SCENE_MOVE, new C2S_moveAction { x = 2, y = -40 + frame * FrameSeconds * 4, onMove = true });
            var before = visitor.LocalPosition;
            game.Frame();
            if (frame > 150) Assert.InRange(Vector3.Distance(before, visitor.LocalPosition) / FrameSeconds, 2, 6);
        }
        game.Until("a walking creature", () => creatures.Any(c => Vector3.Distance(c.from, c.unit.LocalPosition) > 1));

        peer.Dispose();
        game.Until("the visitor to be gone", () => Visitor() == null);
        Assert.Empty(game.TakeFaults());
    }

    [Fact]
    public async Task The_weapon_in_another_players_hand_is_visible_and_so_is_a_change_of_it()
    {
        using var peer = await MeetInTheCreek();
        var other = Visitor()!;
        int Held() => other.weaponObj!.Transform.Children.Count(weapon => weapon.Object.ActiveSelf);
        Assert.Equal(1, Held());
        var hero = other.userHeroData!;
        await peer.Send(ClientRequestId.TAKEOFF_EQUIPMENT, new EquipReq { heroId = hero.heroId, position = 6, equipmentId = hero.equipSlot6 });
        game.Until("empty hands", () => Held() == 0);
    }

    static PlayerUnit? Visitor() => Data.playerUnits.GetUnits().OfType<PlayerUnit>().FirstOrDefault(unit => unit != Data.myPlayerUnit && unit.CanUseRes);

    async Task<Peer> MeetInTheCreek()
    {
        game.WalkIn();
        game.TravelTo(DryCreek);
        var peer = await Visit();
        game.Until("the visitor", () => Visitor() != null);
        return peer;
    }

    /// <summary>Another player's client makes the same journey.</summary>
    async Task<Peer> Visit()
    {
        var peer = await Peer.Enter(game.Server.Port, 50);
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = (int)RaidConfig.World });
        await peer.Send(ClientRequestId.SCENE_MOVE_TO_RAID, new WorldMoveReq { toRaidId = DryCreek, toRaidType = Run });
        await peer.Send(ClientRequestId.SCENE_ENTER_RAID, new EnterRaidReq { raidId = DryCreek });
        S2C_sceneInfo scene;
        do scene = await peer.Expect<S2C_sceneInfo>(ServerPushId.ENTER_SCENE); while (scene.raidId != DryCreek);
        await peer.Send(ClientRequestId.SCENE_READY, new C2S_ready { raidId = DryCreek });
        return peer;
    }
}
