extern alias server;
using System.Text.Json.Nodes;
using Jq.ConfigGen;
using Mox.Engine;
using Mox.Manager.Collision;
using Nerrin.Client.Tests.Gathering;
using request;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Social;

/// <summary>Two members of a clan in a place where players meet.</summary>
public sealed class FriendTests : SocialGame
{
    const int DryCreek = 23000104, Mate = 50;

    static BaseUnit Fellow => Data.GetPlayerUnit((ulong)Mate)!;
    static float Lost => Fellow.ClientData.MaxHp - Fellow.ClientData.Hp;

    Net.Peer Meet()
    {
        Clans.CreateClanRequest("Owls", "", "Open to all");
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        var mate = Companion(Mate, DryCreek);
        game.Until("the hero to be free", () => Hero.State.CanMove(false));
        return mate;
    }

    [Fact]
    public void A_clan_mate_can_be_harmed_only_after_leaving_the_clan_and_then_the_duel_counts()
    {
        int Won(long uid) => game.Ask((world, _) => world.FindAccount(uid)!.Saved<DuelRecord>().Won);
        var mate = Meet();
        Fellow.OnHit();
        game.Holding(Key.Space, () => game.Play(2));
        game.Press((Key)'1');
        game.Play(1.5);
        Assert.Equal((0ul, 0f), (Data.AutoCheckLockUnitId, Lost));

        Send(mate, CLAN_QUIT, new ClanReq());
        game.Until("a stranger", () => !FightManager.IsInSameTeam(Hero, Fellow));
        Fellow.OnHit();
        game.HoldUntil(Key.Space, "a deliberate blow", () => Lost > 0);
        game.Hold(Key.W, 0.1);
        game.HoldUntil(Key.Space, "his death", () => Fellow.IsDead, 30);
        game.UntilText("Survivor 50 has fallen");
        game.OnServer((world, me) => world.Get<Fights>().Wound(Fights.Of(world.Find(Mate)!), Fights.Of(me), 1000));
        Assert.Equal((1, 1), (Won(Data.LoginUid), Won(Mate)));
    }

    [Fact]
    public void The_hero_is_wary_of_a_stranger_but_not_of_a_friend()
    {
        const int Guest = 51, Stranger = 52;
        static bool IsWary() => Text("Bubbles") is { } said && (said.Contains("I've got company") || said.Contains("I'm not alone"));
        void Greet()
        {
            for (var i = 0; i < 50; i++)
            {
                Assert.False(IsWary());
                game.Frame();
            }
        }

        game.Play(1);
        Receive(Guest);
        Greet();
        Meet();
        Greet();
        // He doesn't say the same thing twice in half a minute.
        game.Play(30);
        var stranger = Other(Stranger);
        Bring(Stranger);
        Send(stranger, SCENE_READY, new map.C2S_ready { raidId = DryCreek });
        game.Until("a remark", IsWary, 2);
    }

    [Fact]
    public void Hair_keeps_its_colour_under_a_hat()
    {
        const int Hat = 2703;
        game.Server.PatchAccount(Mate, JsonNode.Parse($$"""{ "Hero": { "equipSlot1": 1, "equipSlot1ItemId": {{Hat}} }, "Saved": { "Bag": { "Pieces": [ { "equipId": 1, "itemId": {{Hat}}, "durability": 600 } ] } } }""")!.AsObject());
        Meet();
        Assert.Equal("straw hat 2", Assert.Single(Fellow.ModelSlot!.rendererList, part => part.Object.ActiveSelf && (part.Name.Contains("hat") || part.Name.Contains("hair"))).Name);
    }

    [Fact]
    public void With_a_friend_there_the_local_goals_are_listed_above_one_that_leads_away()
    {
        const int BeatTheSentry = 12700019;
        static int Rank() => Scenes.Find("Hud/Quests")!.Transform.SiblingIndex;
        game.OnServer((_, me) => me.Account.Saved<server::Nerrin.Server.Guide>().Step = BeatTheSentry);
        game.LogInAgain();
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.UntilText("Trouble on the road", "Quests/Quest1");
        Assert.Equal(1, Rank());
        game.MoveMouse(PlaceOf(game.Find("Quests/Quest1/Call")));
        Companion(Mate, DryCreek);
        game.Until("the list to be above the goal", () => Rank() == 0);
        // The button has moved away from under the mouse.
        Assert.False(Sight.Allows(Key.None, RawInput.Pointer, null));
        game.Click("Quests/Quest1/Call");
        game.Play(0.5);
        game.ReadOn();
        game.UntilText("Beat shamblers at Dry Creek or Upper Creek  0/3", "Quests/Quest1");
    }

