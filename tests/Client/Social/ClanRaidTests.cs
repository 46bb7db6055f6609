extern alias server;
using common;
using Jq.ConfigGen;
using Nerrin.Client.Tests.Gathering;
using Nerrin.Client.Tests.Net;
using request;
using server::Nerrin.Server;
using static Mox.Network.ClientRequestId;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Social;

/// <summary>The clan's own place, and what the dead leave there and where strangers meet.</summary>
public sealed class ClanRaidTests : SocialGame
{
    const int Barrow = 23005301, DryCreek = 23000104, Plank = 1703, KeptForItsOwner = 5302, JoinedTooLate = 7113, Crown = 2571, Lantern = 5351, Grasp = 51940021;

    static EnemyUnit? King => Data.playerUnits.GetUnits().OfType<EnemyUnit>().FirstOrDefault(unit => !unit.IsDead);
    static common.Resource[] Corpses => [.. GatherMgr.Instance.ResDicValues.Select(res => res.resource).Where(record => record.configId == GatherConfig.Corpse)];

    int Count(int item) => game.Ask((world, me) => world.Get<Bags>().Count(me, item));

    void FoundAndGo()
    {
        Clans.CreateClanRequest("Owls", "", "Open to all");
        game.TravelTo(Barrow);
        game.Click("MessageBox/Yes");
        game.Until("the king", () => King is { CanUseRes: true });
    }

    void Kill(long uid) => game.OnServer((world, _) => world.Get<Fights>().Harm(world.Find(uid)!, 1000));

    [Fact]
    public void The_king_can_be_killed_once_a_day_and_his_hoard_counts_down_to_the_next_time()
    {
        FoundAndGo();
        game.StandAt(King!.LocalPosition - System.Numerics.Vector3.UnitZ * 1.8f);
        game.OnServer((_, me) => Creatures.In(me.Place)[0].Hp = 1);
        // He calls his dead twice; they die with him.
        game.Until("his dead", () => game.Ask((_, me) => Creatures.In(me.Place).Count) == 5);
        game.HoldUntil(Key.Space, "his death", () => King == null);
        game.UntilText("He's back in 11:5", "CorpsePlate");
        game.Search("The king's hoard");
        game.Click("Crate/TakeAll");
        game.Until("its end", () => Nerrin.Engine.Scenes.Find("Crate") == null);
        Assert.Equal((1, 3), (game.Ask((world, me) => Bags.Of(me).Pieces.Count(piece => piece.itemId == Crown)), Count(Lantern)));

        game.Restart();
        game.WalkIn();
        game.UntilText("He's back in 11:5", "CorpsePlate");
        Assert.Null(King);
        Assert.Empty(Resource("The king's hoard").resource.GetItems());
        game.Skip(12 * 3600);
        game.Until("the king again", () => King != null && Scenes.Find("CorpsePlate") == null);
    }

    [Fact]
    public void Leaving_the_clan_during_the_kings_swing_does_not_dodge_the_blow()
    {
        FoundAndGo();
        game.OnServer((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            var king = (Creature)Creatures.In(me.Place)[0];
            king.Position = me.Position + System.Numerics.Vector2.UnitY;
            world.Get<Casts>().Begin(king, server::Jq.ConfigGen.SkillConfig.GetConfig(king.Row.CommonAttack)!, Fights.Of(me));
        });
        Clans.QuitClanRequest();
        game.Until("the map", () => Data.CurrentRaidId == RaidConfig.World);
        Assert.InRange(game.Ask((_, me) => me.Hero.hp), 1, 99);
    }

    [Fact]
    public void On_Auto_the_hero_does_not_attack_a_king_who_has_not_noticed_him()
    {
        Clans.CreateClanRequest("Owls", "", "Open to all");
        game.Press(Key.T);
        game.TravelTo(Barrow);
        game.Click("MessageBox/Yes");
        game.Until("the king", () => King is { CanUseRes: true });
        game.Until("Auto", () => Data.IsInAuto, 2);
        game.Play(15);
        Assert.Equal((true, 100), (King!.DistanceTo(Data.myPlayerUnit!) > 8, game.Ask((_, me) => me.Hero.hp)));
    }

