extern alias server;
using System.Threading.Tasks;
using common;
using Jq.ConfigGen;
using Mox;
using Mox.Gather;
using Mox.GUI;
using Mox.Engine;
using Mox.Network;
using Nerrin.Client.Tests.Net;
using request;
using server::Nerrin.Server;
using Resource = common.Resource;

namespace Nerrin.Client.Tests.Gathering;

public sealed class GatherTests : PlayedTests
{
    const int Wood = 1001, Stone = 1002, Berries = 1701, Axe = 2701, Bush = 10900801, Tree = 10900802, Crate = 10900001, DryCreek = 23000104;

    public GatherTests()
    {
        game.WalkIn();
        game.Reach("Use");
    }

    static GatherMgr Manager => GatherMgr.Instance;

    int Count(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));
    void Give(int item, int count = 1) => game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(item, count)));

    void FillBag() => game.OnServer((world, me) =>
    {
        while (world.Get<Bags>().Fits(me, Goods.Of(Stone, 100))) world.Get<Bags>().Give(me, Goods.Of(Stone, 100));
    });

    static GatherRes StandAt(string name)
    {
        var res = Driver.Resource(name);
        Driver.Hero.LocalPosition = Driver.Hero.ServerSyncPosition = res._objTransform!.Position - Vector3.UnitZ;
        Driver.Data.SyncUnitsPosBeforeSwitch();
        Manager.OnPlayerMove(Driver.Hero.LocalPosition);
        return res;
    }

    static void Send(int state, params Resource[] records)
    {
        var list = new ResourceList { state = state };
        list.list.AddRange(records);
        Manager.ParseServerData(list);
    }

    [Fact]
    public void Picking_by_hand_needs_no_tool()
    {
        const uint Picked = 1, Worked = 2;
        var servers = server::Jq.ConfigGen.GatherConfig.GetConfig(Tree)!;
        try
        {
            GatherConfig.GetConfig(Tree)!.Type = servers.Type = Picked;
            StandAt("Tree");
            game.HoldUntil(Key.E, "the wood", () => Count(Wood) > 0, 5);
        }
        finally { servers.Type = Worked; }
    }

    [Theory]
    [InlineData(0, 91)]
    [InlineData(180, 92)]
    public void The_Use_button_goes_for_what_the_hero_is_facing(float heading, long meant)
    {
        Add(91, ahead: 1.1f);
        Add(92, ahead: -0.9f);
        Driver.Hero.SetFacing(heading);
        Manager.CheckOpt(Driver.Hero.LocalPosition);
        Assert.Equal(meant, Manager.CurrentOptEntityInfo?.id);

        void Add(long id, float ahead)
        {
            var thing = new SceneObject("thing").Transform;
            thing.Position = Driver.Hero.LocalPosition + Vector3.UnitZ * ahead;
            Manager.AddSceneEntityTransform(id, thing, Usable.Vehicle, 3);
        }
    }

    /// <summary>The bush grows just behind the left wall of the house.</summary>
    [Fact]
    public void The_Use_button_ignores_what_is_behind_a_wall_but_a_click_leads_the_hero_there()
    {
        const int Id = 71;
        Send(1, new Resource { globalId = Id, configId = Bush, hp = 3, x = -2.6f, z = 2.6f });
        game.StandAt(new(-1.5f, 0, 2.6f));
        game.Play(0.5);
        Assert.NotEqual(Id, Manager.CurrentGatherId);
        Manager.GatherFromAfar(Id);
        game.Until("the work", () => Mox.Engine.Doing.Now is Mox.Engine.Gathering, 10);
        Assert.True(Driver.Hero.LocalPosition.X < -2);
        Assert.Equal(Id, Manager.CurrentGatherId);
    }

    [Fact]
    public void The_well_gives_water_and_says_when_empty_that_it_will_refill()
    {
        const int Water = 1704;
        var before = Count(Water);
        game.WalkTo(new Vector3(5, 0, -7));
        game.Play(0.5);
        var bucket = new Vector3(7.9f, 1, -5.3f);
        game.Click(bucket);
        game.Until("three flasks", () => Count(Water) == before + 3);
        game.Play(1);
        game.Click(bucket);
        game.UntilText("Nothing left for now", seconds: 1);
    }

    [Fact]
    public void A_felled_tree_leaves_a_stump_that_survives_a_restart_and_grows_back()
    {
        Give(Axe);
        System.Collections.Generic.List<object?> icons = [];
        EventConstants.PLAYER_OPT_OBJ_UPDATE.Listen(message => icons.Add(message.Body));
        var tree = StandAt("Tree").resource;
        Assert.Equal("Axe", icons[^1]);
        icons.Clear();
        game.HoldUntil(Key.E, "a fallen tree", () => tree.hp == 0);
        Assert.NotEqual(tree.globalId, Manager.CurrentGatherId);
        Assert.Contains(null, icons);
        Assert.Equal((9, 3), (Count(Wood), HeroMgr.Instance.MainHero!.heroExp));
        Assert.Equal(117, game.Ask((world, me) => world.Get<Equipment>().Find(me, Axe)!.durability));
        game.WalkTo(new Vector3(4, 0, -12));

        game.Restart();
        game.WalkIn();
        GatherRes There() => Manager.ResDicValues.Single(res => (res.resource.x, res.resource.z) == (tree.x, tree.z));
        Assert.Equal(["stump"], There()._objTransform!.FindChild("model")!.Object.GetComponentsInChildren<Renderer>().Select(part => part.Name));
        // It doesn't grow back while the hero is standing there.
        game.StandAt(new Vector3(tree.x, 0, tree.z - 1));
        game.Skip(200);
        Assert.Equal(0, There().resource.hp);
        game.WalkTo(new Vector3(4, 0, -12));
        game.Until("a new tree", () => There() is { resource.hp: 3, _objTransform: not null });
    }

    [Theory]
    [InlineData(40021)]
    [InlineData(40032)]
    public void Nothing_grows_back_in_front_of_a_door_or_a_gate(int door)
    {
        var bush = StandAt("Berry bush").resource;
        game.HoldUntil(Key.E, "an empty bush", () => bush.hp == 0);
        var (x, z) = ((int)MathF.Ceiling(bush.x / GameConfig.GridLength), (int)MathF.Ceiling(bush.z / GameConfig.GridLength));
        game.OnServer((_, me) => me.Account.Saved<House>().Pieces.Add(new() { buildingId = 900, itemId = door, x = x, z = z - 1, side = (int)Mox.Build.BUILDING_SIDE.BACK }));
        game.WalkTo(new Vector3(4, 0, -12));
        game.Skip(200);
        GatherRes There() => Manager.ResDicValues.Single(res => (res.resource.x, res.resource.z) == (bush.x, bush.z));
        Assert.Equal(0, There().resource.hp);
        game.OnServer((_, me) => me.Account.Saved<House>().Pieces.RemoveAll(piece => piece.buildingId == 900));
        game.Until("a new bush", () => There().resource.hp > 0);
    }

    [Fact]
    public void Cut_grass_grows_back_around_a_waiting_hero_but_not_through_a_floor()
    {
        const int Floor = 40001;
        var grass = CutGrassMgr.Instance;
        var patch = grass.NearestGrass(new Vector3(-3, 0, -12.4f), 10)!.Value;
        var all = grass.Patches.Count();
        string? Icon() => Scenes.Find("Hud/Use/Sign")!.GetComponent<Sprite>()!.SpriteName;
        game.StandAt(patch);
        for (var i = 0; i < 10 && grass.PatchAtHand(patch) != null; i++)
        {
            game.Press(Key.E);
            game.Play(1.5);
        }
        Assert.Null(grass.PatchAtHand(patch));
        Assert.NotEqual("Grass", Icon());
        var models = Scenes.FindAll<Mox.CutGrass.FastGrass>().Count();

        var (x, z) = ((int)MathF.Ceiling(patch.X / GameConfig.GridLength), (int)MathF.Ceiling(patch.Z / GameConfig.GridLength));
        game.OnServer((_, me) => me.Account.Saved<House>().Pieces.Add(new() { buildingId = 900, itemId = Floor, x = x, z = z }));
        game.Skip(130);
        game.Until("new grass", () => grass.PatchAtHand(patch) != null, 3);
        Assert.Null(grass.NearestGrass(patch, 0.1f));
        game.OnServer((_, me) => me.Account.Saved<House>().Pieces.RemoveAll(piece => piece.buildingId == 900));
        game.Until("all of it", () => grass.Patches.Count() == all, 3);
        Assert.Equal("Grass", Icon());
        Assert.Equal(models, Scenes.FindAll<Mox.CutGrass.FastGrass>().Count());
        game.Press(Key.E);
        game.Until("another cut", () => grass.Patches.Count() < all, 3);
    }

    [Fact]
    public void The_well_refills_even_in_front_of_a_door()
    {
        const int Door = 40021;
        Resource Well() => Manager.ResDicValues.Single(res => res.resource.Row?.Name == "Well").resource;
        game.OnServer((_, me) => me.Account.Saved<House>().Pieces.Add(new() { buildingId = 900, itemId = Door, x = 4, z = -2, side = (int)Mox.Build.BUILDING_SIDE.LEFT }));
        game.WalkTo(new Vector3(5, 0, -7));
        game.Play(0.5);
        game.Click(new Vector3(7.9f, 1, -5.3f));
        game.Until("an empty well", () => Well().hp == 0);
        game.WalkTo(new Vector3(4, 0, -12));
        game.Skip(100);
        game.Until("the water", () => Well().hp == 3);
    }

    [Fact]
    public void Getting_off_the_motorbike_beside_a_tree_lets_one_press_fell_it()
    {
        Give(Axe);
        BaseUnit? Bike() => Driver.Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);
        game.Until("a motorbike", () => Bike() is { CanUseRes: true });
        VehicleManager.Instance.SendUseOilMessage(1);
        Driver.Hero.RideOnRequest(Bike()!.Pid);
        game.Until("the hero to ride", () => Driver.Hero.IsRideOn);
        game.StandAt(Driver.Resource("Tree")._objTransform!.Position - Vector3.UnitZ * 2);
        game.Play(0.5);
        game.Press(Key.E);
        game.Until("the hero to get off", () => !Driver.Hero.IsRideOn);
        game.Play(0.5);
        Driver.Hero.SetFacing(0);
        var tree = StandAt("Tree").resource;
        Assert.Equal(tree.globalId, Manager.CurrentGatherId);
        game.HoldUntil(Key.E, "a fallen tree", () => tree.hp == 0);
    }

    /// <summary>Opening a crate takes a second and a half.</summary>
    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void An_impatient_player_opens_a_crate_as_fast_as_a_calm_one(bool clicks)
    {
        var crate = StandAt("Old Bert's tools");
        for (var i = 0; i < 6; i++)
        {
            if (clicks) game.Click(crate._objTransform!.Position + Vector3.UnitY * 0.3f);
            else game.Press(Key.E);
            game.Play(0.3);
        }
        // The crate is open, or even empty already: E takes what is in it.
        Assert.InRange(crate.resource.hp, -1, 0);
    }

    [Fact]
    public void His_body_moves_smoothly_while_he_chops_searches_and_sneaks()
    {
        Give(Axe);
        List<(float Hips, float Hand)> heights = [];
        var tree = StandAt("Tree").resource;
        game.HoldUntil(Key.E, "a fallen tree", () => Note(tree.hp == 0));
        Rest();
        var crate = StandAt("Old Bert's tools").resource;
        game.HoldUntil(Key.E, "an open crate", () => Note(crate.hp == -1));
        Rest();
        for (var i = 0; i < 2; i++)
        {
            game.HoldUntil(Key.C, "another posture", Rested());
            Rest();
        }
        Assert.InRange(heights.Zip(heights.Skip(1), (a, b) => Math.Abs(a.Hips - b.Hips)).Max(), 0, 0.08);
        Assert.InRange(heights.Zip(heights.Skip(1), (a, b) => Math.Abs(a.Hand - b.Hand)).Max(), 0, 0.4);

        bool Note(bool isOver)
        {
            heights.Add((Height("hips"), Height("hand.r")));
            return isOver;
        }

        Func<bool> Rested()
        {
            var end = Clock.Time + 0.6;
            return () => Note(Clock.Time > end);
        }

        void Rest() => game.Until("a rest", Rested());

        static float Height(string bone) => BaseUnitUtils.GetAllChild(Driver.Hero.ModelBox!.Transform).First(t => t.Name == bone).Position.Y;
    }

    [Theory]
    [InlineData(false, false)]
    [InlineData(true, true)]
    public void A_friend_stops_working_when_he_walks_on_but_not_while_he_is_still_arriving(bool isArriving, bool strikes)
    {
        const uint Pluck = 5802, Strike = 3000;
        var (bush, at) = (StandAt("Berry bush").resource, Driver.Hero.LocalPosition - Vector3.UnitZ);
        var friend = new PlayerUnit(new ClientUnitData(8, "Ann") { Type = Jq.Game.EntityType.Player, Speed = 5, position = at, job = 1 }, null, new PlayerUnitStateMachine(8));
        Driver.Data.AddPlayerUnit(8, friend);
        friend.LoadModel(1001, true);
        game.Until("his body", () => friend.CanUseRes);
        if (isArriving) friend.UpdateMoveData(true, at.X, at.Z - 1, 0);
        Manager.OnStartGatherHandler(friend, bush.globalId);
        Assert.Equal(isArriving, !friend.Stands);
        game.Play(0.6);
        Assert.True(friend.Stands && friend.AnimationControl.IsPlaying(Pluck));

        friend.UpdateMoveData(true, at.X, at.Z - 3, 0);
        game.Play(0.1);
        if (strikes) friend.AnimationControl.FadeIn(Strike);
        game.Play(0.15);
        Assert.Equal((false, strikes), (friend.AnimationControl.IsPlaying(Pluck), friend.AnimationControl.IsPlaying(Strike)));
    }

    [Fact]
    public void Repeated_early_or_distant_requests_give_nothing_extra()
    {
        var id = Driver.Resource("Tree").resource.globalId;
        Manager.SendStartGatherReq(id);
        game.UntilFault("Error Code: 1701");
        StandAt("Tree");
        Manager.SendStartGatherReq(id);
        game.UntilFault("Error Code: 1703");
        Give(Axe);
        Manager.SendGatherReq(id);
        for (var i = 0; i < 3; i++)
        {
            Manager.SendStartGatherReq(id);
            Manager.SendGatherReq(id);
        }
        game.Frame();
        Assert.Equal(0, Count(Wood));
        game.Play(2);
        Assert.Equal(3, Count(Wood));
        Assert.False(Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.GatherS));
    }

    [Fact]
    public void Every_visible_stroke_of_the_axe_counts_even_if_the_hero_fidgets()
    {
        Give(Axe);
        var tree = StandAt("Tree").resource;
        var (strokes, left) = (0, 0f);
        game.Holding(Key.E, () =>
        {
            for (var frame = 1; tree.hp > 0 && frame < 300; frame++)
            {
                if (frame % 16 == 0) game.Press(Key.W);
                else game.Frame();
                if (Manager.GatherCDTime > left + 0.05f) strokes++;
                left = Manager.GatherCDTime;
            }
        });
        Assert.Equal((0, 3, 9), (tree.hp, strokes, Count(Wood)));
    }

    [Fact]
    public void A_full_bag_is_reported_and_costs_neither_the_tree_nor_the_crate_anything()
    {
        Give(Axe);
        var tree = StandAt("Tree").resource;
        game.HoldUntil(Key.E, "a stroke", () => Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.GatherS));
        FillBag();
        game.UntilFault("Error Code: 1002");
        game.Hold(Key.E, 2);
        Assert.Equal((3, 0), (tree.hp, Count(Wood)));

        var crate = StandAt("Old Bert's tools").resource;
        game.HoldUntil(Key.E, "an open crate", () => crate.hp == -1);
        game.Click("Crate/Slot1");
        game.UntilFault("Error Code: 1002");
        Assert.Equal([1, 1, 25], crate.GetItems().Select(stack => stack.m_ItemCount).Order());
        game.Press(Key.Escape);
        game.Find("Use");
    }

    [Fact]
    public void Auto_says_that_the_bag_is_full()
    {
        game.Click("Hud/Auto");
        game.Until("Auto", () => Driver.Data.IsInAuto);
        FillBag();
        game.UntilText("Auto only gathers what still fits");
    }

    [Theory]
    [InlineData(0u, "Old Bert's tools")]
    [InlineData(DryCreek, "Forgotten supplies")]
    public void A_crate_opens_in_one_go_while_the_button_is_held(uint place, string name)
    {
        if (place != 0)
        {
            Prefs.SetInt(Mox.Constants.PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
            game.TravelTo(place);
            game.Reach("Use");
        }
        game.StandAt(Driver.Resource(name)._objTransform!.Position - Vector3.UnitZ);
        static bool Opens() => PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS);
        game.Holding(Key.E, () =>
        {
            game.Until("a ring", Opens);
            // The server's answer to an earlier stroke, at something that has gone since.
            PlayedGame.Push<GatherAction>(PlayedGame.Data.pushDelegate.OnSyncGatherAction, new() { actorId = (long)PlayedGame.Data.myId, globalId = int.MaxValue });
            Assert.True(Opens());
            var left = Manager.GatherCDTime;
            game.Until("its contents", () =>
            {
                Assert.InRange(Manager.GatherCDTime, 0, left);
                left = Manager.GatherCDTime;
                return Scenes.Find("Crate") != null;
            }, 2);
        });
        Assert.False(Opens());
    }

    [Fact]
    public void A_script_can_show_a_ring_without_an_icon()
    {
        PanelManager.CheckShow(PanelId.GATHER_PROGRESS, Driver.Lua("{ 30, Mox.Engine.GameDataMgr.Instance.myPlayerUnit.PlayerObj, 2, nil }"));
        game.Find("GatherProgress");
    }

    [Fact]
    public void A_crate_stays_shut_if_the_hero_walks_off_and_gives_each_thing_once()
    {
        var crate = StandAt("Old Bert's tools").resource;
        game.HoldUntil(Key.E, "a ring", () => Scenes.Find("GatherProgress") != null);
        game.Hold(Key.D, 0.3);
        game.Play(2);
        Assert.Null(Scenes.Find("GatherProgress"));
        Assert.Equal(1, crate.hp);

        StandAt("Old Bert's tools");
        game.HoldUntil(Key.E, "an open crate", () => crate.hp == -1);
        for (var i = 0; i < 2; i++) Manager.SendPickUpResourceReq(crate.globalId, 1, [new ItemSpec { itemId = Axe, itemCount = 1 }, null]);
        game.UntilFault("Error Code: 1706");
        Assert.Equal(1, Count(Axe));
    }

    [Theory]
    [InlineData(0.2, 0)]
    [InlineData(0.62, 3)]
    public void Disconnecting_while_gathering_leaves_the_bag_and_the_bush_in_agreement(double after, int gained)
    {
        var (before, bush) = (Count(Berries), StandAt("Berry bush").resource);
        game.HoldUntil(Key.E, "the hero to gather", () => Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.GatherS));
        game.Play(after);
        game.Lockstep.Settle();
        game.LogInAgain();
        game.Play(1.5);
        Assert.Equal(before + gained, Count(Berries));
        Assert.Equal(gained == 0, Manager.ResDicValues.Single(res => res.resource.x == bush.x)._objTransform!.FindChild("model/berries")!.Object.ActiveSelf);
        Assert.False(Driver.Hero.StateMachine.HasState(UnitStateConfig.TwoDimRow.GatherS));
    }

    [Fact]
    public async Task If_two_players_pick_one_bush_one_gets_it_and_the_other_is_told()
    {
        const long Rival = 77;
        game.TravelTo(DryCreek);
        game.Reach("Use");
        var (before, bush) = (Count(Berries), StandAt("Berry bush").resource);
        game.Server.World.Ask(() => game.Server.World.PatchAccount(Rival, new() { ["RaidId"] = DryCreek, ["X"] = bush.x + 1, ["Z"] = bush.z }));
        using var rival = await Peer.Enter(game.Server.Port, Rival);
        var stroke = new CollectResourceReq { globalId = bush.globalId, x = bush.x + 1, z = bush.z };
        game.Frame();
        await rival.Send(ClientRequestId.SCENE_START_COLLECT, stroke);
        game.HoldUntil(Key.E, "berries", () => bush.hp == 0);
        await rival.Send(ClientRequestId.SCENE_RES_COLLECT, stroke);
        game.Play(0.5);
        Assert.Equal((short)ServerErrorCode.GATHER_RES_NOT_EXISTS, await rival.Status(ClientRequestId.SCENE_RES_COLLECT));
        Assert.Equal(before + 3, Count(Berries));
        Assert.Equal(before, game.Ask((world, _) => world.Get<Bags>().Count(world.Find(Rival)!, Berries)));
    }

    void LoseThingsAt(float x, float z) => game.OnServer((world, me) =>
    {
        var now = (int)world.Now.ToUnixTimeSeconds();
        var things = new Remains.Body { Uid = me.Uid, RaidId = DryCreek, X = x, Z = z, Start = now, End = now + 900, Items = [new(Wood, 1)] };
        world.Saved<Remains>().Bodies.Add(things);
        world.Get<Resources>().Lay(me.Place, GatherConfig.Corpse, things, me.Account);
    });

    [Fact]
    public void Clicking_the_sign_over_his_lost_things_sends_the_hero_there()
    {
        game.TravelTo(DryCreek);
        game.Pacify();
        LoseThingsAt(-3, -26);
        game.StandAt(new(-3, 0, -33));
        game.Play(1);
        game.Click(Driver.PlaceOf(Scenes.FindAll<Label>().Single(label => label.Text == "Your things").Object));
        game.UntilText("Your things", "Crate", seconds: 6);
    }

    /// <summary>The things then lie where the hero has died, with everything else he had.</summary>
    [Fact]
    public void Dying_while_looking_into_his_lost_things_does_not_tell_the_player_that_nothing_is_left()
    {
        game.TravelTo(DryCreek);
        game.Pacify();
        Give(Wood, 5);
        LoseThingsAt(-3, -26);
        game.StandAt(new(-3, 0, -27));
        game.Play(1);
        game.Search("Lost things");
        using var sight = new Combinations.Sight();
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 999));
        game.UntilText("You have fallen", "Death");
        Assert.DoesNotContain(sight.Changes, text => text.Contains("Nothing left"));
    }

    /// <summary>The chest between the wagons is nearer than the hero's lost things.</summary>
    [Fact]
    public void Holding_E_on_the_way_to_his_own_things_opens_them_rather_than_a_locked_chest()
    {
        game.TravelTo(DryCreek);
        game.Pacify();
        var chest = Driver.Resource("The carter's strongbox").resource;
        LoseThingsAt(chest.x + 2, chest.z - 1.2f);
        game.StandAt(new(chest.x + 1, 0, chest.z - 6));
        Keys.Feed(Key.E, true);
        game.WalkTo(new Vector3(chest.x, 0, chest.z - 1.7f));
        game.UntilText("Your things", "Crate", seconds: 5);
    }

    [Fact]
    public void The_padlock_on_the_Use_button_disappears_with_the_lock()
    {
        const int Key = 1531;
        game.TravelTo(DryCreek);
        game.Pacify();
        Give(Key);
        string? icon = null;
        EventConstants.PLAYER_OPT_OBJ_UPDATE.Listen(message => icon = (string?)message.Body);
        var chest = Driver.Resource("The carter's strongbox").resource;
        var beside = new Vector3(chest.x, 0, chest.z - 1.2f);
        game.StandAt(beside);
        game.Until("a padlock", () => icon == "Lock", 1);
        game.Search("The carter's strongbox");
        Assert.Equal("Crate", icon);
        game.Click("Crate/TakeAll");
        game.Until("an empty chest", () => Scenes.Find("Crate") == null);
        game.StandAt(beside - Vector3.UnitZ * 5);
        game.Play(0.5);
        game.StandAt(beside);
        game.Play(0.5);
        Assert.Equal((chest.globalId, "Crate"), (Manager.CurrentGatherId, icon));
    }

    [Theory]
    [InlineData("A trapper's crate")]
    [InlineData("Berry bush")]
    public void The_hero_says_why_he_stops_when_somebody_else_takes_what_he_is_heading_for(string name)
    {
        game.TravelTo(DryCreek);
        game.Pacify();
        var thing = Driver.Resource(name).resource;
        game.StandAt(new(thing.x, 0, thing.z - 6));
        Manager.GatherFromAfar(thing.globalId);
        game.Play(0.3);
        game.OnServer((world, me) =>
        {
            var (resources, there) = (world.Get<Resources>(), world.Get<Resources>().Find(me.Place, thing.globalId)!);
            if (there.IsBox) resources.Fill(me, there, "");
            else resources.Strike(me.Place, there, thing.hp);
        });
        game.UntilText("Nothing left.", seconds: 1);
        Assert.Null(Mox.Engine.Doing.Now);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Looking_into_a_crate_that_somebody_else_empties_says_so(bool hasTakenSome)
    {
        game.TravelTo(DryCreek);
        game.Pacify();
        var crate = Driver.Resource("A trapper's crate").resource;
        game.StandAt(new(crate.x, 0, crate.z - 1));
        game.Search("A trapper's crate");
        if (hasTakenSome)
        {
            game.Click("Crate/List/Slot1");
            game.Until("the rest", () => Driver.Resource("A trapper's crate").resource.GetItems().Count == 2);
        }
        game.OnServer((world, me) => world.Get<Resources>().Fill(me, world.Get<Resources>().Find(me.Place, crate.globalId)!, ""));
        game.UntilText("Nothing left.");
        game.Until("its end", () => Scenes.Find("Crate") == null);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Holding_the_key_through_a_disconnection_goes_on_gathering(bool keepsIt)
    {
        Give(Axe);
        var tree = StandAt("Tree").resource.hp;
        int Left() => Driver.Resource("Tree").resource.hp;
        Keys.Feed(Key.E, true);
        game.Until("a stroke", () => Left() < tree);
        game.Server.Drop(Driver.Data.LoginUid);
        game.Until("the loading screen", () => !Manager.IsPressingGatherBtn);
        if (!keepsIt)
        {
            Keys.Feed(Key.E, false);
            game.Frame();
            Keys.Feed(Key.E, true);
        }
        game.UntilHome();
        var left = Left();
        game.Play(4);
        Keys.Feed(Key.E, false);
        Assert.Equal(keepsIt, Left() < left);
    }

    [Fact]
    public void Faulty_lists_lose_only_their_bad_entries_and_loading_still_ends()
    {
        Manager.SwitchScene();
        MoxMain.Instance.gatherResLoadCompleted = false;
        var box = new Resource { globalId = 7, configId = Crate, hp = -1, itemStr = "1001,125;1002,many;999,1;5;2701,80.5" };
        Send(1, box, new() { globalId = 7, configId = Bush, hp = 1 }, new() { globalId = 1, configId = Bush, hp = 1 }, new() { globalId = 8, configId = 5 });
        game.Until("the end of loading", () => MoxMain.Instance.gatherResLoadCompleted);
        Assert.Equal([(Wood, 25), (Wood, 100), (Axe, 1)], box.GetItems().Select(stack => (stack.m_ItemID, stack.m_ItemCount)).Order());
        Assert.Equal(80.5f, box.GetItems().Single(stack => stack.m_ItemID == Axe).m_ItemValueMap[20]);
        Assert.Equal(4, game.TakeFaults().Distinct().Count());
    }

    [Fact]
    public void Things_removed_while_they_load_never_appear()
    {
        Manager.SwitchScene();
        CutGrassMgr.Instance.RemoveFromMap();
        game.Frame();
        ResourceMgr.Instance.ClearCache();
        game.Play(0.1);
        MoxMain.Instance.gatherResLoadCompleted = MoxMain.Instance.grassResLoadCompleted = false;
        Send(1, new Resource { globalId = 71, configId = Tree, hp = 3 });
        CutGrassMgr.Instance.ParseServerData(new GrassList { state = 1, list = { new Grass { globalId = 72, configId = 801, hp = 1 } } });
        Manager.RemoveFromMap(71);
        CutGrassMgr.Instance.RemoveFromMap(72);
        Assert.True(MoxMain.Instance is { gatherResLoadCompleted: true, grassResLoadCompleted: true });
        game.Play(0.5);
        Assert.Equal((null, null), (Scenes.Find("71"), Scenes.Find("72")));
    }

    [Fact]
    public void Resources_take_up_the_same_cells_on_client_and_server()
    {
        Manager.ResetGatherResPosIdDic();
        var cells = (from x in Enumerable.Range(-9, 20) from z in Enumerable.Range(-9, 20) select (x, z)).ToArray();
        var taken = cells.Where(cell => !Manager.IsPointEmpty(BuildingUtils.GetPointId(cell.x, cell.z))).ToArray();
        Assert.NotEmpty(taken);
        Assert.Equal(taken, game.Ask((world, me) => cells.Where(cell => world.Get<Resources>().Covers(me.Place, cell.x, cell.z)).ToArray()));
        Assert.False(GatherMgr.checkOverlap(new Vector3(4, 0, 5), 5, -Vector3.One, Vector3.One));
    }
}
