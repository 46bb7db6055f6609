extern alias server;
using Mox.Share;
using Mox.ZrTool;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Levels;

// What the level's events do to the camera, which enemies appear, and what a disconnection leaves of it all.
public sealed partial class GardenTests
{
    const uint Imp = 10705202;

    static Mox.Manager.CameraManager View => Data.cameraManager!;
    static HeightFog Mist => Data.MainCamera!.GetComponent<HeightFog>()!;

    static void Enter(string room) => RoomMgr.Instance.Find(room)!.EnterRoom();

    void SkipBlossoming()
    {
        game.Find("Skip");
        game.Press(Key.Escape);
        game.Until("the end of the cutscene", () => Scenes.Find("Blossoming") == null, 1);
    }

    /// <summary>Checks that the camera follows the hero from the usual place, and keeps doing so while he walks.</summary>
    void AssertFollowed(Key way)
    {
        var start = Hero.LocalPosition;
        game.HoldUntil(way, "the hero to walk", () => Vector3.Distance(start, Hero.LocalPosition) > 2);
        game.Play(2);
        var (eye, offset) = (Data.MainCamera!.Transform, View.getTargetOffsetByDistance(23.25f));
        Assert.InRange(Vector3.Distance(eye.Position, Hero.LocalPosition + View.targetFixed + offset), 0, 0.1);
        Assert.InRange(Vector3.Dot(eye.Forward, Vector3.Normalize(-offset)), 0.99, 1.01);
        Assert.Equal(5, View.cameraSmoothingSpeed);
    }