    [Fact]
    public void Every_clan_member_finds_the_whole_hoard_once()
    {
        FoundAndGo();
        var fellow = Companion(50, Barrow);
        game.OnServer((world, me) =>
        {
            var king = (Creature)Creatures.In(me.Place)[0];
            king.Position = me.Position;
            world.Get<Fights>().Wound(Fights.Of(me), king, king.Hp);
        });
        game.UntilText("He's back in 11:5", "CorpsePlate");
        game.Search("The king's hoard");
        game.Click("Crate/TakeAll");
        game.Until("its end", () => Nerrin.Engine.Scenes.Find("Crate") == null);

        var all = new PickUpResourceReq { action = 1, globalId = Resource("The king's hoard").resource.globalId, item = { new ItemSpec { itemId = Lantern, itemCount = 3 } } };
        Send(fellow, SCENE_RES_PICK_DROP, all);
        Assert.NotEqual(0, Refused(fellow, SCENE_RES_PICK_DROP, all));
        int Lanterns(long uid) => game.Ask((world, _) => world.Get<Bags>().Count(world.Find(uid)!, Lantern));
        Assert.Equal((3, 3), (Lanterns(Data.LoginUid), Lanterns(50)));
        Assert.Equal(JoinedTooLate, Refused(Companion(51, Barrow), SCENE_RES_PICK_DROP, all));
    }

    [Fact]
    public void The_king_spares_new_arrivals_and_keeps_his_wounds_until_the_dead_heroes_return()
    {
        FoundAndGo();
        game.OnServer((_, me) => (Creatures.In(me.Place)[0].Position, Creatures.In(me.Place)[0].Hp) = (me.Position + System.Numerics.Vector2.UnitY, 700));
        game.Play(5);
        Assert.Equal(100, game.Ask((_, me) => me.Hero.hp));
        game.Until("his blow", () => game.Ask((_, me) => me.Hero.hp) < 100);
        game.DieAndWake();
        game.Skip(60);
        game.TravelTo(Barrow);
        Assert.Equal(700, game.Ask((_, me) => Creatures.In(me.Place)[0].Hp));
        game.TravelTo(RaidConfig.Home);
        game.Skip(3600);
        game.TravelTo(Barrow);
        Assert.NotEqual(700, game.Ask((_, me) => Creatures.In(me.Place)[0].Hp));
    }

    [Fact]
    public void The_king_returns_to_his_place_so_that_friends_can_gather_at_the_entrance()
    {
        FoundAndGo();
        game.OnServer((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            Creatures.In(me.Place)[0].Position = me.Position + System.Numerics.Vector2.UnitY * 10;
        });
        game.Play(15);
        Assert.InRange(game.Ask((_, me) => System.Numerics.Vector2.Distance(Creatures.In(me.Place)[0].Position, me.Position)), 15, 17);
        Assert.Equal(100, game.Ask((_, me) => me.Hero.hp));
    }

    [Fact]
    public void The_Barrow_has_its_own_view_until_the_hero_leaves()
    {
        const int Home = 23000001;
        (float, float) View() => (Data.cameraManager!.cameraVerticalAngle, Data.cameraManager.cameraDistance);
        var usual = View();
        FoundAndGo();
        var row = CameraParameterConfig.GetConfig(RaidConfig.GetConfig(Barrow)!.BattleCameraParameters[0])!;
        Assert.NotEqual(usual.Item1, row.CsVerticalAngle[1]);
        Assert.Equal((row.CsVerticalAngle[1], row.CsDistance[1]), View());
        row.CsDistance = [11, 20, 23.25f];
        Data.gameViewManager!.ChangeGameViewByCamp();
        // This also happens when the window is turned.
        Data.gameViewManager.ChangeGameView(0, changeOrientation: true, forceChangeCamera: false, buildMode: false);
        Assert.Equal((row.CsVerticalAngle[1], 20), View());
        game.TravelTo(Home);
        Assert.Equal(usual, View());
    }