    [Fact]
    public void Every_level_brings_one_more_goal_for_friends()
    {
        const int LastLevel = 10;
        var offers = QuestConfig.All.Select(row => QuestConfig.GetConfig(row.Id)!)
            .Where(row => row.RemoteAccpetAbled == PlayerQuestDataMgr.DialogOnRequest && row.ReceivePostion.Contains((uint)DryCreek));
        Assert.Equal(Enumerable.Range(1, LastLevel), offers.Select(row => (int)row.MinReceiveLevel).Order());
    }

    [Fact]
    public void Two_heroes_side_by_side_look_different_and_both_show_their_names()
    {
        static string[] Worn(BaseUnit unit) => [.. unit.ModelSlot!.rendererList.Where(part => part.Object.ActiveInHierarchy).Select(part => part.Name)];
        Meet();
        Fellow.ForceStopUnitMove();
        Fellow.LocalPosition = Fellow.ServerSyncPosition = Hero.LocalPosition + new Vector3(0.8f, 0, 0.2f);
        game.Play(1);
        Assert.Contains("body", Worn(Hero));
        Assert.Contains("body 2", Worn(Fellow));
        Assert.DoesNotContain("body", Worn(Fellow));
        Assert.All(new[] { Hero, Fellow }, unit => Assert.True((bool)Nerrin.Driving.Driver.Lua($"Mox.Engine.GameDataMgr.Instance:GetPlayerUnit({unit.Pid}).hudController.view:Find('Name').ActiveSelf")!));
    }

    [Fact]
    public void Both_players_see_a_clan_mates_dog()
    {
        game.Server.PatchAccount(Mate, System.Text.Json.Nodes.JsonNode.Parse(
            """{ "Saved": { "Kennel": { "Pet": { "petId": 10700009, "name": "Rex", "hp": 80, "hunger": 50, "state": 2 } } } }""")!.AsObject());
        Meet();
        game.Until("his dog", () => Data.GetPlayerPet((ulong)Mate) is PetUnit { CanUseRes: true, PlayerObj.Object.ActiveInHierarchy: true });
        Assert.InRange(System.Numerics.Vector3.Distance(Data.GetPlayerPet((ulong)Mate)!.LocalPosition, Fellow.LocalPosition), 0.5f, 4);
    }

    [Fact]
    public void A_clan_mates_parked_motorbike_says_whose_it_is()
    {
        game.Server.PatchAccount(Mate, System.Text.Json.Nodes.JsonNode.Parse("""{ "Saved": { "Garage": { "IsRidden": true } } }""")!.AsObject());
        Send(Meet(), RIDE_VEHICLE, new common.IntArrayInfo { array = { 0 } });
        game.LogInAgain();
        game.Until("his motorbike", () => Data.playerUnits.GetUnits().OfType<VehicleUnit>().FirstOrDefault() is { CanUseRes: true });
        Data.playerUnits.GetUnits().OfType<VehicleUnit>().Single().OnHit();
        game.UntilText($"This belongs to {Fellow.ClientData.Name}");
    }

    [Fact]
    public void Two_players_can_look_into_a_strangers_lost_things_at_once_and_are_told_so()
    {
        const int LookIn = 2, Take = 1, Hide = 1707;
        var mate = Meet();
        game.OnServer((world, me) => world.Get<Resources>().Lay(me.Place, GatherConfig.Corpse,
            new Corpse { X = me.Position.X, Z = me.Position.Y + 2, End = int.MaxValue, Items = [new(Hide, 3)] }));
        game.Play(0.5);
        var crate = Resource("Lost things");
        game.StandAt(crate._objTransform!.Position + Vector3.UnitX * 1.4f);
        game.Search("Lost things");
        game.OnServer((world, me) => (world.Find(Mate)!.Account.X, world.Find(Mate)!.Account.Z) = (me.Position.X, me.Position.Y));
        PickUpResourceReq Wants(int action, params common.ItemSpec[] things)
        {
            var wish = new PickUpResourceReq { globalId = crate.resource.globalId, action = action };
            wish.item.AddRange(things);
            return wish;
        }
        Assert.Equal(5303, Refused(mate, SCENE_RES_PICK_DROP, Wants(LookIn)));
        Send(mate, SCENE_RES_PICK_DROP, Wants(Take, new common.ItemSpec { itemId = Hide, itemCount = 1 }));
        Assert.Equal(1, game.Ask((world, _) => world.Get<Bags>().Count(world.Find(Mate)!, Hide)));

        game.Press(Key.Escape);
        game.Play(1.5);
        game.Press(Key.E);
        game.UntilFault("Error Code: 5303");
        game.UntilText("Someone else is taking from this too");
        game.Click("Crate/TakeAll");
        game.Until("its end", () => Scenes.Find("Crate") == null);
    }

