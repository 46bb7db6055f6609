extern alias server;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.GUI.HUD;
using Mox.Manager.Collision;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Social;

/// <summary>The player is at home, and somebody is visiting him.</summary>
public sealed class HostTests : SocialGame
{
    const int Friend = 50, Prowler = 10702007, Leader = 10702009, Sword = 51940001;

    static BaseUnit? Guest => Data.GetPlayerUnit((ulong)Friend);

    Net.Peer Visit(long uid = Friend, double loading = 0) => Receive(uid, loading);

    static void Step(Net.Peer guest, float x, float z) => guest.Send(SCENE_MOVE, new map.C2S_moveAction { x = x, y = z, angle = 180, onMove = true }).GetAwaiter().GetResult();

    /// <summary>The guest steps up to the enemy and strikes it.</summary>
    void Strike(Net.Peer guest, long foe)
    {
        game.OnServer((world, me) =>
        {
            var (friend, at) = (world.Find(Friend)!.Account, Fights.Find(me.Place, foe)!.Position);
            (friend.X, friend.Z) = (at.X, at.Y - 1);
        });
        Send(guest, SCENE_CAST_COMMON_ATTACK, new map.C2S_castNormalAttack { targetId = foe, skillId = Sword });
        game.Play(0.5);
    }

    [Fact]
    public void A_guest_walks_smoothly_and_the_host_is_seen_walking()
    {
        var guest = Visit();
        var (from, last, way) = (Guest!.LocalPosition, Guest.LocalPosition, 0f);
        for (var step = 1; step <= 10; step++)
        {
            Step(guest, from.X, from.Z - step);
            for (var i = 0; i < 10; i++)
            {
                game.Frame();
                Assert.InRange(Vector3.Distance(last, Guest.LocalPosition), 0, 0.2f);
                way += Vector3.Distance(last, Guest.LocalPosition);
                last = Guest.LocalPosition;
            }
        }
        Assert.InRange(way, 7, 11);
    }

    [Theory]
    [InlineData(1, 0, 1, -3)] // in the doorway
    [InlineData(1, 0.7f, 1, -3)]
    [InlineData(1, 1, 1, -3)] // right behind the door
    [InlineData(-2.7f, -0.5f, -2.6f, 2.6f)] // between the motorbike and the house, where the only way leads out of the garden
    public void A_click_on_the_door_takes_the_host_past_a_guest_who_is_standing_there(float x, float z, float fromX, float fromZ)
    {
        var guest = Visit();
        game.OnServer((world, _) => (world.Find(Friend)!.Account.X, world.Find(Friend)!.Account.Z) = (x, z + 0.1f));
        Step(guest, x, z);
        game.StandAt(new(fromX, 0, fromZ));
        game.Until("the guest", () => Guest is { Stands: true } && Vector3.Distance(Guest.LocalPosition, new(x, 0, z)) < 0.1f);
        game.Click(new Vector3(0.2f, 0.5f, 0));
        game.Until("the inside", () => Hero is { LocalPosition: { X: > -2, Z: > 0.7f }, State.IsMove: false }, 5);
        Assert.InRange(Vector3.Distance(Hero.LocalPosition, new(1, 0, 0)), 0, 2);
        Assert.True(Vector3.Distance(Hero.LocalPosition, Guest!.LocalPosition) > 0.65f);
    }

