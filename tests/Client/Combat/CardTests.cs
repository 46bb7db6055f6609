/*
 * Plays two cards by key and pointer in a running game and compares what the client shows with
 * what the server holds. A test usually places foes in its Ring, has Give put a card in the hero's
 * bag, then presses or holds the card's key and lets Game.Until run the game up to a condition.
 * xUnit builds a new instance for each test, so each has its own Ring, and Dispose ends it.
 */
extern alias server;

using Jq.Game;
using Mox.Engine;
using Mox.GUI;
using Mox.Share;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Mox.Utils.GuiUtils;
using static Nerrin.Client.Tests.Combat.Ring;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

/// <summary>The shaman's cards, by their keys and the mouse.</summary>
public sealed class CardTests : IDisposable
{
    const int Wisps = 1541, Fire = 1542;
    const Key WispsKey = (Key)'4', FireKey = (Key)'5';
    const uint CallFire = 51945402, WispsTouch = 51940024, Hare = 10702008, Stranger = 10707001, DryCreek = 23000104, Home = 23000001, Burning = 53740045;

    readonly Ring ring = new();
    PlayedGame Game => ring.Game;
    public void Dispose() => ring.Dispose();

    void Give(int card)
    {
        // The card is added on the server, so the client has to learn of it; asking for the button
        // next makes sure of that before a test presses the key.
        Game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(card, 1)));
        Game.Find(card == Wisps ? "Hud/Skill4" : "Hud/Skill5");
    }

    /// <summary>
    /// Drops the height so that a circle's place can be compared exactly with that of a unit
    /// standing at height 0.
    /// </summary>
    static Vector3 OnGround(Vector3 place) => place with { Y = 0 };

    [Fact]
    public void The_shaman_drops_both_cards_and_each_gets_a_button()
    {
        var shaman = ring.Add(Shaman, 1.2f);
        shaman.ClientData.Hp = 1;
        // Client and server keep separate health for him, so both are lowered; with only one
        // changed, the two would disagree about the blow that kills.
        Game.OnServer((_, me) => Fights.Find(me.Place, (long)shaman.Pid)!.Hp = 1);
        Game.HoldUntil(Key.Space, "his death", () => shaman.IsDead);
        // Some of the loot falls out of the hero's reach.
        Game.Play(3);
        foreach (var item in Scenes.FindAll<Mox.Loot.DroppedItem>())
        {
            Game.StandAt(item.loot.Position);
            Game.Play(0.5);
        }
        // Give is not called here, so the buttons can come only from cards picked up as loot.
        Game.Find("Hud/Skill4");
        Game.Find("Hud/Skill5");
    }

    [Fact]
    public void Using_a_card_replaces_the_skill_being_aimed()
    {
        var foe = ring.Add(Shambler, 5);
        Give(Wisps);
        Game.Holding((Key)'1', () =>
        {
            Game.Play(0.3);
            Game.Press(WispsKey);
            Game.Until("a spirit's touch", () => Lost(foe) > 0, 5);
        });
    }

    [Fact]
    public void Wisps_mark_the_three_nearest_foes_and_hurt_each_once()
    {
        // Both stand nearer than any foe, at 2 against 3 or more, so they would take circles if
        // nearness alone decided.
        BaseUnit[] harmless = [ring.Add(Hare, 2, 120), ring.AddStranger(Stranger, 2, -120)];
        // The angles come to -14, -2, 10 and 22, which keeps the foes apart, and the array runs
        // from nearest to farthest, so its first three are the expected targets.
        var foes = new[] { 3, 4, 5, 6 }.Select(metres => ring.Add(Shambler, metres, 12 * metres - 50)).ToArray();
        Give(Wisps);
        Game.Holding(WispsKey, () =>
        {
            Game.Until("circles", () => FightManager.CardProjectors is [_, _, _] all && all.TrueForAll(circle => circle.loadComplete));
            Game.Play(0.1);
            // Must be read while the key is held and the circles exist. The comparison also covers
            // order: nearest first.
            Assert.Equal(foes[..3].Select(foe => foe.LocalPosition), FightManager.CardProjectors.Select(circle => OnGround(circle.Target!.Transform.Position)));
        });
        Game.Until("three hits", () => foes[..3].All(foe => Lost(foe) > 0));
        // Leaves time for a second hit to show, so that a loss of exactly one attack proves each
        // foe was hurt once.
        Game.Play(2);
        var blow = Hero.GetAttack();
        Assert.Equal([blow, blow, blow, 0, 0, 0], foes.Concat(harmless).Select(Lost));
        Assert.Equal(foes.Select(foe => foe.ClientData.Hp), foes.Select(ring.ServerHp));
        Assert.Empty(FightManager.CardProjectors);

        // The card is cooling down.
        Game.Press(WispsKey);
        Assert.Empty(ring.Watch(0.5));
    }

    [Fact]
    public void Aiming_a_card_survives_the_end_of_the_previous_cast()
    {
        ring.Add(Shambler, 3);
        Give(Wisps);
        Game.Press((Key)'3');
        Game.Play(0.1);
        Game.Holding(WispsKey, () =>
        {
            // Long enough for the earlier skill to end while the card's key is still down.
            Game.Play(2);
            Assert.NotEmpty(FightManager.CardProjectors);
        });
    }

    [Theory]
    [InlineData(0.3)]
    [InlineData(0)]
    public void A_card_released_while_the_hero_staggers_is_cast_afterwards(double aimsBefore)
    {
        var foe = ring.Add(Shambler, 3);
        Give(Wisps);
        Game.Holding(WispsKey, () =>
        {
            // With 0.3 the hero is already aiming when he staggers; with 0 the stagger comes as
            // soon as the key goes down.
            if (aimsBefore > 0) Game.Play(aimsBefore);
            Hero.StateMachine.RaiseEvent(JqConfig.TwoDimConfig.UnitState.Stiff);
            Game.Play(0.2);
        });
        Assert.Empty(ring.Watch(0.4));
        // The stagger is ended by hand, at a known moment: nothing may be cast before it, and the
        // card released earlier must go off after it.
        Hero.StateMachine.RemoveState(Jq.ConfigGen.UnitStateConfig.TwoDimRow.StiffS);
        Game.Until("the wisps", () => Lost(foe) > 0, 3);
    }

    [Fact]
    public void A_card_works_only_from_the_bag_near_an_enemy_and_away_from_other_players()
    {
        Assert.Null(Scenes.Find("Hud/Skill4"));
        var foe = ring.Add(Shambler, 3);
        // Runs the hit directly, since without the card there is no button to press; the foe's
        // health on the server must stay full.
        ZrServerScriptBase.ServerScriptMgr.DoAction($"{ZrServerScriptBase.ServerScriptMgr.HurtScript}{WispsTouch}", Hero, foe, WispsTouch);
        Assert.Equal(foe.ClientData.MaxHp, ring.ServerHp(foe));

        foe.DestroyUnit(false);
        Give(Wisps);
        Game.Press(WispsKey);
        Game.UntilText("No enemy is near enough.");
        // The refusal must leave neither a cast nor an aiming circle behind.
        Assert.Equal((0u, 0u), (Casting, FightManager.CurrentSkillCircle));

        Game.TravelTo(DryCreek);
        Game.Find("Hud/Skill4");
        Game.Press(WispsKey);
        Game.UntilText("Cards don't work where players meet");
    }

    [Theory]
    [InlineData("time")]
    [InlineData("a fall")]
    [InlineData("a step")]
    [InlineData("Stop")]
    [InlineData("a disconnection")]
    public void Fire_falls_under_the_pointer_and_the_interface_returns_after(string end)
    {
        // Both foes are 5 away but in different directions, so only the one under the pointer
        // should burn.
        var (under, aside) = (ring.Add(Bloater, 5), ring.Add(Shambler, 5, -90));
        var (view, eye) = (Data.cameraManager!, Data.MainCamera!);
        // Taken before the key is pressed, as the values that must be back once the cast is over.
        var (distance, layers) = (view.cameraDistance, eye.CullingMask);
        Give(Fire);
        Game.Press(FireKey);
        Game.Until("darkness", () => eye.CullingMask != layers);
        Game.Until("the wide view", () => eye.CullingMask == layers && view.cameraDistance > 30.9f);
        Assert.Equal((CallFire, UIVisibleMode.FRONT, TouchCastType.Screen), (Casting, GuiMgr.Instance.UIVisibaleMode, Data.touchCast));
        Assert.Equal(0, Lost(under));

        Game.Grab(OnScreen(under.LocalPosition));
        Game.Find("TouchCast/Mark");
        // One hit of a full attack isn't enough: with an attack of 100 the loss must reach at
        // least 101.
        Game.Until("two fires", () => Lost(under) > Hero.GetAttack());
        Game.Drop();
        if (end == "a fall") Hero.CastHurtState(new() { ActionTime = 0.2f, NoControlTime = 0.2f });
        if (end == "a step") Game.Hold(Key.S, 0.3);
        if (end == "Stop") Game.Click("FireAim/Stop");
        if (end == "a disconnection") Game.LogInAgain();
        else Game.Until("the end of the cast", () => Casting == 0);
        Game.Play(2);
        Assert.Equal((UIVisibleMode.ALL, TouchCastType.None, layers), (GuiMgr.Instance.UIVisibaleMode, Data.touchCast, eye.CullingMask));
        Assert.Equal(distance, view.cameraDistance, 2);
        Assert.Null(Scenes.Find("TouchCast/Mark"));
        if (end != "a disconnection") Assert.Equal((under.ClientData.Hp, 0, 0), (ring.ServerHp(under), Lost(aside), Lost(Hero)));
    }

    [Fact]
    public void Auto_resumes_after_the_fire()
    {
        Give(Fire);
        Game.Press(Key.T);
        Game.Until("Auto", () => Data.IsInAuto);
        Game.Press(FireKey);
        // Casting is 0 before the cast as well, so its start must be seen first or the wait for
        // its end would pass at once.
        Game.Until("the cast", () => Casting == CallFire);
        Game.Until("the end of the cast", () => Casting == 0);
        Game.Until("Auto again", () => Data.IsInAuto, 1);
    }

    [Fact]
    public void At_a_low_frame_rate_the_buttons_still_return_with_the_camera()
    {
        Give(Fire);
        Game.Press(FireKey);
        Game.Until("the cast", () => Casting == CallFire);
        // Steps of a quarter of a second: 26 frames, 6.5 seconds in all.
        for (var time = 0f; time < 6.5f; time += 0.25f) Game.Frame(0.25f);
        Assert.Equal(UIVisibleMode.ALL, GuiMgr.Instance.UIVisibaleMode);
    }

    [Fact]
    public void A_card_that_dropped_no_fire_has_no_cooldown()
    {
        Give(Fire);
        Game.Press(FireKey);
        Game.Until("the cast", () => Casting == CallFire);
        Game.Play(1);
        // The cooldown starts with the cast. As the pointer is never used, no fire falls, and the
        // cooldown must be gone after the end.
        Assert.True(Data.GetSkillCooldown(CallFire) > 20);
        Game.Until("the end of the cast", () => Casting == 0);
        Game.Play(0.5);
        Assert.False(Data.IsSkillInCd(CallFire));
    }

    [Fact]
    public void Fallen_fire_breaks_crates_and_burns_enemies_until_they_walk_out()
    {
        var crate = Scenes.Find("Breakables/crate2")!.GetComponent<BreakableObjects>()!;
        var (fire, aside) = (crate.Transform.Position, new Vector3(0, 0, 4));
        // Both positions are set so that the synced one doesn't stay at the old place; the foe is
        // added afterwards, around the new one.
        Hero.LocalPosition = Hero.ServerSyncPosition = fire - Vector3.UnitX * 5;
        var foe = ring.Add(Bloater, 3);
        Give(Fire);
        Game.Press(FireKey);
        Game.Until("the wide view", () => Data.cameraManager!.cameraDistance > 30.9f);
        Game.Grab(OnScreen(fire));
        Game.Until("a first fire", () => crate.broken);
        Game.Drop();
        // He stood away from the crate, so whatever he loses later comes from walking into the
        // fire.
        Assert.Equal(0, Lost(foe));

        foe.LocalPosition = fire;
        Game.Until("flames on him", () => Flames(foe) is { IsDestroy: false }, 1);
        Game.Play(0.1);
        var (flames, once) = (Flames(foe)!, Lost(foe));
        foe.LocalPosition = fire + aside;
        Game.Until("their end", () => flames.IsDestroy, 0.2);
        foe.LocalPosition = fire;
        // Flames must be a different effect from the first, which shows that coming back lights
        // him anew.
        Game.Until("new ones", () => Flames(foe) is { } again && again != flames, 0.2);
        Game.Play(0.1);
        // The second entry must hurt at least as much as the first: if once is 30, a total of 60
        // passes and 59 fails.
        Assert.InRange(once, 1, Lost(foe) / 2);

        // He is still standing in the fire when the hero leaves, and the lists of entries and
        // exits must be empty even so.
        Game.TravelTo(Home);
        Assert.Equal((0, 0, 0), (Data.AskCreationEnterOrLeaveHitIdList.Count, Data.AskCreationEnterOrLeaveCreationInstanceIdList.Count,
            Data.AskCreationEnterOrLeaveColliderEnterList.Count));
    }

    [Fact]
    public void No_blow_interrupts_the_falling_fire()
    {
        // Custom tables may allow it in this state, which only servers apply.
        Jq.ConfigGen.UnitStateConfig.GetConfig((uint)Jq.ConfigGen.UnitStateConfig.TwoDimRow.SheshouJueji)!.Stiff = 1;
        var foe = ring.Add(Bloater, 1.2f, thinks: true);
        Game.Until("his first blow", () => Lost(Hero) > 0);
        Give(Fire);
        Game.Press(FireKey);
        Game.Until("the cast", () => Casting == CallFire);
        // Noted after the cast has begun, so the next loss is a blow struck during it.
        var hurt = Lost(Hero);
        Game.Until("the next blow", () => Lost(Hero) > hurt);
        Game.Grab(OnScreen(foe.LocalPosition + Vector3.UnitY));
        Game.Until("two fires", () => Lost(foe) > Hero.GetAttack(), 2);
        Game.Drop();
    }

    /// <summary>
    /// Returns the effect itself, or null if there is none, so that a test can tell new flames from
    /// old ones.
    /// </summary>
    static JqClient.Effect.EffectData? Flames(BaseUnit unit) => unit.EffectList.Find(effect => effect.TemplateId == Burning);
}