    [Fact]
    public void Leaving_a_game_that_a_friend_has_joined_warns_of_what_that_means_for_him()
    {
        const string Warning = "their game will pause for a moment";
        Mox.MoxMain.HasGuests = () => game.Server.HasOthers(Data.LoginUid);
        try
        {
            game.Press(Key.Escape);
            game.UntilText("Do you want to leave the game?", "MessageBox");
            game.Play(0.6);
            game.Press(Key.Escape);
            game.Until("its end", () => Scenes.Find("MessageBox") == null);
            Meet();
            game.Play(1);
            game.Press(Key.Escape);
            game.UntilText(Warning, "MessageBox");
            game.Play(0.6);
            game.Press(Key.Escape);
            game.Until("its end", () => Scenes.Find("MessageBox") == null);
            // The friend plays on while the host is at the login screen.
            Data.LogOut();
            game.Play(3);
            game.Press(Key.Escape);
            game.UntilText(Warning, "MessageBox");
        }
        finally { Mox.MoxMain.HasGuests = null; }
    }

    [Theory]
    [InlineData("Forgotten supplies", 1703, 4)]
    [InlineData("A trapper's crate", 1707, 3)]
    public void Each_friend_finds_the_whole_contents_of_a_crate_once(string name, int thing, int count)
    {
        const int LookIn = 2, Take = 1, SearchSupplies = 12700014;
        var mate = Meet();
        var crate = Resource(name);
        game.StandAt(crate._objTransform!.Position + Vector3.UnitX * 1.4f);
        game.Search(name);
        game.Click("Crate/TakeAll");
        game.Until("its end", () => Scenes.Find("Crate") == null);
        game.OnServer((world, me) =>
        {
            var other = world.Find(Mate)!.Account;
            (other.X, other.Z, other.Saved<Guide>().Step) = (me.Position.X, me.Position.Y, SearchSupplies);
        });
        Send(mate, SCENE_RES_PICK_DROP, new PickUpResourceReq { globalId = crate.resource.globalId, action = LookIn });
        Assert.Equal(name == "Forgotten supplies", game.Ask((world, _) => world.Find(Mate)!.Account.Saved<Guide>().Seen.Contains(SearchSupplies)));
        var all = new PickUpResourceReq { globalId = crate.resource.globalId, action = Take, item = { new common.ItemSpec { itemId = thing, itemCount = count } } };
        Send(mate, SCENE_RES_PICK_DROP, all);
        Refused(mate, SCENE_RES_PICK_DROP, all);
        Assert.Equal((count, count), game.Ask((world, me) => (world.Get<Bags>().Count(me, thing), world.Get<Bags>().Count(world.Find(Mate)!, thing))));
    }

    [Fact]
    public void A_clan_mates_new_name_shows_over_his_head()
    {
        var mate = Meet();
        Send(mate, CHANGE_USER_NAME, new BuildingReq { stringParam = new() { param = "Boniface" } });
        game.UntilText("Boniface");
        Assert.Equal("Boniface", Fellow.ClientData.Name);
    }

    [Fact]
    public void On_Auto_the_hero_leaves_alone_what_a_friend_is_working_on()
    {
        Meet();
        var all = GatherMgr.Instance.ResDicValues.Where(Mox.AI.PlayerAutoAI.CheckCanGather).ToArray();
        var next = all.MinBy(res => Vector3.Distance(Hero.LocalPosition, res._objTransform!.Position))!;
        int Left() => all.Sum(res => res.resource.hp);
        var (left, before) = (next.resource.hp, Left());
        game.Press(Key.T);
        game.Until("the hero to gather something", () =>
        {
            if (!next.IsLeftToOther(Hero)) Data.pushDelegate.OnSyncGatherAction(new common.GatherAction { action = true, actorId = Mate, globalId = next.resource.globalId });
            return Left() < before;
        }, 60);
        Assert.Equal(left, next.resource.hp);
    }

