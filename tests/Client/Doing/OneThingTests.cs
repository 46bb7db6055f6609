/*
 * Lets the hero begin one activity and then another, and checks which of them goes on. The
 * constructor brings him home before each test, so a test has only to set the scene, start the
 * first activity, wait until it is visibly under way, and then press, click or strike.
 * StandAtHerb, Dig and Conjure build the situations that several tests share. Waiting matters: a
 * test that interrupts too early would pass without having interrupted anything. Some tests check
 * the opposite, that a press without effect or a key held from before leaves the activity alone.
 */
extern alias server;
using Mox.Engine;
using Mox.GUI;
using Nerrin.Client.Tests.Gathering;
using Server = server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Doing;

/// <summary>At home: anything new that the player starts ends what the hero was doing.</summary>
public sealed class OneThingTests : PlayedTests
{
    /// <summary>
    /// xUnit makes a new instance for each test case, so each one starts with a hero who has just
    /// walked in and can act.
    /// </summary>
    public OneThingTests()
    {
        game.WalkIn();
        game.Reach("Use");
    }

    /// <summary>
    /// The unit is looked up again at each use, going from the database id to the actor id and then
    /// to the client's unit. It can be null at first, so tests wait for the pattern { CanUseRes:
    /// true } before they use it.
    /// </summary>
    static BaseUnit? Motorbike => Data.GetPlayerUnit((ulong)VehicleManager.Instance.GetVehicleByDBId(1)!.actorId);

    [Fact]
    public void A_click_on_a_bush_ends_Auto()
    {
        game.StandAt(Resource("Old Bert's tools")._objTransform!.Position - Vector3.UnitZ);
        game.Play(1);
        game.Click("Hud/Auto");
        game.Until("Auto", () => Data.IsInAuto);
        var bush = Resource("Berry bush");
        game.Click(bush._objTransform!.Position + Vector3.UnitY * 0.5f);
        game.Until("the end of Auto", () => !Data.IsInAuto, 1);
        game.Until("the berries", () => bush.resource.hp == 0);
    }