    Creature[] Living(uint row) => game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Where(c => c.IsAlive && c.Row.Id == row).ToArray());

    [Theory]
    [InlineData(0, -4.6f)]
    [InlineData(0, -4)]
    [InlineData(0, -3)]
    [InlineData(7, 4)]
    [InlineData(0, 9.5f)]
    [InlineData(0.5f, 13)]
    [InlineData(0, 17.2f)]
    [InlineData(-2, 21)]
    public void Wherever_the_player_is_disconnected_he_can_get_back_to_the_lane(float x, float z)
    {
        Skip();
        game.OnServer((_, me) => (me.Account.X, me.Account.Z, me.Hero.hp) = (x, z, 100));
        game.LogInAgain();
        game.OnServer((world, me) => Creatures.In(me.Place).OfType<Creature>().ToList().ForEach(warden => warden.GoesAt = world.Now));
        game.Play(1);
        if (z > -4.5f) Assert.Equal(Jq.Game.DoorState.Open, Gate.State);
        game.Until("the landing", () => Scenes.Find("Escalator") == null);
        if (Hero.LocalPosition.Z > 16)
        {
            game.WalkTo(new Vector3(0, 0, 19.5f));
            game.Until("the end of the cutscene", () => Scenes.Find("Blossoming") == null);
            game.WalkTo(new Vector3(3.4f, 0, 22));
            game.HoldUntil(Key.D, "the leap", () => Hero.LocalPosition.Z < -20);
            return;
        }
        if (z > 0) game.WalkTo(new Vector3(0, 0, 1));
        game.WalkTo(new Vector3(0, 0, -12));
    }

    [Fact]
    public void The_camera_looks_ahead_frames_the_gate_and_follows_as_usual_once_it_is_open()
    {
        Skip();
        AssertFollowed(Key.W);
        Assert.Equal(new Vector3(0, 0, 2.5f), View.targetFixed);

        game.WalkTo(new Vector3(0, 0, -15));
        game.Play(2);
        var between = (Hero.LocalPosition with { Z = Hero.LocalPosition.Z + 5 }) + View.getTargetOffsetByDistance(23.25f);
        Assert.InRange(Vector3.Distance(Data.MainCamera!.Transform.Position, between), 0, 1.2);

        KillWardens();
        game.Play(4);
        AssertFollowed(Key.S);
    }

    [Fact]
    public void The_ferry_raises_mist_the_flower_clears_it_even_if_skipped_and_the_end_opens_a_shortcut()
    {
        Skip();
        Put(0, 6);
        game.HoldUntil(Key.W, "the ride", () => Scenes.Find("Escalator") != null);
        game.Play(1);
        Assert.Equal(("FarBank", true, true), (View.viewTarget!.Name, View.IsGyroActive, Mist is { Enabled: true, HeightDensity: > 0 }));

        var petal = Scenes.Find("Moonflower/south")!.Transform;
        Assert.Equal(1, petal.Up.Y, 2);
        SkipBlossoming();
        game.UntilText("Is it spring already?");
        Assert.InRange(petal.Up.Y, -0.3, 0);
        Assert.Equal((false, false, true), (View.IsGyroActive, Mist.Enabled, Lighting.WithFog));
        AssertFollowed(Key.A);
        Put(-1.4f, 20.4f);
        game.HoldUntil(Key.W, "the dialogue", () => Scenes.Find("Dialog") != null);
        game.UntilText("Take it, take it");
        game.ReadOn();
        game.TalkTo(5101);
        game.UntilText("I sat down");
        game.ReadOn();
        game.Click("Dialog/Option2");
        game.ReadOn();

        Enter("Pad");
        game.UntilText("Explored: The Walled Garden");
        Assert.True(View.animationPlaying);
        // A step ends the last camera flight.
        game.Press(Key.W);
        game.Play(0.2);
        Assert.False(View.animationPlaying);
        game.Find("Hud");
        game.Find("ShortCutPlate");
        AssertFollowed(Key.W);
        Put(5.2f, -30);
        game.HoldUntil(Key.W, "the shortcut", () => Hero.LocalPosition.Z > 19);
    }

    [Fact]
    public void The_wardens_deaths_break_the_seal_and_open_the_gate_but_never_shut_an_open_one()
    {
        Skip();
        game.Find("Sealed/Beam");
        game.Pacify();
        Enter("Yard");
        game.Until("the sparks", () => Scenes.Find("Unsealing/Sparks")?.GetComponent<ParticleSystem>()!.Count > 0);
        Assert.Equal(Jq.Game.DoorState.Closed, Gate.State);
        game.Find("Gate/Wide");

        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0, 0));
        game.LogInAgain();
        game.Find("Gate/Wide");
        game.Pacify();
        Enter("Yard");
        game.Find("Cleared");
        game.Play(1.3);
        Assert.Equal(Jq.Game.DoorState.Open, Gate.State);
    }

    [Fact]
    public void The_gate_shuts_behind_the_hero_and_the_little_door_lets_him_out_but_not_in()
    {
        var postern = TriggerManager.Instance.GetDoor(2)!;
        void Walk(params (float X, float Z)[] way)
        {
            foreach (var (x, z) in way) game.WalkTo(new Vector3(x, 0, z));
        }

        Skip();
        game.Pacify();
        Enter("Yard");
        game.Until("an open gate", () => Gate.State == Jq.Game.DoorState.Open, 8);
        Put(0, -9);
        game.Play(1.5);
        Walk((0, -6), (0, 0));
        game.Until("a shut gate", () => Gate.State == Jq.Game.DoorState.Closed, 2);
        game.Play(0.6);
        game.Hold(Key.S, 1.5);
        Assert.True(Hero.LocalPosition.Z > -4);

        Walk((-2, -1.6f), (-5.3f, -1.4f));
        game.Until("an open door", () => postern.State == Jq.Game.DoorState.Open, 1);
        game.Play(0.5);
        Walk((-5.3f, -6.5f));
        game.Until("a bolted door", () => postern.State == Jq.Game.DoorState.OneWay, 2);
        game.Hold(Key.W, 1.5);
        Assert.True(Hero.LocalPosition.Z < -4);

        Walk((0, -8), (0, -5));
        game.Until("an open gate", () => Gate.State == Jq.Game.DoorState.Open, 1);
    }

    Creature[] Wardens() => game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Where(c => c.IsAlive).ToArray());
    void KillOne() => game.OnServer((world, me) => world.Get<Fights>().Wound(Fights.Of(me), Wardens()[0], 10000));

    [Theory]
    [InlineData(1)]
    [InlineData(2)]
    public void The_gate_still_opens_if_the_game_was_closed_in_the_middle_of_the_fight(int slain)
    {
        Skip();
        Put(0, -18);
        game.HoldUntil(Key.W, "the yard", () => RoomMgr.Instance.Find("Yard")!.triggerCount == 0);
        for (var i = 0; i < slain; i++) KillOne();
        game.Restart(secondsAway: 5);
        game.WalkIn();
        Assert.Equal(2 - slain, Wardens().Length);
        if (RoomMgr.Instance.Find("Yard")!.triggerCount > 0)
        {
            Put(0, -18);
            game.HoldUntil(Key.W, "the yard", () => RoomMgr.Instance.Find("Yard")!.triggerCount == 0);
        }
        game.Play(1);
        for (var i = slain; i < 2; i++) KillOne();
        game.Until("the gate to open", () => Gate.State == Jq.Game.DoorState.Open, 8);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void After_a_disconnection_or_a_look_at_the_map_the_level_is_as_the_hero_left_it(bool looks)
    {
        void ComeBack()
        {
            if (!looks)
            {
                game.LogInAgain();
                return;
            }
            var spot = game.Ask((_, me) => me.Position);
            for (var i = 0; i < 2; i++)
            {
                game.Play(1);
                game.Press(Key.M);
                game.UntilHome();
            }
            Assert.InRange(Vector2.Distance(spot, new(Hero.LocalPosition.X, Hero.LocalPosition.Z)), 0, 0.1);
        }

        Skip();
        // With one of the two wardens left, the fight for the gate goes on.
        Put(0, -18);
        game.HoldUntil(Key.W, "the yard", () => RoomMgr.Instance.Find("Yard")!.triggerCount == 0);
        KillOne();
        ComeBack();
        Assert.Equal((1, Jq.Game.DoorState.Locked), (Wardens().Length, Gate.State));
        game.Play(2);
        KillOne();
        game.Until("the gate to open", () => Gate.State == Jq.Game.DoorState.Open, 6);

        Enter("Shrine");
        SkipBlossoming();
        game.UntilText("Is it spring already?");
        Enter("Done");
        game.Find("ShortCutPlate");
        game.Play(1);
        Put(0, -26);
        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0, -26));
        for (var i = 0; i < 2; i++)
        {
            ComeBack();
            Assert.Equal((0, Jq.Game.DoorState.Open), (Wardens().Length, Gate.State));
            game.Find("ShortCutPlate", 0.1);
            Assert.False(Scenes.Find("Thicket", true)!.GetComponent<FadeAwayTarget>()!.visible);
            Assert.InRange(Scenes.Find("Moonflower/south")!.Transform.Up.Y, -0.3, 0.1);
            Assert.Equal((0, 0), (RoomMgr.Instance.Find("Yard")!.triggerCount, RoomMgr.Instance.Find("Shrine")!.triggerCount));
        }
        AssertFollowed(Key.A);
    }

    [Fact]
    public void The_plate_carries_the_hero_across_from_wherever_he_steps_on_it()
    {
        Skip();
        RoomMgr.Instance.Find("Waking")!.EnableRoom(false);
        foreach (var (x, z, key) in ((float, float, Key)[])[(0, 6.5f, Key.W), (0.3f, 7.1f, Key.W), (1.5f, 6.9f, Key.W), (1.5f, 8.6f, Key.A), (-2, 7.4f, Key.D)])
        {
            Put(x, z);
            game.HoldUntil(key, $"the ride from {x}, {z}", () => Scenes.Find("Escalator") != null, 3);
            game.Until($"the landing from {x}, {z}", () => Scenes.Find("Escalator") == null, 5);
            Assert.InRange(Hero.LocalPosition.Z, 17.5f, 18.5f);
        }
    }

    [Fact]
    public void The_ring_around_a_plate_lies_on_the_ground()
    {
        Skip();
        RoomMgr.Instance.Find("Waking")!.EnableRoom(false);
        Put(0, 6.9f);
        game.Until("ring", () => Scenes.Find("_canOptEffect") != null);
        Assert.Equal(0, Scenes.Find("_canOptEffect")!.Transform.Position.Y, 0.001f);
    }

    [Fact]
    public void On_an_errand_the_hero_avoids_the_plate_that_would_carry_him_away()
    {
        Skip();
        RoomMgr.Instance.Find("Waking")!.EnableRoom(false);
        Put(2.6f, 22);
        var hasArrived = false;
        Mox.Engine.Doing.Wish(Mox.Engine.Deed.At(new Vector3(7.6f, 0, 22), 0.5f, () => hasArrived = true));
        game.Until("the hero to arrive", () => hasArrived, 8);
        Assert.InRange(Hero.LocalPosition.Z, 18, 26);
    }

    [Fact]
    public void A_plate_also_takes_along_a_hero_who_is_already_on_it()
    {
        Skip();
        Put(4.2f, -27.6f);
        Enter("Done");
        game.Until("the shortcut that appears under the hero", () => Hero.LocalPosition.Z > 19, 10);
        Put(5, 22);
        game.Until("the leap from the hero's new place", () => Hero.LocalPosition.Z < -20, 5);
        game.Play(1);
        var spent = RoomMgr.Instance.Find("Pad")!;
        (spent.isInfinite, spent.triggerCount) = (false, 0);
        Put(5, 22);
        game.Play(3);
        Assert.Equal(22, Hero.LocalPosition.Z);
    }

    [Fact]
    public void An_enemy_on_a_plate_can_be_struck_from_beside_it()
    {
        Skip();
        RoomMgr.Instance.Find("Waking")!.EnableRoom(false);
        Put(1.6f, 22);
        var id = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Imp)!, new Vector2(5.4f, 22), 180).Id);
        game.Until("the enemy", () => Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        Data.GetPlayerUnit((ulong)id)!.PlayerObj.Object.GetComponent<Mox.AI.EnemyAgent>()!.DestroyNow();
        game.Holding(Key.Space, () => game.Play(4));
        Assert.InRange(Hero.LocalPosition.Z, 18, 26);
        Assert.True(Data.GetPlayerUnit((ulong)id) is not { IsDead: false, ClientData: var imp } || imp.Hp < imp.MaxHp);
    }

    [Fact]
    public void The_heros_dog_rides_and_leaps_with_him()
    {
        Skip();
        game.OnServer((_, me) => me.Account.Saved<Kennel>().Pet = new() { petId = 10700009, name = "Rex", hp = 80, hunger = 50, state = 2 });
        void AssertAtHeel() => Assert.InRange(Vector3.Distance(Data.GetPlayerPet(Data.myId)!.LocalPosition, Hero.LocalPosition), 0, 1.2);
        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0.5f, 13));
        game.LogInAgain();
        game.Play(0.5);
        Assert.Equal(6.5f, Hero.LocalPosition.Z);
        AssertAtHeel();

        game.HoldUntil(Key.W, "the open water", () => Hero.LocalPosition.Z > 13);
        AssertAtHeel();
        SkipBlossoming();
        AssertAtHeel();
        Enter("Pad");
        game.Play(2);
        AssertAtHeel();
    }

    [Fact]
    public void An_enemy_on_the_plate_rides_along_and_goes_on_fighting_ashore()
    {
        Skip();
        Put(0, 6.6f);
        var id = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Imp)!, new Vector2(0.8f, 7), 180).Id);
        game.Until("the enemy", () => Data.GetPlayerUnit((ulong)id) is { CanUseRes: true });
        var enemy = Data.GetPlayerUnit((ulong)id)!;
        enemy.LocalPosition = enemy.ServerSyncPosition = Hero.LocalPosition + Vector3.UnitX * 0.8f;
        Enter("Berth");
        // A blow that had already begun still lands.
        game.Play(1);
        var health = Hero.userHeroData!.hp;
        game.Until("the landing", () => Scenes.Find("Escalator") == null);
        Assert.Equal(health, Hero.userHeroData.hp);
        Assert.InRange(enemy.LocalPosition.Z, 15.5f, 20);
        game.Until("the fight", () => Hero.userHeroData.hp < health, 10);
    }

    [Theory]
    [InlineData("Yard", 1)]
    [InlineData("Well", 0.5)]
    [InlineData("Mist", 1)]
    [InlineData("Berth", 0.5)]
    [InlineData("Waking", 3.5)]
    [InlineData("Done", 1.5)]
    public void An_events_effects_on_the_view_end_with_a_disconnection(string room, double seconds)
    {
        Skip();
        Enter(room);
        game.Play(seconds);
        game.OnServer((_, me) => (me.Account.X, me.Account.Z) = (0, -26));
        game.LogInAgain();
        Assert.Equal((false, false, true), (View.IsGyroActive, Mist.Enabled, Lighting.WithFog));
        AssertFollowed(Key.W);
        game.Press(Key.I);
        game.Find("Bag");
    }

    [Theory]
    [InlineData(0.3)]
    [InlineData(1.4)]
    [InlineData(2)]
    public void A_killing_blow_during_a_camera_flight_does_not_keep_the_camera_from_the_hero(double seconds)
    {
        Skip();
        Put(0, 2);
        game.Play(3);
        Enter("Well");
        game.Play(seconds);
        View.CameraShake(1, 10, 0.1f, 1.5f, Vector3.One, Vector3.One);
        View.EnemyDeathFocus(true);
        game.Play(2.6 - seconds);
        for (var i = 0; i < 20; i++)
        {
            Assert.InRange(Data.MainCamera!.WorldToScreen(Hero.LocalPosition).X, 440, 840);
            game.Play(0.05);
        }
        AssertFollowed(Key.A);
    }

    [Fact]
    public void The_well_sends_its_three_imps_once_and_at_most_two_at_a_time()
    {
        Skip();
        Put(2.5f, 5);
        game.HoldUntil(Key.D, "the remark", () => RoomMgr.Instance.Find("Well")!.triggerCount == 0);
        game.UntilText("Something's scratching");
        game.Until("the imp", () => Data.GetEnemyByCfgId((int)Imp) != null);
        game.Until("the crate to burst", () => Scenes.Find("nest")!.GetComponent<BreakableObjects>()!.broken, 1);
        Assert.Null(Scenes.Find("InTheCrate"));
        game.Play(3);
        Assert.Single(Living(Imp));

        HashSet<long> come = [];
        game.HoldUntil(Key.Space, "the second", () => Come() == 2, 30);
        game.HoldUntil(Key.Space, "the third", () => Come() == 3, 30);
        game.HoldUntil(Key.Space, "their death", () => Living(Imp).Length == 0, 30);
        game.Press(Key.Space);
        game.Play(8);
        Assert.Empty(Living(Imp));

        int Come()
        {
            var living = Living(Imp);
            Assert.InRange(living.Length, 0, 2);
            come.UnionWith(living.Select(imp => imp.Id));
            return come.Count;
        }
    }

    [Fact]
    public void The_crate_that_bursts_at_the_well_drops_loot()
    {
        const int Coin = 1821, Roast = 1706;
        Skip();
        var roasts = game.Ask((world, me) => world.Get<Bags>().Count(me, Roast));
        Put(2.5f, 5);
        game.HoldUntil(Key.D, "the crate to burst", () => Scenes.Find("nest")!.GetComponent<BreakableObjects>()!.broken);
        game.Until("its loot", () => Scenes.FindAll<Mox.Loot.DroppedItem>().Count == 2, 1);
        Assert.Equal([(Roast, 1), (Coin, 3)], Scenes.FindAll<Mox.Loot.DroppedItem>().Select(item => ((int)item.TemplateId, (int)item.loot.ItemCount)).Order());
        game.WalkTo(Scenes.Find("nest")!.Transform.Position, 2);
        game.Until("the loot in the bag", () => game.Ask((world, me) => world.Get<Bags>().Count(me, Roast)) == roasts + 1);
    }

    [Fact]
    public void The_crate_that_bursts_at_the_well_holds_loot_once_a_day()
    {
        Skip();
        Assert.Equal((2, 0, 2), (Burst(), Burst(), Tomorrow()));

        int Tomorrow()
        {
            game.Skip(86400);
            return Burst();
        }

        int Burst()
        {
            Put(2.5f, 5);
            game.HoldUntil(Key.D, "the crate to burst", () => Scenes.Find("nest")!.GetComponent<BreakableObjects>()!.broken);
            game.Play(1);
            var found = Scenes.FindAll<Mox.Loot.DroppedItem>().Count;
            game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
            game.TravelTo(Garden);
            return found;
        }
    }

    [Theory]
    [InlineData("""{ "type": "EnemySpawnEvent", "group": "/Two" }""", 2, 2)]
    [InlineData("""{ "type": "EnemyIntervalSpawnEvent", "groups": ["/One", "/Two"], "duration": 2 }""", 1, 3)]
    [InlineData("""{ "type": "EnemyRandomGroupSpawnEvent", "groups": ["/One", "/Two"], "weights": [0, 3] }""", 2, 2)]
    [InlineData("""{ "type": "EnemyAutoSequentialSpawnEvent", "spawnGroups": ["/One", "/Two", "/One"], "threshold": 1 }""", 3, 3)]
    [InlineData("""{ "type": "EnemyAutoRandomSpawnEvent", "spawnGroups": ["/Two", "/Two"], "threshold": 1 }""", 2, 2)]
    public void Each_kind_of_spawn_event_spawns_in_its_own_order(string spawn, int atFirst, int later)
    {
        const string Mark = """{ "position": [20, 0, -28], "components": [ { "type": "EnemySpawnPosition", "enemyTypeID": 10705202 } ] }""";
        var rooms = Level.Read(SceneNode.Parse($$"""
            { "name": "7", "components": [ { "type": "SceneStageInfo" } ], "children": [
              { "name": "One", "children": [ {{Mark}} ] }, { "name": "Two", "children": [ {{Mark}}, {{Mark}} ] },
              { "position": [0, 0, -28], "components": [ { "type": "SceneRoom" }, { "type": "BoxCollider", "size": [9, 4, 9] }, {{spawn}} ] } ] }
            """), 7);
        Skip();
        game.OnServer((world, me) => world.Get<Ambushes>().Arm(me.Place, rooms));
        game.Press(Key.Space);
        game.Play(1.6);
        Assert.Equal(atFirst, Living(Imp).Length);
        game.Play(4);
        Assert.Equal(later, Living(Imp).Length);
    }

    [Fact]
    public void Runes_placed_by_a_level_lie_there_once_or_return_after_being_taken()
    {
        const int Spark = 1822, Heals = 15;
        Skip();
        game.Pacify();
        var here = game.Ask((_, me) => me.Position);
        string Mark(float x, string returns) => FormattableString.Invariant(
            $$"""{ "position": [{{x}}, 0, {{here.Y}}], "components": [ { "type": "RuneSpawnPosition", "consumableId": {{Spark}}{{returns}} } ] }""");
        var runes = Level.Runes(SceneNode.Parse($$"""
            { "name": "7", "components": [ { "type": "SceneStageInfo" } ], "children": [
              {{Mark(here.X, ", \"canRespawn\": true, \"respawnTimeInterval\": 6")}}, {{Mark(here.X + 9, "")}} ] }
            """), 7);
        game.OnServer((world, me) =>
        {
            world.Get<Fights>().Harm(me, 60);
            world.Get<Ambushes>().Lay(me, runes);
        });
        (int, int) Seen() => (game.Ask((_, me) => me.Hero.hp), Scenes.FindAll<Mox.Loot.DroppedItem>().Count);
        var hurt = Seen().Item1;
        game.Play(4.5);
        Assert.Equal((hurt + Heals, 1), Seen());
        game.Play(5);
        Assert.Equal((hurt + 2 * Heals, 1), Seen());
    }

    [Fact]
    public void Everything_the_packer_strips_is_restored_when_the_level_shows()
    {
        Skip();
        var gate = Scenes.Find("Gate/Opening", true)!;
        Assert.Equal(["fall", "idle", "open"], gate.GetComponent<AnimationPlayer>()!.Clips.Select(clip => clip.Name).Order());
        var skin = gate.GetComponentInChildren<SkinnedRenderer>(true)!;
        Assert.True(skin is { Mesh: not null, BindPoses.Length: 3 } && skin.Bones.All(bone => bone?.Object.Path.Contains("Gate/Opening") == true));
        Assert.Equal("Mox/Effect/Form", Scenes.Find("Pollen", true)!.GetComponent<Renderer>()!.SharedMaterials[0].Shader);
        Assert.Equal(Nerrin.Engine.Queues.Transparent, Scenes.Find("Duck/Wake")!.GetComponent<Renderer>()!.SharedMaterials[0].Queue);
        Assert.Equal(Color.Parse("f0a0a060"), Lighting.Skybox!.GetColor("_Blush"));
        Assert.False(Scenes.Find("Landing")!.GetComponent<MeshRenderer>()!.Enabled);

        // The duck's round and the distant lamp aren't worth their cost from here.
        var round = Scenes.Find("Swim/Round")!.GetComponent<Mox.Cutscenes.Curve>()!;
        game.Play(1);
        Assert.Equal((false, null), (round.Enabled, Scenes.Find("FarWood/light")));
        Put(0, 6);
        var duck = Scenes.Find("Duck")!.Transform.Position;
        game.Find("FarWood/light");
        game.Until("the duck to swim", () => round.Enabled && Vector3.Distance(duck, Scenes.Find("Duck")!.Transform.Position) > 1);

        TriggerManager.Instance.GameEnd();
        var card = game.Find("LevelDone/Card");
        Assert.Equal(FontWeight.ExtraBold, card.GetComponentInChildren<Label>()!.Weight);
        Assert.NotNull(card.GetComponentInChildren<Picture>()!.Texture);
        Assert.NotNull(Scenes.Find("Card/Seal")!.GetComponent<Sprite>()!.Shape);
    }

    [Fact]
    public void A_lasting_effect_is_drawn_only_while_the_hero_is_near()
    {
        Skip();
        var glow = TriggerManager.Instance.GetBattery(1)!.effectRoot!.moveTarget!.GetComponentInChildren<Renderer>()!;
        game.Until("the distant effect to hide", () => !glow.Enabled, 1);
        Put(0, 6);
        game.Until("the near effect to show", () => glow.Enabled, 1);
    }

    [Fact]
    public void An_enemy_is_introduced_above_his_place_and_the_stick_is_highlighted_until_the_hero_walks()
    {
        Skip();
        game.Play(1);
        game.Until("the highlight", () => Scenes.Find("Joystick/Base/Rim") != null);
        game.Hold(Key.W, 1);
        game.Play(1.5);
        Assert.Null(Scenes.Find("Joystick/Base/Rim"));

        Make<EnemyIntroductionEvent>(e => (e.pos, e.enemyName, e.bounty, e.weakness, e.duration) = (Hero.PlayerObj, "Warden", 5, "Half deaf", 1)).OnTrigger(1, true);
        game.UntilText("5 gold", "Speech");
        game.UntilText("Half deaf", "Speech");
        game.Until("the end", () => Scenes.Find("UnitPlate/Speech") == null);
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void After_counting_the_gardeners_hares_the_player_is_told_whether_he_is_right(bool isRight)
    {
        Skip();
        Put(0, 22);
        Enter("Hares");
        game.UntilText("Count the hares");
        var hares = game.Find("Hares").Transform;
        var others = hares.ChildCount;
        game.Until("the hares", () => hares.ChildCount > others);
        var number = hares.ChildCount - others;
        Assert.InRange(number, 4, 6);
        game.Find("Dialog/Option1");
        if (isRight) game.Click($"Dialog/Option{number - 3}");
        else game.Press(Key.Escape);
        game.UntilText((isRight ? "Well counted! " : "") + $"There were {number}", seconds: 3);
        Assert.Equal((0u, isRight), (Data.currentMiniGameId, Data.IsMiniGamePassed));

        // After a right answer the next game begins, with faster hares. A wrong one loses the game.
        if (!isRight)
        {
            game.UntilText("Not this time", "LevelDone");
            game.Play(0.5);
            var truth = Scenes.FindAll<Label>().Single(label => label.Text == $"There were {number}");
            Assert.False(Mox.GUI.HUD.ScreenArea.OfVisible(truth.Object)!.Value.Meets(Mox.GUI.HUD.ScreenArea.OfVisible(game.Find("LevelDone/Card"))!.Value));
            return;
        }
        hares = game.Find("FasterHares").Transform;
        others = hares.ChildCount;
        game.Until("the faster hares", () => hares.ChildCount > others);
        number = hares.ChildCount - others;
        game.Find("Dialog/Option1");
        game.Click($"Dialog/Option{number - 3}");
        game.UntilText("Nobody has ever counted better");
        Assert.Equal(0u, Data.lastFearFactorId);
    }

    [Fact]
    public void An_area_remembers_its_effect_and_where_that_is()
    {
        Skip();
        var (area, effect) = (Make<BattleOwnerAreaEvent>(e => e.effectPosition = Vector3.One), Tool.PlayEffect(53740009, Vector3.One));
        Assert.Null(area.GetEffect());
        area.SetEffect(effect);
        Assert.Equal((effect, Vector3.One), (area.GetEffect(), area.GetEffectPosition()));
    }

    [Fact]
    public void A_tip_stays_until_it_has_been_followed_even_after_a_disconnection_and_goes_with_the_place()
    {
        const string Tip = "Hud/Top/LevelNote/Tip";
        Skip();
        Enter("Inwards");
        game.UntilText("shining plate", Tip);
        game.Until("the arrow", () => Hero.NormalGuideDirection is { IsShow: true });
        game.LogInAgain();
        game.UntilText("shining plate", Tip);

        Enter("Aboard");
        game.Until("the end of the tip", () => Scenes.Find(Tip) == null);
        game.LogInAgain();
        game.Play(2);
        Assert.Null(Scenes.Find(Tip));

        Enter("Inwards");
        game.UntilText("shining plate", Tip);
        game.TravelTo(Jq.ConfigGen.RaidConfig.Home);
        game.Play(1);
        Assert.Null(Scenes.Find(Tip));
        Assert.False(Hero.NormalGuideDirection!.IsShow);
    }
}