    [Fact]
    public void The_second_to_arrive_stands_beside_the_first()
    {
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        var mate = Other(Mate);
        game.OnServer((world, me) => world.Get<Places>().Enter(world.Find(Mate)!, me.Place.Raid));
        Send(mate, SCENE_READY, new map.C2S_ready { raidId = DryCreek });
        game.Until("the friend", () => Fellow is { CanUseRes: true });
        float Apart() => Vector3.Distance(Hero.LocalPosition, Fellow.LocalPosition);
        Assert.InRange(Apart(), 1, 2);

        var at = Hero.LocalPosition;
        Send(mate, SCENE_MOVE_END, new map.MoveActionEnd { x = at.X, z = at.Z });
        game.Play(1);
        Assert.Equal(at, Hero.LocalPosition);
        Assert.InRange(Apart(), 0.65f, 1);
    }

    [Fact]
    public void The_second_to_arrive_does_not_stand_in_the_firsts_motorbike()
    {
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        game.OnServer((_, me) => me.Account.Saved<Garage>().IsAlong = true);
        game.LogInAgain();
        VehicleUnit? Bike() => Data.playerUnits.GetUnits().OfType<VehicleUnit>().SingleOrDefault();
        game.Until("his motorbike", () => Bike() is { CanUseRes: true });
        var mate = Other(Mate);
        game.OnServer((world, me) => world.Get<Places>().Enter(world.Find(Mate)!, me.Place.Raid));
        Send(mate, SCENE_READY, new map.C2S_ready { raidId = DryCreek });
        game.Until("the friend", () => Fellow is { CanUseRes: true });
        Assert.InRange(Vector3.Distance(Hero.LocalPosition, Fellow.LocalPosition), 1, 2.5f);
        Assert.True(Vector3.Distance(Bike()!.LocalPosition, Fellow.LocalPosition) > 0.9f, $"{Fellow.LocalPosition} is in the motorbike at {Bike()!.LocalPosition}");
    }

    [Fact]
    public void Nobody_is_moved_aside_through_a_wall()
    {
        game.OnServer((world, me) =>
        {
            var wall = me.Account.Saved<House>().Pieces.First(piece => piece.side == 4);
            var (x, z) = ((wall.x - 1) * GameConfig.GridLength, (wall.z - 0.5f) * GameConfig.GridLength);
            (me.Account.X, me.Account.Z) = (x + 0.5f, z);
            Vector2? Beside(Predicate<Vector2> suits) => world.Get<ElbowRoom>().Near(me, me.Position, 0.35f, suits);
            Assert.NotNull(Beside(spot => spot.X > x && Vector2.Distance(spot, me.Position) > 0.7f));
            Assert.Null(Beside(spot => spot.X < x && Math.Abs(spot.Y - z) < 1));
        });
    }