    [Fact]
    public void The_kings_heavy_blow_strikes_only_those_who_stay_in_its_mark()
    {
        FoundAndGo();
        bool Warns() => King!.State.ActionStateData?.StateData.Id == Grasp;
        int Hp() => game.Ask((_, me) => me.Hero.hp);
        game.StandAt(King!.LocalPosition - System.Numerics.Vector3.UnitZ * 5);
        game.OnServer((_, me) => me.Hero.hp = 100);
        game.Until("his warning", Warns);
        game.StandAt(King!.LocalPosition - System.Numerics.Vector3.UnitZ * 8);
        game.Play(2.3);
        Assert.Equal(100, Hp());

        game.Until("his next one", () => !Warns());
        game.Until("his next one", Warns);
        var before = Hp();
        game.Play(2.3);
        Assert.InRange(before - Hp(), 50, 100);
    }

    [Fact]
    public void When_the_kings_armour_breaks_he_loses_his_blow_and_kneels_for_a_moment()
    {
        FoundAndGo();
        game.StandAt(King!.LocalPosition - System.Numerics.Vector3.UnitZ * 1.8f);
        game.OnServer((world, me) =>
        {
            me.Hero.hp = 400;
            var king = (Creature)Creatures.In(me.Place)[0];
            Assert.False(king.BreaksArmor(king.Row.SuperArmor - 1, world.Now));
        });
        game.HoldUntil(Key.Space, "his fall", () => King!.State.ActionStateData?.StateData.Id == SkillConfig.SuperArmorBroken);
        var hp = game.Ask((_, me) => me.Hero.hp);
        game.Play(2.5);
        Assert.Equal(hp, game.Ask((_, me) => me.Hero.hp));
        game.Until("his next blow", () => game.Ask((_, me) => me.Hero.hp) < hp);
    }

    [Fact]
    public void The_king_turns_on_whoever_stands_in_front_of_him()
    {
        FoundAndGo();
        Companion(50, Barrow);
        game.StandAt(King!.LocalPosition - System.Numerics.Vector3.UnitZ * 6);
        long Foe() => game.Ask((_, me) => ((Creature)Creatures.In(me.Place)[0]).Foe?.Id ?? 0);
        game.Until("the king to chase the hero", () => Foe() == Data.LoginUid);
        game.OnServer((world, me) =>
        {
            var (other, king) = (world.Find(50)!, Creatures.In(me.Place)[0].Position);
            (other.Account.X, other.Account.Z) = (king.X + 1.2f, king.Y);
        });
        game.Until("the king to chase the other one", () => Foe() == 50);
    }