    /// <summary>The prowlers come and go with the host, whose client controls them.</summary>
    [Fact]
    public void A_guest_helps_against_the_dead_and_both_gain_experience()
    {
        var guest = Visit();
        var foe = game.Ask((world, me) =>
        {
            var siege = me.Account.Saved<Siege>();
            (siege.IsOn, siege.Left) = (true, 1);
            return world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + new System.Numerics.Vector2(0, -4)).Id;
        });
        game.Until("the prowler", () => Data.GetPlayerUnit((ulong)foe) is { CanUseRes: true });
        var unit = Data.GetPlayerUnit((ulong)foe)!;
        var whole = unit.ClientData.Hp;
        game.HoldUntil(Key.Space, "the host's blow", () => unit.ClientData.Hp < whole);
        var left = unit.ClientData.Hp;
        for (var tries = 0; tries < 60 && !unit.IsDead; tries++) Strike(guest, foe);
        Assert.True(unit.IsDead, $"{left} {unit.ClientData.Hp}");
        Assert.False(game.Ask((_, me) => me.Account.Saved<Siege>().IsOn));
        Assert.All(game.Ask((world, me) => new[] { me.Hero.heroExp, world.Find(Friend)!.Hero.heroExp }), exp => Assert.NotEqual(0, exp));
    }

    [Fact]
    public void A_disconnected_guest_gets_his_share_for_the_prowler_he_has_wounded()
    {
        var guest = Visit();
        var foe = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + new System.Numerics.Vector2(0, -4)).Id);
        game.Until("the guest's blow", () =>
        {
            Strike(guest, foe);
            return game.Ask((_, me) => ((Creature)Fights.Find(me.Place, foe)!).Merits.HasHarmed(Friend));
        });
        guest.Dispose();
        game.Until("the guest to be gone", () => Guest == null);
        game.OnServer((world, me) => world.Get<Fights>().Wound(Fights.Of(me), Fights.Find(me.Place, foe)!, 1000));
        using var again = Wait(() => Net.Peer.Enter(game.Server.Port, Friend));
        var exp = game.Ask((world, me) => (Host: me.Hero.heroExp, Guest: world.Find(Friend)!.Hero.heroExp));
        Assert.True(exp.Guest > 0 && exp.Host > exp.Guest, $"{exp}");
    }

    [Fact]
    public void The_dead_are_announced_once_the_guest_has_arrived_not_while_he_is_loading()
    {
        game.Play(15);
        Visit(loading: 2);
        game.Until("the news that he is here", () =>
        {
            var said = Text("Bubbles") ?? "";
            Assert.DoesNotContain("When friends get together", said);
            return said.Contains("is here");
        });
        game.UntilText("When friends get together");
    }

    [Fact]
    public void The_largest_wave_comes_up_complete_and_on_dry_ground_wherever_the_hero_stands()
    {
        const int Largest = 7;
        var ponds = Scenes.FindAll<Obstacle>().Where(thing => thing.Object.Name == "pond").ToList();
        Assert.NotEmpty(ponds);
        game.OnServer((_, me) => me.Hero.level = 3 * (Largest - 1));
        for (var x = -14; x <= 6; x += 2)
            for (var z = -12; z <= 6; z += 2)
            {
                var dead = game.Ask((world, me) =>
                {
                    (me.Account.X, me.Account.Z) = (x, z);
                    foreach (var one in Creatures.In(me.Place)) one.GoesAt = world.Now.AddDays(-1);
                    world.Get<Creatures>().Tick();
                    world.Get<Sieges>().Send(me, more: 0);
                    return Creatures.In(me.Place).Select(one => new Vector3(one.Position.X, 0, one.Position.Y)).ToList();
                });
                Assert.True(dead.Count == Largest, $"only {dead.Count} come when the hero is at {x} {z}");
                foreach (var at in dead)
                    Assert.True(ponds.TrueForAll(pond => Vector3.Distance(pond.Transform.Position, at) > pond.Radius + 0.3f), $"one comes up at {at} when the hero is at {x} {z}");
            }
    }

    [Fact]
    public void With_friends_together_the_dead_come_in_waves_once_a_day_even_for_a_newcomer()
    {
        const int FirstJourney = 12700013;
        game.OnServer((_, me) => me.Account.Saved<server::Nerrin.Server.Guide>().Step = FirstJourney);
        Mox.Controller.GuideController.Instance.OnLogin(FirstJourney);
        Mox.Controller.GuideController.Instance.CheckState(null);
        game.UntilText("Travel to Dry Creek", "NoviceCollectionPanel");
        Visit();
        game.UntilText("When friends get together, the dead come");
        game.UntilText("Defend one home with a friend: beat every wave  0/9", "Quests");
        // The guide's goal would lead the player away from his friend.
        game.UntilText("First defend this home with your friend", "NoviceCollectionPanel");
        Assert.Equal(0u, Mox.Controller.Goal.RaidId);
        for (var wave = 1; wave <= 9; wave++)
        {
            game.Until("the dead", () => game.Ask((_, me) => me.Account.Saved<Siege>().IsOn), 70);
            // A friend who arrives late still finishes the quest, since the earlier waves count for him too.
            if (wave == 5) game.OnServer((world, _) => world.Find(Friend)!.Account.Saved<Journal>().Quests.Clear());
            // Looking at the map doesn't drive the dead away.
            game.Press(Key.M);
            game.UntilHome();
            game.Press(Key.M);
            game.UntilHome();
            Assert.Equal((1 + (wave + 2) / 3, wave % 3 == 0), game.Ask((world, me) =>
            {
                var dead = Creatures.In(me.Place).OfType<Creature>().Where(creature => creature.IsAlive).ToList();
                foreach (var one in dead) world.Get<Fights>().Wound(Fights.Of(world.Find(Friend)!), one, 1000);
                return (dead.Count, dead.Exists(one => one.Kind == Leader));
            }));
            // When the friend strikes the last blow, the camera stays with the hero and time goes on.
            game.Play(0.5);
            Assert.Equal((false, 1), (wave % 3 != 0 && Data.cameraManager!.isDeathFocus, Clock.TimeScale));
        }
        game.UntilText("No more waves here today");
        game.UntilText("Tell Old Bert", "Quests");
        Assert.Equal([9], game.Ask((world, _) => world.Find(Friend)!.Account.Saved<Journal>().Quests.Single().Counts));
        Assert.Empty(game.Ask((_, me) => me.Account.Saved<server::Nerrin.Server.Guide>().Seen));
        game.OnServer((world, _) => world.Announce(new HeroArrived(world.Find(Friend)!)));
        game.Play(80);
        Assert.False(game.Ask((_, me) => me.Account.Saved<Siege>().IsOn));
    }

    /// <summary>Players who have finished "Side by side" are left in peace, even before telling Old Bert, until somebody arrives who still needs the waves.</summary>
    [Fact]
    public void Friends_who_have_beaten_their_waves_are_left_in_peace_until_somebody_comes_who_has_not()
    {
        const uint Together = 60005120;
        const int Newcomer = 51;
        void Finish(long uid, bool isToldBert) => game.OnServer((world, _) =>
            world.Find(uid)!.Account.Saved<Journal>().Quests.Add(new() { Id = Together, Counts = [9], IsHandedIn = isToldBert }));
        Finish((long)Data.myId, isToldBert: true);
        Visit();
        Finish(Friend, isToldBert: false);
        for (var second = 0; second < 70; second++)
        {
            game.Play(1);
            Assert.DoesNotContain("dead come", Text("Bubbles") ?? "");
            Assert.DoesNotContain("No more waves", Text("Bubbles") ?? "");
        }
        Assert.False(game.Ask((_, me) => me.Account.Saved<Siege>().IsOn));
        Visit(Newcomer);
        game.UntilText("When friends get together, the dead come");
        game.Until("the dead", () => game.Ask((_, me) => me.Account.Saved<Siege>().IsOn), 60);
    }

    /// <summary>The host's client controls the dead, so they leave with him and return when he is back.</summary>
    [Fact]
    public void The_dead_are_still_there_when_a_newcomer_who_died_at_home_is_revived()
    {
        const int FirstJourney = 12700013;
        game.OnServer((_, me) => me.Account.Saved<server::Nerrin.Server.Guide>().Step = FirstJourney);
        Visit();
        game.OnServer((world, me) =>
        {
            world.Get<Sieges>().Send(me, more: 2, withLeader: true);
            world.Get<Fights>().Wound(Fights.Of(me), Creatures.In(me.Place).OfType<Creature>().First(creature => creature.Kind == Prowler), 1000);
            world.Get<Fights>().Harm(me, 1000);
        });
        game.Click("Death/Revive");
        game.UntilHome();
        Assert.True(game.Ask((_, me) => me.Account.Saved<Siege>().IsOn));
        Assert.Equal([Leader, Prowler], game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Where(creature => creature.IsAlive).Select(creature => (int)creature.Kind)).Order().Reverse());
    }

    [Fact]
    public void A_hero_revived_at_home_among_the_dead_has_a_moment_before_they_attack()
    {
        Visit();
        game.OnServer((world, me) => world.Get<Sieges>().Send(me, more: 4));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1000));
        game.Click("Death/Revive");
        game.UntilHome();
        static float Nearest() => Data.playerUnits.GetUnits().OfType<EnemyUnit>().Min(enemy => enemy.DistanceTo(Hero));
        var before = Nearest();
        game.Play(FightRule.Look - 0.1);
        Assert.InRange(Nearest(), before - 2, float.MaxValue);
        game.Until("a bite", () => Hero.ClientData.Hp < Hero.ClientData.MaxHp);
    }

    /// <summary>A hero who is alone loses his protection when he strikes, just as he does where players meet.</summary>
    [Fact]
    public void Striking_ends_the_heros_moment_of_peace()
    {
        game.TravelTo(23000201);
        Assert.True(Mox.Manager.LoginOpenPanelsManager.IsSheltered);
        game.Press(Key.Space);
        game.Until("its end", () => !Mox.Manager.LoginOpenPanelsManager.IsSheltered, 1);
    }

    [Fact]
    public void A_wave_counts_even_if_the_guest_has_left_but_not_on_a_clients_word_alone()
    {
        var guest = Visit();
        (bool, int) State() => game.Ask((_, me) => (me.Account.Saved<Siege>().IsOn, me.Account.Saved<FriendsDay>().Beaten));
        var foe = game.Ask((world, me) =>
        {
            world.Get<Sieges>().Send(me, more: 0);
            var one = Creatures.In(me.Place).OfType<Creature>().Single();
            one.Position = me.Position + System.Numerics.Vector2.UnitY;
            return one.Id;
        });
        Data.SendData(new common.FightInfo { attUnitId = (long)Data.myId, skillId = (int)Data.GetCurrentNormalSkill(), ext = { new common.FightInfoExt { targetId = foe, sneakCrit = 1, pos = "0,0,0" } } }, FIGHT_INFO);
        game.Until("its end", () => State() == (false, 0));

        game.OnServer((world, me) => world.Get<Sieges>().Send(me, more: 0));
        guest.Dispose();
        game.Play(1);
        game.OnServer((world, me) => world.Get<Fights>().Wound(Fights.Of(me), Creatures.In(me.Place).OfType<Creature>().Single(one => one.IsAlive), 1000));
        Assert.Equal((false, 1), State());
    }

    /// <summary>Time goes on where a guest is, so the host doesn't stay at his map for ever.</summary>
    [Fact]
    public void An_idle_host_at_the_map_is_disconnected_and_his_guest_plays_on()
    {
        using var guest = Visit();
        var home = game.Ask((_, me) => me.Place);
        game.Press(Key.M);
        game.UntilHome();
        game.LeaveAlone(610);
        Assert.False(Data.tcpClient.Connected);
        var spot = game.Ask((world, _) => world.Find(Friend)!.Position);
        Step(guest, spot.X, spot.Y - 0.5f);
        game.Play(0.5);
        Assert.Equal((home, false), game.Ask((world, _) => (world.Find(Friend)!.Place, world.Find(Friend)!.Position == spot)));
        game.Press(Key.Space);
        game.UntilHome();
        game.Until("the guest", () => Guest is { CanUseRes: true });
    }

    [Fact]
    public void The_dead_keep_coming_once_a_guest_who_died_is_revived()
    {
        var guest = Visit();
        game.Until("the dead", () => game.Ask((_, me) => me.Account.Saved<Siege>().IsOn), 70);
        game.OnServer((world, me) =>
        {
            world.Get<Fights>().Harm(world.Find(Friend)!, 1000);
            foreach (var one in Creatures.In(me.Place).OfType<Creature>().Where(creature => creature.IsAlive).ToList()) world.Get<Fights>().Wound(Fights.Of(me), one, 1000);
        });
        Send(guest, SCENE_ASK_REVIVE, new map.C2S_askRevive());
        Send(guest, SCENE_READY, new map.C2S_ready { raidId = game.Ask((world, _) => world.Find(Friend)!.Raid.Id) });
        game.Until("the guest", () => Guest is { CanUseRes: true, IsDead: false });
        game.Until("more of them", () => game.Ask((_, me) => me.Account.Saved<Siege>().IsOn), 70);
    }

    [Fact]
    public void After_the_guest_has_left_only_as_many_of_the_dead_stay_as_come_for_one_player()
    {
        uint[] Dead() => game.Ask((_, me) => Creatures.In(me.Place).OfType<Creature>().Where(creature => creature.IsAlive).Select(creature => creature.Kind).ToArray());
        var guest = Visit();
        game.OnServer((world, me) =>
        {
            me.Hero.level = 3; // from this level on, there are two
            world.Get<Sieges>().Send(me, more: 3, withLeader: true);
        });
        game.Play(1);
        Assert.Equal(5, Dead().Length);
        guest.Dispose();
        game.Until("the others to leave", () => Dead() is [Prowler, Prowler] && Data.playerUnits.GetUnits().Count(unit => unit is EnemyUnit { IsDead: false }) == 2);
        Assert.True(game.Ask((_, me) => me.Account.Saved<Siege>().IsOn));
    }

    [Fact]
    public void A_guest_helps_build_what_his_host_has_planned_with_his_own_materials()
    {
        const int Floor = 40001;
        var guest = Visit();
        var plan = game.Ask((_, me) => me.Account.Saved<Plans>().Owned.Single().bluePrintsId);
        Data.SendData(new request.PlaceBluePrintsBuildingReq { itemId = plan, x = 3, z = -5 }, BULE_PRINTS_BUILDING_PLACE);
        game.Play(1);
        // The guest sees the plan, although he arrived before it was laid out.
        while (Wait(() => guest.Expect<response.FurnitureAndBuildingList>(Mox.Network.ServerPushId.SYNC_SCENE_FURNITURE_AND_BUILDING)).bluePrintsBuildingList.Count == 0) { }
        int Pieces() => Mox.Manager.BuildingManager.Instance.GetBuildingCount(Floor);
        var (before, help) = (Pieces(), new common.IntInfo { value = 1 });
        Assert.NotEqual(0, Refused(guest, LOCAL_HELP_BUILD, help));
        game.OnServer((world, _) => world.Get<Bags>().Give(world.Find(Friend)!, Goods.Of(Wood, 20)));
        Send(guest, LOCAL_HELP_BUILD, help);
        game.UntilText("A friend is helping you build");
        Assert.Equal(before + 1, Pieces());
        for (var part = 2; part <= 11; part++) Send(guest, LOCAL_HELP_BUILD, help);
        game.Until("the shed", () => game.Ask((_, me) => me.Account.Saved<Plans>().LaidOut.Single().status) == 1);
        Assert.Equal(0, game.Ask((world, _) => world.Get<Bags>().Count(world.Find(Friend)!, Wood)));
    }

    /// <summary>When the host returns from the map, his client gets the whole house, including what was built meanwhile.</summary>
    [Fact]
    public void A_guests_work_done_while_the_host_looks_at_the_map_appears_at_home_and_not_on_the_map()
    {
        const int Shed = 40701;
        var guest = Visit();
        game.OnServer((world, me) =>
        {
            me.Account.Saved<Plans>().LaidOut.Add(new() { buildingId = 1, unitId = UnitIds.OfDrawing(1), itemId = Shed, x = 3, z = -5 });
            world.Get<Bags>().Give(world.Find(Friend)!, Goods.Of(Wood, 20));
        });
        int Pieces() => Mox.Manager.BuildingManager.Instance.GetBuildingCountByType(1);
        var before = Pieces();
        game.Press(Key.M);
        game.UntilHome();
        var onMap = Pieces();
        Send(guest, LOCAL_HELP_BUILD, new common.IntInfo { value = 1 });
        Assert.Equal(onMap, Pieces());
        game.Press(Key.M);
        Send(guest, LOCAL_HELP_BUILD, new common.IntInfo { value = 1 });
        game.UntilHome();
        game.Play(1);
        Assert.Equal((0, before + 2), (onMap, Pieces()));
    }

    /// <summary>Opens the map, or closes it.</summary>
    void LookAtMap()
    {
        game.Press(Key.M);
        game.UntilHome();
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void A_guest_repairs_with_his_own_materials_even_while_the_host_looks_at_the_map(bool atMap)
    {
        const int Wall = 40011, Chest = 4106, DryCreek = 23000104, HostIsAway = 5306;
        var (wall, chest) = game.Ask((_, me) =>
        {
            var wall = me.Account.Saved<House>().Pieces.First(piece => piece.itemId == Wall);
            var chest = Furnishings.SetUp(me.Account, new() { itemId = Chest, x = 7, z = -9 });
            (wall.hp, chest.hp) = (0, 0);
            return (wall.unitId, chest.unitId);
        });
        LookAtMap();
        LookAtMap();
        var guest = Visit();
        game.Until("the ruins", () => Mox.Manager.FurnitureAndBuildingMgr.Instance.HarmedCount == 2);
        if (atMap) LookAtMap();
        var bag = game.Account("Saved.Bag.Items")!.ToString();
        Assert.NotEqual(0, Refused(guest, REPAIR_GENERAL_BUILDING, new common.LongInfo { value = wall }));
        game.OnServer((world, _) => world.Get<Bags>().Give(world.Find(Friend)!, Goods.Of(Wood, 20)));
        foreach (var thing in new[] { wall, chest }) Send(guest, REPAIR_GENERAL_BUILDING, new common.LongInfo { value = thing });
        game.UntilText("A friend is repairing your house");
        Assert.NotEqual(0, Refused(guest, REPAIR_GENERAL_BUILDING, new common.LongInfo { value = wall }));
        if (atMap) LookAtMap();
        game.Until("the house to be whole", () => Mox.Manager.FurnitureAndBuildingMgr.Instance is { HarmedCount: 0, _allFurnitureAndBuildings.Count: > 0 });
        Assert.Equal(bag, game.Account("Saved.Bag.Items")!.ToString());
        Assert.InRange(game.Ask((world, _) => world.Get<Bags>().Count(world.Find(Friend)!, Wood)), 1, 17);

        game.OnServer((world, me) =>
        {
            me.Account.Saved<House>().Pieces.Find(piece => piece.unitId == wall)!.hp = 0;
            world.Get<Places>().Enter(me, world.Rules.FindRaid(DryCreek)!);
        });
        game.UntilHome();
        Assert.Equal(HostIsAway, Refused(guest, REPAIR_GENERAL_BUILDING, new common.LongInfo { value = wall }));
        // From his own home the guest can't repair anything at his friend's.
        game.OnServer((world, _) => world.Get<Places>().Enter(world.Find(Friend)!, world.Rules.Home));
        Refused(guest, REPAIR_GENERAL_BUILDING, new common.LongInfo { value = wall });
        Assert.Equal(0, game.Ask((_, me) => me.Account.Saved<House>().Pieces.Find(piece => piece.unitId == wall)!.hp));
    }

    [Fact]
    public void A_player_who_gathers_while_his_model_is_loading_causes_no_warning()
    {
        using var guest = Other(Friend);
        var raid = game.Ask((world, me) =>
        {
            var friend = world.Find(Friend)!;
            world.Get<Places>().Enter(friend, world.Rules.Raids.First(raid => world.Get<Neighbors>().Owner(friend.Account, raid) == me.Uid));
            return friend.Raid.Id;
        });
        Send(guest, SCENE_READY, new map.C2S_ready { raidId = raid });
        game.Until("the guest", () => Guest != null);
        Assert.False(Guest!.CanUseRes);
        List<string> warnings = [];
        void Note(LogLevel level, string text, Exception? _) { if (level == LogLevel.Warning) warnings.Add(text); }
        Log.Written += Note;
        try { new Mox.Network.ServerPushImpl().OnSyncGatherAction(new common.GatherAction { action = true, actorId = Friend, globalId = Resource("Berry bush").resource.globalId }); }
        finally { Log.Written -= Note; }
        Assert.Empty(warnings);
    }

    /// <summary>A prowler beats the wall, and the host stands far from it.</summary>
    BaseUnit Besiege()
    {
        game.StandAt(new(1, 0, -13));
        var id = (ulong)game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, new(-5.3f, -3.2f)).Id);
        game.Until("a blow at the wall", () => Data.GetPlayerUnit(id) is { lockTargetId: not 0 });
        return Data.GetPlayerUnit(id)!;
    }

    [Fact]
    public void No_lesson_comes_while_the_dead_beat_the_walls_unless_the_host_ignores_them()
    {
        const int HatLesson = 12800012;
        static bool ShowsLesson() => Scenes.Find("Tutorial/Lesson") != null;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1702, 6)));
        Besiege();
        Mox.Tutorial.TutorialSystem.Instance.InitTutorial(HatLesson);
        game.Play(50);
        Assert.False(ShowsLesson());
        game.Until("the lesson", ShowsLesson);
        game.Play(30);
        Assert.True(ShowsLesson());
    }

    [Theory]
    [InlineData("a tap")]
    [InlineData("a held key")]
    [InlineData("a click")]
    public void The_host_runs_to_the_dead_who_are_beating_his_walls_in_plain_view(string press)
    {
        var prowler = Besiege();
        Assert.True(Hero.DistanceTo(prowler) > GameConfig.MoveAttackRange + 2);
        if (press == "a click") game.Click("Hud/Attack");
        else game.Hold(Key.Space, press == "a tap" ? 0.1 : 4);
        game.Until("his blow", () => prowler.ClientData.Hp < prowler.ClientData.MaxHp, 6);
    }

    /// <summary>The host's client controls the prowlers; the server decides what their blows do to a guest.</summary>
    [Fact]
    public void A_prowler_turns_on_a_guest_who_strikes_it_and_can_kill_him()
    {
        var guest = Visit();
        // The host is so far away that the prowler doesn't go for him.
        game.StandAt(new(1, 0, 3));
        game.OnServer((world, _) => (world.Find(Friend)!.Account.X, world.Find(Friend)!.Account.Z) = (-1, -12));
        Step(guest, -1, -12.2f);
        game.Play(9);
        var foe = game.Ask((world, me) => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, new(-1, -15)).Id);
        game.Play(5);
        Assert.Equal(Guest!.ClientData.MaxHp, Guest.ClientData.Hp);
        Strike(guest, foe);
        game.Until("the first wound", () => Guest!.ClientData.Hp < Guest.ClientData.MaxHp, 30);
        Assert.Equal(game.Ask((world, _) => world.Find(Friend)!.Hero.hp), (int)Guest!.ClientData.Hp);
        game.OnServer((world, _) => Fights.Of(world.Find(Friend)!).Hp = 1);
        game.Until("his death", () => Guest is { IsDead: true }, 30);
        Assert.Equal(0, game.Ask((world, _) => world.Find(Friend)!.Hero.hp));
        Assert.Equal(foe, game.Ask((world, _) => Fights.Of(world.Find(Friend)!).Killer));
    }

    /// <summary>The host's client controls the prowlers, which stand still while it shows the map.</summary>
    [Fact]
    public void A_guest_who_strikes_a_prowler_brings_the_host_back_from_the_map_and_tells_him_why()
    {
        var guest = Visit();
        var foe = game.Ask((world, me) =>
            world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + new System.Numerics.Vector2(-12, 0)).Id);
        RaidManager.Instance.TryEnterRaid(RaidConfig.World);
        game.UntilHome();
        Assert.Equal(RaidConfig.World, Data.CurrentRaidId);
        Strike(guest, foe);
        game.Until("the host's home", () => Data.CurrentRaidId == RaidConfig.Home && Data.GetPlayerUnit((ulong)foe) is { CanUseRes: true });
        game.UntilText($"Map closed. {Guest!.ClientData.Name} is fighting at your home");
        // Now the prowler strikes the host.
        var health = Hero.ClientData.Hp;
        game.StandAt(Data.GetPlayerUnit((ulong)foe)!.LocalPosition);
        game.Until("its blow", () => Hero.ClientData.Hp < health);
        game.Press(Key.M);
        game.UntilText("You can't open the map while under attack");
    }

    [Fact]
    public void A_wave_that_has_been_announced_brings_the_host_back_from_the_map()
    {
        Visit();
        game.UntilText("When friends get together, the dead come");
        game.Press(Key.M);
        game.UntilHome();
        Assert.Equal(RaidConfig.World, Data.CurrentRaidId);
        game.UntilText("The dead are at your door", seconds: 60);
        Assert.Equal((RaidConfig.Home, Hero.ClientData.MaxHp), (Data.CurrentRaidId, Hero.ClientData.Hp));
    }

    /// <summary>The guest's reward waits for him, but the siege doesn't.</summary>
    [Fact]
    public void A_siege_ends_with_its_last_prowler_even_if_the_guest_who_killed_it_is_looking_at_the_map()
    {
        Visit();
        Assert.False(game.Ask((world, me) =>
        {
            var (siege, friend) = (me.Account.Saved<Siege>(), world.Find(Friend)!);
            (siege.IsOn, siege.Left, siege.NextAt) = (true, 1, int.MaxValue);
            var foe = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + new System.Numerics.Vector2(-12, 0));
            world.Get<Places>().Look(friend, atMap: true);
            world.Get<Fights>().Wound(Fights.Of(friend), foe, 1000);
            return siege.IsOn;
        }));
    }

    [Fact]
    public void A_host_returning_home_to_a_guest_finds_no_prowler_at_the_entrance()
    {
        Visit();
        game.OnServer((world, me) =>
        {
            var siege = me.Account.Saved<Siege>();
            (siege.IsOn, siege.Left, siege.NextAt) = (true, 1, int.MaxValue);
            world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + System.Numerics.Vector2.UnitY);
        });
        game.OnServer((world, me) => world.Get<Places>().Enter(me, world.Rules.Home));
        game.UntilHome();
        Assert.True(game.Ask((_, me) => Creatures.In(me.Place) is [var one] && System.Numerics.Vector2.Distance(one.Position, me.Position) > 5));
        game.Until("the guest again", () => Guest is { CanUseRes: true });
    }

    /// <summary>Only the host's own client knows the stray. What guests are shown mustn't come back to it as another pet.</summary>
    [Fact]
    public void A_puppy_that_guests_see_stays_with_the_host_after_he_has_looked_at_the_map()
    {
        game.OnServer((world, me) =>
        {
            me.Hero.level = (int)GameConfig.PetBtnUnlockLevel;
            world.Get<Heroes>().Tell(me);
        });
        var guest = Visit();
        game.Play(1);
        UntilPuppy(guest);
        game.Press(Key.M);
        game.UntilHome();
        game.Press(Key.M);
        game.UntilHome();
        game.Play(1);
        Assert.Equal((uint)PetMgr.TempPetEnemyCfgId, Data.GetPlayerPet(Data.myId)?.ClientData.SubType);
        Assert.Equal(0, Prefs.GetInt(Mox.Constants.PlayerPrefsKeyConstants.PICKUP_FIRST_PET));

        var raid = game.Ask((world, _) =>
        {
            var friend = world.Find(Friend)!;
            world.Get<Places>().Enter(friend, friend.Raid);
            return friend.Raid.Id;
        });
        Send(guest, SCENE_READY, new map.C2S_ready { raidId = raid });
        UntilPuppy(guest);
    }

    static void UntilPuppy(Net.Peer guest)
    {
        while (!Wait(() => guest.Expect<map.S2C_actorEnterScene>(Mox.Network.ServerPushId.ENTER_SCENE_ACTOR_LIST)).units.Exists(unit => unit.configId == PetMgr.TempPetEnemyCfgId)) { }
    }

    [Fact]
    public void Things_the_host_drops_stay_there_even_if_his_guest_leaves_at_that_moment()
    {
        Visit();
        game.Press(Key.I);
        game.Click("Bag/List/Slot1");
        game.UntilText("Drop", "Bag/Throw");
        var button = game.Reach("Bag/Throw");
        game.Line.Stall(1);
        game.Click(button);
        game.OnServer((world, _) => world.Get<Places>().Enter(world.Find(Friend)!, world.Rules.Home));
        game.UntilText("8 × Berries", "LootPlate");
    }

    /// <summary>The wood lies behind the left wall of the house.</summary>
    [Fact]
    public void Nobody_takes_things_through_a_wall_but_a_click_leads_him_to_them_through_the_door()
    {
        game.OnServer((world, me) => world.Get<Gifts>().Put(me.Uid, new()
        {
            Place = Gifts.KeyOf(me.Place), From = me.Uid, Item = Wood, Count = 1, X = -1, Z = 3, Until = int.MaxValue,
        }));
        game.StandAt(new(-2.6f, 0, 3));
        game.UntilText("Wood", "LootPlate");
        game.Press(Key.E);
        game.Play(1);
        Assert.Single(DropMgr.Instance.OnGround);
        game.Click("LootPlate");
        game.Until("the wood", () => !DropMgr.Instance.OnGround.Any(), 10);
        Assert.InRange(Hero.LocalPosition.X, -2, 4);
    }

    [Fact]
    public void Signs_over_things_dropped_together_do_not_overlap()
    {
        const int Many = 5;
        Visit();
        game.OnServer((world, me) =>
        {
            for (var i = 0; i < Many; i++) world.Get<Gifts>().Lay(me, Goods.Of(Wood, 19));
        });
        List<ScreenArea> Signs() => [.. Scenes.FindAll<TargetPosition>().Where(sign => sign.Name.StartsWith("LootPlate")).Select(sign =>
        {
            var plate = sign.Object.GetComponentsInChildren<Widget>().MaxBy(widget => widget.Width)!;
            return ScreenArea.Of(plate.Transform, plate.Rectangle.Min, plate.Rectangle.Max);
        })];
        game.Until("the signs", () => Signs().Count == Many);
        game.Play(1);
        var signs = Signs();
        Assert.All(signs, sign => Assert.Single(signs, sign.Meets));
    }

    /// <summary>The host stands in his house, with his guest behind its back wall.</summary>
    [Fact]
    public void Things_that_cannot_be_thrown_to_a_friend_land_beside_the_hero_and_not_under_him()
    {
        Visit();
        var away = game.Ask((world, me) =>
        {
            var friend = world.Find(Friend)!.Account;
            (me.Account.X, me.Account.Z, friend.X, friend.Z) = (1, 3, 1, 10.9f);
            world.Get<Gifts>().Lay(me, Goods.Of(Wood, 1));
            return System.Numerics.Vector2.Distance(me.Position, world.Saved<Ground>().Gifts.Single().At);
        });
        Assert.InRange(away, 0.5f, 3);
    }

    /// <summary>A cheating client gets nothing out of somebody else's home.</summary>
    [Fact]
    public void A_guest_can_take_build_and_break_nothing_and_nobody_can_harm_anybody()
    {
        const int Furniture = 1;
        var guest = Visit();
        string House() => game.Account("Saved.House")!.ToJsonString() + game.Account("Saved.Harvests");
        var before = House();
        var tree = Resource("Tree");
        game.OnServer((world, _) => (world.Find(Friend)!.Account.X, world.Find(Friend)!.Account.Z) = (tree.resource.x, tree.resource.z));
        Assert.NotEqual(0, Refused(guest, SCENE_START_COLLECT, new request.CollectResourceReq { globalId = tree.resource.globalId, x = tree.resource.x, z = tree.resource.z }));
        Assert.NotEqual(0, Refused(guest, FURNITURE_RETRIEVE, new common.IntInfo { value = Furniture }));
        Assert.NotEqual(0, Refused(guest, BUILDING_RETRIEVE, new common.IntInfo { value = 1 }));
        Send(guest, FIGHT_INFO, new common.FightInfo { attUnitId = Friend, skillId = Sword, ext = { new common.FightInfoExt { targetId = (long)Data.myId, sneakCrit = 1, pos = "0,0,0" } } });
        var health = Nerrin.Driving.Driver.Hero.ClientData.Hp;
        game.OnServer((world, me) => (world.Find(Friend)!.Account.X, world.Find(Friend)!.Account.Z) = (me.Position.X, me.Position.Y - 1));
        game.Play(9);
        Send(guest, SCENE_CAST_COMMON_ATTACK, new map.C2S_castNormalAttack { targetId = (long)Data.myId, skillId = Sword });
        game.Click(Guest!.LocalPosition + Vector3.UnitY);
        game.UntilText("is on your side");
        game.Play(6);
        game.Click(Guest!.LocalPosition + Vector3.UnitY);
        game.UntilText("is on your side");
        Guest!.OnHit();
        game.Holding(Key.Space, () => game.Play(2));
        Assert.Equal((before, health, Guest.ClientData.MaxHp), (House(), Nerrin.Driving.Driver.Hero.ClientData.Hp, Guest.ClientData.Hp));
    }

    [Fact]
    public void Clicking_a_dead_friend_or_pressing_E_beside_him_says_that_he_has_fallen()
    {
        Visit();
        game.OnServer((world, _) => world.Get<Fights>().Harm(world.Find(Friend)!, 1000));
        game.Until("the friend to die", () => Guest!.IsDead);
        game.StandAt(Guest!.LocalPosition - Vector3.UnitX);
        game.Press(Key.E);
        game.UntilText("has fallen.");
        game.Play(6);
        game.Click(Guest!.LocalPosition);
        game.UntilText("has fallen.");
    }

    [Fact]
    public void A_reconnect_changes_nothing_at_home_even_with_a_guest_there()
    {
        Visit();
        var foe = game.Ask((world, me) =>
        {
            var foe = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Prowler)!, me.Position + new System.Numerics.Vector2(-12, 0));
            foe.Hp -= 5;
            return (foe.Id, foe.Hp);
        });
        game.LogInAgain();
        game.Until("the prowler and the guest", () => Data.GetPlayerUnit((ulong)foe.Id) is { CanUseRes: true } && Guest is { CanUseRes: true });
        Assert.Equal(foe.Hp, Data.GetPlayerUnit((ulong)foe.Id)!.ClientData.Hp);
    }
}