    [Fact]
    public void A_guests_motorbike_is_parked_where_nothing_stands()
    {
        const int bed = 10030003;
        Other(Mate);
        game.OnServer((world, me) =>
        {
            var entrance = world.Rules.FindRaid((int)RaidConfig.neighbor1)!;
            var beside = new Vector2(entrance.X + 1.8f, entrance.Z) / GameConfig.GridLength;
            Furnishings.SetUp(world.FindAccount(Mate)!, new server::response.UserFurniture { itemId = bed, x = (int)MathF.Ceiling(beside.X), z = (int)MathF.Ceiling(beside.Y) });
            me.Account.Saved<Garage>().Vehicle.gasoline = 1000;
        });
        game.Server.MarchPace = double.PositiveInfinity;
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.World }, SCENE_ENTER_RAID);
        game.UntilHome();
        Data.SendData(new WorldMoveReq { toRaidId = (int)RaidConfig.neighbor1, toRaidType = 3 }, SCENE_MOVE_TO_RAID);
        Data.SendData(new EnterRaidReq { raidId = (int)RaidConfig.neighbor1 }, SCENE_ENTER_RAID);
        game.UntilHome();
        var bike = Data.playerUnits.GetUnits().OfType<VehicleUnit>().Single(bike => VehicleManager.Instance.IsMine(bike.Pid));
        bool IsFree(Vector3 at) => CollisionManager.Instance.IsFree(Hero, at, at);
        Assert.Equal((false, true), (IsFree(Hero.LocalPosition + Vector3.UnitX * 1.8f), IsFree(bike.LocalPosition)));
    }

    /// <summary>The dead have only just risen, and aren't attacking anything yet.</summary>
    [Fact]
    public void A_guest_gets_no_lesson_while_the_dead_are_coming()
    {
        const int HatLesson = 12800012;
        using var host = Other(Mate);
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        game.OnServer((world, me) =>
        {
            world.Get<Bags>().Give(me, Goods.Of(1702, 6));
            world.Get<Sieges>().Send(world.Find(Mate)!, more: 0);
        });
        game.Until("the dead", () => Data.playerUnits.GetUnits().Exists(unit => unit is EnemyUnit { CanUseRes: true }));
        Mox.Tutorial.TutorialSystem.Instance.InitTutorial(HatLesson);
        for (var second = 0; second < 20; second++)
        {
            game.Play(1);
            Assert.Null(Scenes.Find("Tutorial/Lesson"));
        }
    }

    [Theory]
    [InlineData("his friend is there")]
    [InlineData("his friend has left")]
    [InlineData("he is disconnected")]
    public void A_hero_who_dies_at_a_friends_home_gets_up_there_even_if(string though)
    {
        using var host = Other(Mate);
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        game.StandAt(new Vector3(10, 0, -9));
        game.OnServer((world, me) =>
        {
            if (though == "his friend has left") world.Get<Places>().SendToMap(world.Find(Mate)!);
            world.Get<Fights>().Harm(me, 1000);
        });
        game.UntilText("Wake here", "Death/Revive");
        if (though == "he is disconnected") game.LogInAgain();
        else
        {
            game.Click("Death/Revive");
            game.UntilHome();
        }
        Assert.Equal((RaidConfig.neighbor1, false), (Data.CurrentRaidId, Hero.IsDead));
        Assert.Equal((Mate, true, true), game.Ask((world, me) =>
            (me.Place.Owner, Vector2.Distance(me.Position, new(me.Raid.X, me.Raid.Z)) < 3, world.Get<Shelter>().Covers(me))));
        game.Play(1);
        Assert.True(Hero.State.CanMove(false));
    }

    [Fact]
    public void Returning_after_dying_at_a_friends_home_that_has_since_closed_revives_the_hero_at_his_own()
    {
        using var host = Other(Mate);
        game.LogInAgain();
        game.TravelTo(RaidConfig.neighbor1);
        game.OnServer((world, me) =>
        {
            world.Get<Places>().SendToMap(world.Find(Mate)!);
            world.Get<Fights>().Harm(me, 1000);
        });
        game.Restart(secondsAway: 3600);
        game.WalkIn();
        Assert.Equal((RaidConfig.Home, false), (Data.CurrentRaidId, Hero.IsDead));
    }

    [Fact]
    public void Both_players_earn_experience_by_their_share_even_when_dead()
    {
        const uint shambler = 10700001;
        Meet();
        long Exp(long uid) => game.Ask((world, _) => world.Find(uid)!.Hero.heroExp);
        game.OnServer((world, me) =>
        {
            var (fights, own, mate) = (world.Get<Fights>(), Fights.Of(me), Fights.Of(world.Find(Mate)!));
            Creature Bring() => world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(shambler)!, me.Position + Vector2.UnitX);
            var first = Bring();
            fights.Wound(own, first, 10);
            fights.Harm(me, 1000);
            fights.Wound(mate, first, 100);
        });
        Assert.Equal((5L, 13L), (Exp(Data.LoginUid), Exp(Mate)));
    }

    [Fact]
    public void A_lost_connection_costs_neither_the_share_nor_the_loot()
    {
        const uint shambler = 10700001;
        var mate = Meet();
        var foe = game.Ask((world, me) =>
        {
            var foe = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(shambler)!, me.Position + Vector2.UnitX);
            world.Get<Fights>().Wound(Fights.Of(world.Find(Mate)!), foe, 30);
            return foe;
        });
        mate.Dispose();
        game.Until("him to be gone", () => !game.Server.Where(Mate)!.Value.IsOnline);
        game.OnServer((world, me) => world.Get<Fights>().Wound(Fights.Of(me), foe, 100));
        using var back = Wait(() => Net.Peer.Enter(game.Server.Port, Mate));
        Assert.Equal((5L, 13L), game.Ask((world, me) => ((long)me.Hero.heroExp, (long)world.Find(Mate)!.Hero.heroExp)));
        Assert.NotEmpty(Wait(() => back.Expect<loot.LootChange>(Mox.Network.ServerPushId.SYNC_LOOT)).dropped);
    }

    [Fact]
    public void A_player_who_leaves_the_clan_is_no_longer_a_friend()
    {
        var mate = Meet();
        Assert.True(FightManager.IsInSameTeam(Hero, Fellow));
        Send(mate, CLAN_QUIT, new ClanReq());
        game.Until("a stranger", () => !FightManager.IsInSameTeam(Hero, Fellow));
        Assert.False(Data.AutoCheckLockUnitId == (ulong)Mate);
        Fellow.OnHit();
        game.Until("a lock", () => Data.AutoCheckLockUnitId == (ulong)Mate);
    }
}