    [Fact]
    public void Clan_members_can_neither_strike_nor_rob_each_other()
    {
        FoundAndGo();
        game.Pacify();
        var fellow = Companion(50, Barrow);
        var hp = Driving.Driver.Hero.ClientData.Hp;
        Send(fellow, SCENE_CAST_COMMON_ATTACK, new map.C2S_castNormalAttack { skillId = (int)Combat.Ring.Kick, targetId = Data.LoginUid });
        game.Play(1);
        Assert.Equal(hp, Driving.Driver.Hero.ClientData.Hp);

        Kill(50);
        game.Play(1.1);
        Assert.Equal((0, null), (GatherMgr.Instance.CurrentGatherId, Scenes.Find("CorpsePlate")));
        game.StandAt(new(Corpses[0].x, 0, Corpses[0].z - 1));
        game.Press(Engine.Key.E);
        game.UntilText($"This belongs to {Corpses[0].uname}");
        game.OnServer((world, me) => world.Get<Boxes>().Open(me, world.Get<Resources>().Find(me.Place, Corpses[0].globalId)!));
        game.Skip(200);
        GatherMgr.Instance.SendPickUpResourceReq(Corpses[0].globalId, 1, [new ItemSpec { itemId = Wood, itemCount = 1 }]);
        game.UntilFault($"{KeptForItsOwner}");

        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(Plank, 2)));
        game.DieAndWake();
        game.Skip(3600);
        game.TravelTo(Barrow);
        game.UntilText("Gone in 10:5", "CorpsePlate");
        Assert.Equal(2, Corpses.Length);
    }

    [Fact]
    public void A_dead_hero_can_watch_the_clan_members_who_are_still_alive()
    {
        FoundAndGo();
        game.Pacify();
        Companion(50, Barrow);
        Companion(51, Barrow);
        bool Watches(ulong uid) => Data.cameraManager!.viewTarget == Data.GetPlayerUnit(uid)?.PlayerObj;

        Kill(Data.LoginUid);
        game.Click("Death/Watch");
        game.Until("the first of them", () => Watches(50) || Watches(51));
        var (first, other) = Watches(50) ? (50, 51) : (51, 50);
        game.Play(0.4);
        game.Click(Data.GetPlayerUnit((ulong)first)!.LocalPosition + System.Numerics.Vector3.UnitX * 2);
        game.Until("the other one", () => Watches((ulong)other));
        Kill(other);
        game.Until("the first again", () => Watches((ulong)first));
        game.Press(Key.Enter);
        game.Find("ChatWindow/Field");
        Kill(first);
        game.UntilText("You have fallen", "Death");
        Assert.True(Watches(Data.myId));
        game.UntilText("Nobody from your clan is left here", "Death");
        Assert.Null(Scenes.Find("Hud"));
        // Nothing is drawn over the chat.
        Assert.Null(Data.MainCamera!.Object.GetComponent<Mox.Effect.CameraExtendRenderModel>()!.panel);

        game.Press(Key.Escape);
        game.Click("Death/Revive");
        game.UntilHome();
        Assert.Equal((false, false), (Data.isObserve, Data.isOpenDeadView));
        Assert.NotNull(Scenes.Find("Hud/Menu/Map"));
    }

    [Fact]
    public void A_hero_who_wakes_where_he_fell_has_his_buttons_back_after_watching()
    {
        Clans.CreateClanRequest("Owls", "", "Open to all");
        game.Until("the clan", () => Clans.MyClanInfo != null);
        Send(Other(50), CLAN_APPLY, new ClanReq { value = Clans.MyClanInfo!.clanId });
        game.TravelTo(RaidConfig.neighbor1);
        Kill(Data.LoginUid);
        game.Click("Death/Watch");
        game.Until("the buttons to go", () => Scenes.Find("Hud/Menu/Map") != null && Scenes.Find("Hud/Hands") == null);
        game.Click("Death/Revive");
        game.Until("the buttons", () => Scenes.Find("Hud/Hands/Attack") != null);
        Assert.Equal((uint)RaidConfig.neighbor1, Data.CurrentRaidId);
    }

    [Fact]
    public void A_dead_hero_who_watches_sees_creatures_that_hide_from_the_living()
    {
        const uint Hazecat = 10716101;
        FoundAndGo();
        game.Pacify();
        Companion(50, Barrow);
        var id = game.Ask((world, me) =>
        {
            var cat = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Hazecat)!, me.Position + System.Numerics.Vector2.One, 0);
            Fights.Set(cat, server::Jq.ConfigGen.UnitStateConfig.TwoDimRow.InvisibleS, true);
            cat.SeenAt = DateTimeOffset.MaxValue;
            return (ulong)cat.Id;
        });
        game.Until("the hidden cat", () => Data.GetPlayerUnit(id) is { CanUseRes: true, State.Invisible: true });

        Kill(Data.LoginUid);
        game.Click("Death/Watch");
        game.Until("the cat to appear", () => !Data.GetPlayerUnit(id)!.State.Invisible);
        Kill(50);
        game.UntilText("You have fallen", "Death");
        Assert.True(Data.GetPlayerUnit(id)!.State.Invisible);
    }

    [Fact]
    public void Logging_out_while_watching_lets_the_player_select_by_tapping_again()
    {
        FoundAndGo();
        game.Pacify();
        Companion(50, Barrow);
        Kill(Data.LoginUid);
        game.Click("Death/Watch");
        game.Until("the watching to begin", () => Data.isObserve);
        Data.LogOut();
        game.Find("Login/Card");
        Assert.False(Data.isObserve);
    }

    [Fact]
    public void Each_clan_has_its_own_Barrow_and_players_without_a_clan_stay_out()
    {
        var stranger = Other(50);
        Assert.Equal(7103, Refused(stranger, SCENE_ENTER_RAID, new EnterRaidReq { raidId = Barrow }));
        FoundAndGo();
        Send(stranger, CLAN_CREATE, new ClanReq { clanName = "Reds" });
        Bring(50);
        Assert.Equal(2, game.Ask((world, _) => world.Places.Count(place => place.Raid.IsForClans)));

        Clans.QuitClanRequest();
        game.UntilHome();
        Assert.Equal(RaidConfig.World, Data.CurrentRaidId);
        Driving.Driver.Lua("require('Mox/GUI/Hud/CityCard').Choose(Mox.Manager.WorldMapMgr.Instance:GetClanRaid().Name)");
        game.UntilText("You need a clan to get in");
        Assert.Null(Scenes.Find("Card/Enter"));
    }

    [Fact]
    public void A_strangers_dropped_things_are_reserved_for_him_and_later_free_for_all()
    {
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        var owner = Companion(50, DryCreek);
        var before = Count(Wood);
        Kill(50);
        game.UntilText("Survivor 50's things", "CorpsePlate");
        game.UntilText("Locked for 9:5", "CorpsePlate");
        game.Search("Lost things");
        game.UntilText("Kept for their owner: 9:", "Crate");
        game.Click("Crate/Slot1");
        game.UntilFault($"{KeptForItsOwner}");
        // Only the owner can take from this box. So looking into it doesn't report that somebody else is using it; only taking is refused, since he is dead.
        const int Take = 1, LookIn = 2, SharedBox = 5303;
        Send(owner, SCENE_RES_PICK_DROP, new PickUpResourceReq { globalId = Corpses[0].globalId, action = LookIn });
        Assert.NotEqual(SharedBox, Refused(owner, SCENE_RES_PICK_DROP, new PickUpResourceReq { globalId = Corpses[0].globalId, action = Take }));

        game.Skip(600);
        game.UntilText("Click a stack", "Crate");
        game.Click("Crate/TakeAll");
        game.Until("the ground to be bare", () => Corpses.Length == 0 && Scenes.Find("CorpsePlate") == null);
        Assert.Equal(before + 7, Count(Wood));
        Assert.Empty(game.Ask((world, _) => world.Saved<Remains>().Bodies));
    }

    [Theory]
    [InlineData(true)]
    [InlineData(false)]
    public void Among_several_corpses_the_players_own_comes_first_and_locked_ones_last(bool clicks)
    {
        game.TravelTo(DryCreek);
        game.Click("MessageBox/Yes");
        game.Pacify();
        Other(50);
        Other(51);
        var place = Driving.Driver.Hero.LocalPosition;
        game.OnServer((world, me) =>
        {
            var now = (int)world.Now.ToUnixTimeSeconds();
            Lay(50, 0, age: 0);
            Lay(51, 0.3f, age: 700);
            Lay(me.Uid, 0.6f, age: 0);

            void Lay(long uid, float aside, int age)
            {
                var body = new Remains.Body { Uid = uid, RaidId = DryCreek, X = place.X + aside, Z = place.Z, Start = now - age, End = now + 900, Items = [new(Wood, 1)] };
                world.Saved<Remains>().Bodies.Add(body);
                world.Get<Resources>().Lay(me.Place, GatherConfig.Corpse, body, world.FindAccount(uid));
            }
        });
        game.StandAt(place - System.Numerics.Vector3.UnitZ);
        game.Play(1);
        foreach (var whose in new[] { "Your things", "Survivor 51's things", "Survivor 50's things" })
        {
            if (clicks) game.Click(place + System.Numerics.Vector3.UnitY * 0.1f);
            else game.Press(Key.E);
            game.UntilText(whose, "Crate");
            if (whose == "Survivor 50's things") break;
            var left = Corpses.Length - 1;
            game.Click("Crate/TakeAll");
            game.Until("one less", () => Corpses.Length == left);
            game.Play(1);
        }
    }
}