    [Fact]
    public void A_click_on_the_motorbike_ends_Auto()
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        game.Click("Hud/Auto");
        game.Until("Auto", () => Data.IsInAuto);
        game.Click(Motorbike!.LocalPosition + Vector3.UnitY * 0.6f);
        game.Until("its pack", () => PanelManager.IsPanelOpened(PanelId.MOTOR_BAG_PANEL), 8);
        Assert.False(Data.IsInAuto);
    }

    [Fact]
    public void A_tap_beside_the_stick_reaches_what_lies_there()
    {
        var (bush, near) = (Resource("Berry bush"), new Vector3(300, 270, 0));
        var (at, ground) = (bush._objTransform!.Position, new Plane(Vector3.UnitY, 0));
        // Moves the hero so that the bush lies under the point beside the stick, given that the
        // camera follows him. If that point now shows the ground at (2, 0, 1) and the bush is at
        // (5, 0, 3), he moves by (3, 0, 2), and the point then shows (5, 0, 3).
        game.StandAt(Hero.LocalPosition + at - JqClient.Utils.BaseUnitUtils.ScreenPointToWorldPointOnPlane(near, ground, Data.MainCamera!));
        game.Play(1);
        game.Click(OnScreen(at + Vector3.UnitY * 0.4f));
        game.Until("the berries", () => bush.resource.hp == 0);
    }

    [Theory]
    [InlineData("attack")]
    [InlineData("skill")]
    [InlineData("Auto")]
    [InlineData("bush")]
    public void On_the_motorbike_the_player_is_told_to_get_off_first(string wish)
    {
        game.Until("a motorbike", () => Motorbike is { CanUseRes: true });
        // The motorbike has to be refuelled first, because with an empty tank the hero is refused
        // the ride.
        VehicleManager.Instance.SendUseOilMessage(1);
        Hero.RideOnRequest(Motorbike!.Pid);
        game.Until("the hero to ride", () => Hero.IsRideOn);
        if (wish == "bush") game.Click(Resource("Berry bush")._objTransform!.Position + Vector3.UnitY * 0.5f);
        else game.Press(wish == "attack" ? Key.Space : wish == "skill" ? (Key)'1' : Key.T);
        game.UntilText("Get off the motorbike first");
    }

    [Fact]
    public void One_press_leads_the_hero_round_an_obstacle_to_a_bush()
    {
        const uint DryCreek = 23000104;
        game.TravelTo(DryCreek);
        // The bush is chosen by its place, since the obstacle to be walked round belongs to that
        // spot and not to bushes in general.
        var bush = GatherMgr.Instance.ResDicValues.MinBy(res => Vector3.Distance(res._objTransform!.Position, new Vector3(-34.4f, 0, 23.9f)))!;
        game.StandAt(bush._objTransform!.Position - Vector3.UnitZ * 1.9f);
        game.Press(Key.E);
        game.Until("the berries", () => bush.resource.hp == 0, 5);
        // Gathering alone isn't enough: he must also have come to rest, with nothing left of the
        // walk round the obstacle.
        game.Play(1);
        Assert.False(Hero.State.IsMove);
    }

    [Fact]
    public void The_hero_can_go_back_to_a_crate_that_he_closed_without_emptying_it()
    {
        game.Search("Old Bert's tools");
        game.Press(Key.Escape);
        game.Until("the window to close", () => !PanelManager.IsPanelOpened(PanelId.BOX));
        var crate = Resource("Old Bert's tools");
        // This puts him nearly six units from the crate, so he has to walk back. The check shortly
        // after the click proves that the window doesn't open from afar, and the one at the end
        // that it doesn't close again.
        game.StandAt(crate._objTransform!.Position + new Vector3(-5, 0, -3));
        game.Play(1);
        game.Click(crate._objTransform.Position + Vector3.UnitY * 0.4f);
        game.Play(0.2);
        Assert.False(PanelManager.IsPanelOpened(PanelId.BOX));
        game.Until("its window", () => PanelManager.IsPanelOpened(PanelId.BOX), 8);
        game.Play(2);
        Assert.True(PanelManager.IsPanelOpened(PanelId.BOX));
    }

    [Fact]
    public void The_hero_mows_while_walking()
    {
        var patch = Mox.Manager.CutGrassMgr.Instance.NearestGrass(Hero.LocalPosition, 100)!.Value;
        // Works out which way S leads under the present camera angle and places him two units back
        // along that line, so that holding S takes him straight to the grass.
        game.StandAt(patch - Angles.Direction(ScreenJoystick.Heading(-Vector2.UnitY, Data.cameraManager!.cameraHorizonAngle)) * 2);
        game.Play(0.5);
        game.Holding(Key.S, () =>
        {
            game.Play(0.1);
            game.Press(Key.Space);
            var at = Hero.LocalPosition;
            game.Play(0.5);
            // In half a second at full speed he would cover 0.5 times his speed, so he must keep
            // at least three fifths of his pace while mowing. At a speed of 5 that means more than
            // 1.5 units out of 2.5.
            Assert.True(Vector3.Distance(at, Hero.LocalPosition) > 0.3f * Hero.ClientData.Speed);
        });
        game.Until("its end", () => Mox.Manager.CutGrassMgr.Instance.NearestGrass(patch, 0.1f) == null, 2);
    }

    [Fact]
    public void A_button_that_finds_nothing_to_do_interrupts_nothing()
    {
        game.Press(Key.T);
        game.Until("Auto", () => Data.IsInAuto);
        // Auto moves the hero about, so the test waits for a moment with nothing in reach.
        // Otherwise E would use whatever is near and rightly end Auto.
        game.Until("nothing to be within reach", () => GatherMgr.Instance.CurrentOptEntityInfo == null);
        game.Press(Key.E);
        game.UntilText("There's nothing to use here");
        Assert.True(Data.IsInAuto);
    }

    [Fact]
    public void A_key_held_since_before_Auto_does_not_end_it_but_a_fresh_press_does()
    {
        // Feed leaves the key down until it is fed again with false, unlike Hold. The key is
        // therefore already down when Auto starts, and neither holding it nor letting it go may
        // count as a new order.
        Keys.Feed(Key.W, true);
        game.Play(0.3);
        game.Press(Key.T);
        game.Play(0.5);
        Assert.True(Data.IsInAuto);
        Keys.Feed(Key.W, false);
        game.Play(0.2);
        Assert.True(Data.IsInAuto);
        game.Hold(Key.W, 0.3);
        Assert.False(Data.IsInAuto);
    }

    [Theory]
    [InlineData("Crate")]
    [InlineData("Bag")]
    public void Beside_an_open_crate_or_bag_the_player_sees_his_health_and_can_eat(string window)
    {
        if (window == "Crate") game.Search("Old Bert's tools");
        else game.Press(Key.I);
        game.Play(0.5);
        // He has to be hurt first, since a hero in full health couldn't gain any from the meal and
        // the wait below would fail.
        game.OnServer((world, me) => world.Get<Server.Fights>().Harm(me, 40));
        game.UntilText($"{Hero.ClientData.Hp} / ", $"{window}/Vitals");
        var health = Hero.ClientData.Hp;
        game.Press(Key.Q);
        game.Until("a meal", () => Hero.ClientData.Hp > health, 3);
        Assert.True(PanelManager.IsPanelOpened(window == "Crate" ? PanelId.BOX : PanelId.BAG));
    }

    [Fact]
    public void The_hero_leaves_a_crate_shut_to_attack_an_enemy()
    {
        game.Approach("Old Bert's tools");
        var foe = Conjure(new Vector3(0, 0, -5));
        game.HoldUntil(Key.E, "a ring", () => PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS));
        game.Press(Key.Space);
        game.Play(0.3);
        Assert.False(PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS));
        game.Until("a blow", () => foe.ClientData.Hp < foe.ClientData.MaxHp, 5);
        // A finished opening would have taken the crate's last point of health, so the 1 shows
        // that it was broken off and not completed during the fight.
        Assert.Equal(1, Resource("Old Bert's tools").resource.hp);
    }

    /// <summary>The player has opened the bag after the crate, so the bag stays in front. The crate's window opens when he uses the crate again.</summary>
    [Fact]
    public void A_crate_that_finishes_opening_does_not_cover_the_bag_opened_meanwhile()
    {
        game.Approach("Old Bert's tools");
        game.HoldUntil(Key.E, "a ring", () => PanelManager.IsPanelOpened(PanelId.GATHER_PROGRESS));
        game.Press(Key.I);
        game.Until("an open crate", () => Resource("Old Bert's tools").IsOpen, 4);
        game.Play(1);
        Assert.Equal((true, false), (PanelManager.IsPanelOpened(PanelId.BAG), PanelManager.IsPanelOpened(PanelId.BOX)));
        game.Press(Key.I);
        game.Play(1);
        // The crate itself is open by now, so this press has only to bring up its window, and the
        // time limit is short for that reason.
        game.Press(Key.E);
        game.Until("its window", () => PanelManager.IsPanelOpened(PanelId.BOX), 0.5);
    }

    /// <summary>With several enemies attacking, the player may never see the crate open.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void The_player_is_told_that_a_blow_has_kept_him_from_opening_a_crate(bool holdsKey)
    {
        game.Approach("Old Bert's tools");
        if (holdsKey) Keys.Feed(Key.E, true);
        else GatherMgr.Instance.GatherFromAfar(Resource("Old Bert's tools").resource.globalId);
        game.Until("the hero to work on it", () => GatherMgr.Instance.IsOpening);
        // The blow is handed straight to the client's handler as if the server had sent it. That
        // places it exactly while the hero is working on the crate, without needing an enemy that
        // hits in time.
        Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked { actorId = 5, targetId = (long)Data.myId, damage = 1, currentHp = Hero.ClientData.Hp - 1 });
        game.UntilText("You were hit before you could open it", seconds: 1);
        Keys.Feed(Key.E, false);
    }

    [Theory]
    [InlineData(Key.W)]
    [InlineData(Key.Space)]
    public void On_entering_a_field_the_hero_obeys_at_once(Key key)
    {
        const uint Hollow = 23000201;
        // Set before the journey, because StandAtHerb goes to the same field without it and has a
        // message box to answer on arrival.
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.TravelTo(Hollow);
        // Makes sure that the arrival is still going on, or else the key would prove nothing about
        // obeying at once.
        Assert.IsType<Entering>(Mox.Engine.Doing.Now);
        var entrance = Hero.LocalPosition;
        game.Hold(key, 0.4);
        Assert.True(Vector3.Distance(entrance, Hero.LocalPosition) > 0.5f);
    }

    /// <summary>Digging up a herb takes two seconds.</summary>
    [Fact]
    public void Pressing_E_again_and_again_digs_up_a_herb_just_as_fast()
    {
        var herb = StandAtHerb();
        // Eight rounds of 0.3 seconds make 2.4 seconds, longer than the dig itself. If each press
        // began it anew, the last would still need about 1.7 seconds after the loop, and the limit
        // of 1 would fail.
        for (var i = 0; i < 8; i++)
        {
            game.Press(Key.E);
            game.Play(0.3);
        }
        game.Until("a herb in the bag", () => herb.isGathered, 1);
    }

    /// <summary>
    /// Takes the hero to the field and leaves him within reach of a herb. The message box has to be
    /// answered first, because an open question would take the E that is meant for the herb.
    /// </summary>
    Mox.Units.Npc.GatherNpc StandAtHerb()
    {
        const uint Hollow = 23000201;
        game.TravelTo(Hollow);
        game.Click("MessageBox/Yes");
        game.Pacify();
        var herb = GameMgr.Instance.NpcMgr.FindMgr.OfType<Mox.Units.Npc.GatherNpc>().First();
        game.StandAt(herb.LocalPosition - Vector3.UnitZ * 0.8f);
        return herb;
    }

    /// <summary>
    /// Returns only when the bar is running, so that whatever the caller does next really
    /// interrupts a dig.
    /// </summary>
    void Dig(Mox.Units.Npc.GatherNpc herb)
    {
        herb.OnHit();
        game.Until("a bar", () => SingManager.Instance.isSinging);
    }

    [Fact]
    public void Drinking_a_draught_while_digging_still_shows_the_hero_drinking()
    {
        const int Haste = 1601;
        // Compares the hero's current action with the one used for such items. With no action at
        // all the id is null, which equals no number, so the answer is false.
        static bool Drinks() => Hero.State.ActionStateData?.StateData.Id == Jq.ConfigGen.SkillConfig.BuffActionState;
        Dig(StandAtHerb());
        game.OnServer((world, me) => world.Get<Server.Bags>().Give(me, Server.Goods.Of(Haste)));
        Mox.Game.PlayerItemManager.Instance.UseSupplyItem(Haste, Data.myProfile!.mainHeroId, 0, 0);
        game.Until("a gulp", Drinks);
        game.Play(0.4);
        Assert.Equal((true, false), (Drinks(), SingManager.Instance.isSinging));
    }

    [Fact]
    public void After_being_spoken_to_on_the_way_the_hero_goes_on_to_where_he_was_going()
    {
        const uint Offer = 52021;
        var bush = Resource("Berry bush");
        game.Click(bush._objTransform!.Position + Vector3.UnitY * 0.5f);
        game.Until("the hero to set out", () => Hero.State.IsMove);
        GuiUtils.ShowDialog(Offer);
        game.UntilText("One more thing", "Dialog");
        var place = Hero.LocalPosition;
        game.Play(1);
        // While he is spoken to he must stand exactly still, not just slow down. After ReadOn the
        // berries have to come without a second click.
        Assert.Equal((place, false), (Hero.LocalPosition, Hero.State.IsMove));
        game.ReadOn();
        game.Until("the berries", () => bush.resource.hp == 0);
    }

    [Fact]
    public void The_hero_stops_digging_to_attack_an_enemy()
    {
        var herb = StandAtHerb();
        var foe = Conjure(new Vector3(0, 0, -3));
        Dig(herb);
        game.Press(Key.Space);
        game.Play(0.1);
        Assert.False(SingManager.Instance.isSinging);
        game.Until("a blow", () => foe.ClientData.Hp < foe.ClientData.MaxHp, 5);
    }

    /// <summary>Adds a sentry that only stands there.</summary>
    BaseUnit Conjure(Vector3 away)
    {
        const uint Sentry = 10702001;
        var at = Hero.LocalPosition + away;
        var id = (ulong)game.Ask((world, me) =>
            world.Get<Server.Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Sentry)!, new Vector2(at.X, at.Z), 0).Id);
        game.Until("a foe", () => Data.GetPlayerUnit(id) is { CanUseRes: true });
        // The agent is a component of the unit's object, so it can be removed only after the wait
        // above. Without it the sentry doesn't act on its own, and the blows in the test are the
        // hero's.
        Data.GetPlayerUnit(id)!.PlayerObj.Object.GetComponent<Mox.AI.EnemyAgent>()!.DestroyNow();
        return Data.GetPlayerUnit(id)!;
    }
}
