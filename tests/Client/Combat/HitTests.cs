extern alias server;
using Jq.ConfigGen;
using JqClient.Actions;
using Mox.AI;
using Mox.Effect;
using Mox.Engine;
using Mox.GUI;
using Mox.Share;
using server::Nerrin.Server;
using static Nerrin.Client.Tests.PlayedGame;

namespace Nerrin.Client.Tests.Combat;

/// <summary>Hits and deaths in Quiet Hollow, whose creatures stand still for it.</summary>
public sealed class HitTests : PlayedTests
{
    const uint Hollow = 23000201, Sentry = 10702001, Wolf = 10702003, Bloater = 10702004, Shaman = 10702005, Imp = 10702006, BarrowGuard = 10705302;
    const uint Light = 1, Heavy = 603, Shove = 604, Frost = 606, Grab = 607, Moonstruck = 610;

    public HitTests()
    {
        game.WalkIn();
        game.Play(1);
        game.TravelTo(Hollow);
        game.Click("MessageBox/Yes");
        game.Until(() => Enemies.Length > 5 && Enemies.All(enemy => enemy.CanUseRes) && Me.State.CanMove(false),
            () => $"{Enemies.Count(enemy => enemy.CanUseRes)} of {Enemies.Length} creatures stand, {Enemies.Count(enemy => enemy.PlayerObj.Alive())} have an object");
        // The stranger would go hunting.
        foreach (var robot in Data.playerUnits.GetUnits().OfType<RobotUnit>().ToArray()) robot.DestroyUnit(false);
        foreach (var enemy in Enemies) enemy.PlayerObj.Object.GetComponent<EnemyAgent>()?.DestroyNow();
        game.Play(0.5);
    }

    static PlayerUnit Me => Data.myPlayerUnit!;
    static EnemyUnit[] Enemies => [.. Data.playerUnits.GetUnits().OfType<EnemyUnit>()];
    static EnemyUnit Enemy(uint row) => Enemies.First(enemy => enemy.ClientData.SubType == row);
    static Material[] Worn(BaseUnit unit) => unit.ModelSlot!.rendererList[0].SharedMaterials;

    static void Hit(BaseUnit victim, BaseUnit attacker, uint template) => Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked
    {
        actorId = (long)attacker.Pid, targetId = (long)victim.Pid, hurtTemplate = (int)template, damage = 1, currentHp = (int)victim.ClientData.Hp - 1,
    });

    static void Stagger(BaseUnit victim, BaseUnit attacker, uint template)
    {
        var row = HurtEffectConfig.GetConfig(template)!;
        FightManager.HurtAction(victim.Pid, attacker.Pid, template, row.StiffId, row.MoveTime, row.HurtActionTime + row.TargetActionDTime,
            victim.LocalPosition, victim.LocalPosition + victim.Forward * row.MoveX);
    }

    static void Kill(BaseUnit victim) => Data.pushDelegate.OnSyncUnitDead(new map.S2C_syncUnitDead { theDeadId = (long)victim.Pid, killerId = (long)Me.Pid });

    [Fact]
    public void The_bones_named_by_a_blow_come_off_the_victim()
    {
        var sentry = Enemy(Sentry);
        sentry.Ragdoll!.UseBreak = true;
        Me.RagdollBreakBones = ["Head"];
        Hit(sentry, Me, Light);
        Kill(sentry);
        game.Play(0.3);
        Assert.NotNull(sentry.ModelSlot!.leftThigh!.Object.GetComponent<CharacterJoint>());
        Assert.Null(sentry.ModelSlot.head!.Object.GetComponent<CharacterJoint>());
        Me.RagdollBreakBones = null;
    }

    [Fact]
    public void A_hit_flashes_only_its_victim_and_frost_wears_off()
    {
        var imps = Enemies.Where(enemy => enemy.ClientData.SubType == Imp).ToArray();
        Hit(imps[0], Me, Frost);
        game.Play(0.1);
        Assert.InRange(Worn(imps[0])[0].GetColor("_RimColor").A, 0.3f, 0.9f);
        Assert.False(Worn(imps[1])[0].Has("_RimColor"));
        Stagger(imps[0], Me, Frost);
        game.Play(0.3);
        Assert.Equal(0, Worn(imps[0])[0].GetColor("_RimColor").A);
        Assert.Single(Worn(imps[0]), material => material.Name == "rime_clone");
        game.Until("the thaw", () => Worn(imps[0]).All(material => material.Name != "rime_clone"), 3);

        // A frozen body turns grey beneath its frost.
        var sentry = Enemy(Sentry);
        Hit(sentry, Me, Frost);
        game.Play(0.1);
        var frost = Worn(sentry)[^1].Color;
        Kill(sentry);
        game.Play(0.1);
        Assert.Equal((GameConfig.DeathGrayColor_R, frost), (Worn(sentry)[0].Color.R, Worn(sentry)[^1].Color));

        // An imp does not flash when its own master hits it.
        imps[1].ClientData.OwnerId = Enemy(Shaman).Pid;
        Hit(imps[1], Enemy(Shaman), Light);
        Assert.False(Worn(imps[1])[0].Has("_RimColor"));
    }

    [Theory]
    [InlineData(Wolf, 53700031u)]   // red blood
    [InlineData(Sentry, 53740011u)] // the dead bleed something else
    [InlineData(Bloater, 53740012u)] // and more of it
    public void A_hit_looks_different_on_victims_made_of_other_materials(uint victim, uint expected)
    {
        Hit(Enemy(victim), Me, Light);
        Assert.Contains(Enemy(victim).EffectList, effect => effect.TemplateId == expected);
    }

    [Fact]
    public void Frost_makes_its_victims_limp_and_slows_the_hero_for_a_while()
    {
        var (sentry, speed) = (Enemy(Sentry), Me.ClientData.Speed);
        Hit(sentry, Me, Frost);
        Hit(Me, sentry, Frost);
        game.Play(0.1);
        Assert.Equal((ActionGroups.Limping, ActionGroups.Limping), (sentry.State.ActionGroupId, Me.State.ActionGroupId));
        Assert.True(sentry.BuffedPace < 1 && Me.ClientData.Speed < speed);
        game.Play(2);
        Hit(sentry, Me, Frost);
        game.Play(1.5);
        Assert.Equal((ActionGroups.Limping, speed), (sentry.State.ActionGroupId, Me.ClientData.Speed));
        game.Play(2);
        Assert.Equal((ActionGroups.Normal, 1f, false), (sentry.State.ActionGroupId, sentry.BuffedPace, Me.State.ActionGroupId == ActionGroups.Limping));
    }

    [Fact]
    public void An_enemy_killed_in_a_haze_becomes_visible_and_fades_like_any_other()
    {
        const uint Haze = 1611;
        var wolf = Enemy(Wolf);
        FightManager.AddBuffList(wolf.Pid, [new() { Id = Haze, ReleaserId = wolf.Pid, ExpireTime = Data.GetClientSeconds() + 2.6 }]);
        game.Play(0.3);
        Assert.Equal(0.5f, Worn(wolf)[0].Color.A);
        Kill(wolf);
        game.Play(0.3);
        Assert.Equal((1, GameConfig.DeathGrayColor_R), (Worn(wolf)[0].Color.A, Worn(wolf)[0].Color.R));
        game.Until("the fading", () => wolf.dieBehaviour!.remainLife < 2, 5);
        Assert.InRange(Worn(wolf)[0].Color.A, 0.3f, 0.6f);
        Assert.Equal(Nerrin.Engine.Queues.Transparent, Worn(wolf)[0].Queue);
    }

    [Fact]
    public void Moonlight_briefly_turns_ordinary_creatures_into_hares_but_nobody_else()
    {
        var (wolf, sentry, shaman) = (Enemy(Wolf), Enemy(Sentry), Enemy(Shaman));
        string Shape(BaseUnit unit) => unit is { CanUseRes: true, ModelCfg: { } model } ? model.Model : "none yet";
        foreach (var victim in new BaseUnit[] { wolf, sentry, shaman, Me }) Hit(victim, Enemy(Bloater), Moonstruck);
        game.Until("two hares", () => Shape(wolf) == "hare" && Shape(sentry) == "hare", 1);
        Assert.Equal(("shaman", "hero"), (Shape(shaman), Shape(Me)));
        Kill(sentry);
        game.Until("the wolf", () => Shape(wolf) == "wolf", 4);
        Assert.Equal("hare", Shape(sentry));
    }

    [Theory]
    [InlineData(0, false)]
    [InlineData(1, true)]
    public void A_blow_that_nobody_saw_coming_flashes(int type, bool flashes)
    {
        const uint TellingBlow = 53740013;
        Data.pushDelegate.OnReceiveAttackTarget(new map.S2C_unitAttacked
        {
            actorId = (long)Me.Pid, targetId = (long)Enemy(Sentry).Pid, hurtTemplate = (int)Light, damage = 1, currentHp = 30, hurtEffectType = type,
        });
        Assert.Equal(flashes, Enemy(Sentry).EffectList.Exists(effect => effect.TemplateId == TellingBlow));
    }

    [Fact]
    public void All_parts_of_a_fading_body_stay_grey()
    {
        var bloater = Enemy(Bloater);
        bloater.ModelCfg!.ExplodeChance = 0;
        Kill(bloater);
        game.Until("the fading", () => bloater.dieBehaviour!.remainLife < 2, 5);
        Assert.All(bloater.ModelSlot!.rendererList.SelectMany(renderer => renderer.SharedMaterials), material => Assert.Equal(GameConfig.DeathGrayColor_R, material.Color.R));
    }

    [Fact]
    public void A_hurt_hero_leaves_one_afterimage_which_vanishes_with_his_model()
    {
        Hit(Me, Enemy(Wolf), Light);
        var image = Scenes.Find("hurt afterimage")!;
        Assert.True(image.ActiveSelf);
        game.Until("its end", () => !image.ActiveSelf, 1);
        Hit(Me, Enemy(Wolf), Light);
        Assert.False(image.ActiveSelf);
        game.TravelTo(RaidConfig.Home);
        Assert.False(image.Alive());
    }

    [Fact]
    public void An_enemy_killed_in_mid_air_dies_once_lands_and_fades()
    {
        var (sentry, from) = (Enemy(Sentry), Enemy(Sentry).LocalPosition);
        Stagger(sentry, Me, Heavy);
        game.Play(0.2);
        Assert.True(sentry.LocalPosition.Y > 0.5f);
        Kill(sentry);
        game.Play(0.8);
        Assert.Equal(1.4f, Vector3.Distance(from, sentry.LocalPosition), 1);
        Assert.Equal(1, Data.deathBodyVisiableCount);
        Assert.InRange(sentry.dieBehaviour!.remainLife, 3.1f, 3.3f);
        Assert.False(sentry.HitCollider.Enabled);
        game.Play(1.7);
        Assert.InRange(sentry.ModelSlot!.head!.Position.Y, 0, 0.7f);
        Assert.InRange(Worn(sentry)[0].Color.A, 0.4f, 0.5f);
        game.Until("its end", () => sentry.IsDestroy, 2);
        Assert.Equal(0, Data.deathBodyVisiableCount);
    }

    [Fact]
    public void A_dead_body_falls_flat_instead_of_doubling_up_and_sitting_up_again()
    {
        foreach (var imp in Enemies.Where(enemy => enemy.ClientData.SubType == Imp).Take(3))
        {
            var (head, foot) = (imp.ModelSlot!.head!, imp.ModelSlot.LEFT_FOOT!);
            Hit(imp, Me, Light);
            Kill(imp);
            var (lowest, rise) = (head.Position.Y / 2, 0f);
            for (var second = 0f; second < 1.8f; second += FrameSeconds)
            {
                game.Frame();
                if (head.Position.Y < lowest) lowest = head.Position.Y;
                else if (lowest < 0.4f) rise = Math.Max(rise, head.Position.Y - lowest);
            }
            Assert.InRange(rise, 0, 0.14f);
            Assert.InRange(Vector3.Distance(head.Position, foot.Position), 0.5f, 0.95f);
        }
    }

    [Theory]
    [InlineData(Sentry, 90)]
    [InlineData(BarrowGuard, 0)]
    public void A_blow_from_the_side_turns_its_victim_but_not_a_guard_of_the_Barrow(uint row, float facing)
    {
        var (victim, shove) = (Enemy(Sentry), HurtEffectConfig.GetConfig(Shove)!);
        victim.enemyConfig = EnemyConfig.GetConfig(row);
        victim.SetFacing(0);
        FightManager.HurtAction(victim.Pid, Me.Pid, Shove, shove.StiffId, shove.MoveTime, shove.HurtActionTime, victim.LocalPosition, victim.LocalPosition - Vector3.UnitX);
        Assert.Equal(facing, victim.LocalEulerAngles.Y, 1);
    }

    [Theory]
    [InlineData(Shove)]
    [InlineData(0)]
    public void An_enemy_whose_flight_is_interrupted_comes_down(uint nextHit)
    {
        var sentry = Enemy(Sentry);
        Stagger(sentry, Me, Heavy);
        game.Until("a flight", () => sentry.LocalPosition.Y > 0.3f);
        if (nextHit != 0) Stagger(sentry, Me, nextHit);
        else sentry.State.StopSkillMove();
        game.Play(2);
        Assert.Equal(0, sentry.LocalPosition.Y);
    }

    [Fact]
    public void Bodies_dissolve_or_sink_and_the_boss_dies_in_slow_motion()
    {
        var (shaman, bloater) = (Enemy(Shaman), Enemy(Bloater));
        (bloater.ModelCfg!.ExplodeChance, bloater.ModelCfg.DeadExplosionForce, bloater.ModelCfg.DissolveType) = (0, 0, (int)Mox.Effect.DeadType.BodySink);
        Kill(shaman);
        Kill(bloater);
        game.Until("slow motion", () => Clock.TimeScale < 0.5f, 1);
        game.Until("half a shaman", () => Worn(shaman)[0].GetFloat("_Amount") > 0.5f);
        Assert.Equal(1, Clock.TimeScale);
        Assert.True(bloater.ModelSlot!.head!.Position.Y < 0);
        Assert.Equal(1, Data.deathBodyVisiableCount);
    }

    [Fact]
    public void After_the_boss_has_died_in_slow_motion_a_single_enemy_dies_at_full_speed()
    {
        var (shaman, wolf, others) = (Enemy(Shaman), Enemy(Wolf), Enemies.Where(enemy => enemy.ClientData.SubType == Sentry).Take(2).ToArray());
        foreach (var enemy in Enemies.Except([shaman, wolf, .. others])) enemy.DestroyUnit(false);
        foreach (var enemy in others) Kill(enemy);
        Kill(shaman);
        game.Until("slow motion", () => Clock.TimeScale < 0.5f, 1);
        game.Until("the end of the close-up", () => Clock.TimeScale == 1 && !Data.cameraManager!.isDeathFocus, 5);
        Kill(wolf);
        game.Play(0.1);
        Assert.Equal((false, 1), (Data.cameraManager!.isDeathFocus, Clock.TimeScale));
    }

    [Fact]
    public void Beyond_the_limit_only_the_oldest_bodies_vanish_and_one_that_bursts_leaves_none()
    {
        Data.deathBodyVisiableMax = 3;
        var bloater = Enemy(Bloater);
        bloater.ModelCfg!.ExplodeChance = 1;
        Kill(bloater);
        Assert.True(bloater.IsDestroy);
        var dead = Enemies.Where(enemy => !enemy.isBoss).Take(6).ToArray();
        foreach (var enemy in dead)
        {
            Kill(enemy);
            game.Play(0.1);
        }
        Assert.Equal([true, true, true, true, false, false], dead.Select(enemy => enemy.IsDestroy));
    }

    [Theory]
    [InlineData("time")]
    [InlineData("another blow")]
    [InlineData("the holder dies")]
    [InlineData("the holder goes")]
    [InlineData("a disconnection")]
    public void A_grab_lets_the_hero_go_however_it_ends(string end)
    {
        var (shaman, from) = (Enemy(Shaman), Me.LocalPosition);
        Stagger(Me, shaman, Grab);
        game.Play(0.2);
        Assert.Same(shaman.ModelSlot!.handr, Me.PlayerObj.Parent);
        if (end == "another blow") Stagger(Me, shaman, Frost);
        if (end == "the holder dies") Kill(shaman);
        if (end == "the holder goes") shaman.DestroyUnit(false);
        if (end == "a disconnection") game.LogInAgain();
        game.Until("the hero to be free", () => Me.State.CanMove(false) && !Me.State.InHurt());
        Assert.Same(Data.UnitLayer.Transform, Me.PlayerObj.Parent);
        Assert.True(Vector3.Distance(Vector3.One, Me.PlayerObj.Scale) < 0.001f);
        Assert.True(Vector3.Distance(from, Me.LocalPosition) < 0.1f, $"{Me.LocalPosition} instead of {from}");
        game.Play(0.3);
        Assert.Equal(Vector3.Zero, Me.ModelBox!.Transform.LocalPosition);
    }

    [Theory]
    [InlineData("time")]
    [InlineData("a run")]
    [InlineData("another blow")]
    [InlineData("the holder dies")]
    [InlineData("he dies")]
    public void A_grab_lifts_the_hero_and_sets_him_down_without_a_jump(string end)
    {
        var (shaman, model) = (Enemy(Shaman), Me.ModelBox!.Transform);
        Me.LocalPosition = Me.ServerSyncPosition = shaman.LocalPosition + shaman.Forward * 1.4f;
        Me.SetFacing(Angles.Heading(-shaman.Forward));
        game.Play(0.1);
        var (hips, last, longest) = (model.FindBelow("hips")!, model.FindBelow("hips")!.Position, 0f);
        Stagger(Me, shaman, Grab);
        Watch(0.5);
        Assert.NotEqual(Data.UnitLayer.Transform, Me.PlayerObj.Parent);
        Assert.InRange(Vector3.Dot(model.Position - shaman.LocalPosition, shaman.Forward), Me.BodyRadius + shaman.BodyRadius, 1.4f);
        if (end == "another blow") Stagger(Me, shaman, Frost);
        if (end == "the holder dies") Kill(shaman);
        if (end == "he dies") Kill(Me);
        if (end == "a run") game.Holding(Key.D, () => Watch(1.5));
        else Watch(1.5);
        Assert.InRange(longest, 0.02f, 0.3f);
        Assert.Equal((Data.UnitLayer.Transform, Vector3.Zero, Quaternion.Identity), (Me.PlayerObj.Parent, model.LocalPosition, model.LocalRotation));

        void Watch(double seconds)
        {
            for (var left = seconds; left > 0; left -= FrameSeconds)
            {
                game.Frame();
                longest = Math.Max(longest, Vector3.Distance(last, hips.Position));
                last = hips.Position;
            }
        }
    }

    [Fact]
    public void The_hero_lies_on_the_ground_before_his_things_and_the_panel_of_death_show()
    {
        static bool ShowThings() => GatherMgr.Instance.ResDicValues.Any(thing => thing.HoldsLostThings && thing._objTransform.Alive());
        static bool ShowsPanel() => Scenes.Find("Death") is { ActiveInHierarchy: true };
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1001, 5)));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.Until("his end", () => Me.IsDead);
        game.Until("his things, or the panel", () => ShowThings() || ShowsPanel());
        Assert.InRange(Me.ModelSlot!.head!.Position.Y, 0, 0.6f);
        game.Until("both", () => ShowThings() && ShowsPanel(), 1);
    }

    [Fact]
    public void Waiting_too_long_to_revive_says_that_dropped_things_are_no_longer_safe_and_marks_no_corpse()
    {
        // This isn't the first death, which gets an explanation instead.
        Data.SelfDeadCount = 1;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1001, 5)));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.UntilText("safe for 9:", "Death");
        game.Skip(600);
        game.UntilText("no longer safe", "Death");
        game.Skip(3600);
        game.UntilText("no longer safe", "Death");
        game.Click("Death/Revive");
        game.UntilHome();
        game.Play(5);
        Assert.Null(Scenes.Find("Corpse"));
    }

    [Fact]
    public void Reviving_soon_tells_the_player_where_his_things_lie()
    {
        // This isn't the first death, which gets an explanation instead.
        Data.SelfDeadCount = 1;
        game.OnServer((world, me) => world.Get<Bags>().Give(me, Goods.Of(1001, 5)));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.UntilText("safe for 9:", "Death");
        game.Click("Death/Revive");
        game.UntilHome();
        game.UntilText("are still there", "Corpse");
    }

    [Fact]
    public void Death_turns_the_picture_grey_and_the_button_revives_the_hero_at_home()
    {
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 90));
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 1));
        Assert.True(UIRoot.All[0].Camera!.GetComponent<CameraTextrueEffect>()!.hurtEnable);
        NoticeUIMsgQueue.Instance!.CheckShowQueue(NoticeUIMsgQueueType.LEVEL_UP);
        game.Find("LevelUp/Sign");
        game.OnServer((world, me) => world.Get<Fights>().Harm(me, 500));
        game.UntilText("Death no. 1");
        // A key that he was pressing in the fight isn't meant for the window.
        game.Press(Key.E);
        game.Play(0.6);
        Assert.Equal((true, false), (Me.IsDead, GuiMgr.Instance.hurtEffectPanel!.IsShowHpLackEffect));
        Assert.Null(Scenes.Find("LevelUp/Sign"));
        game.Until("a grey picture", () => ScreenEffects.Gray == 1);
        game.Click("Death/Revive");
        game.UntilHome();
        game.Play(0.5);
        Assert.Equal((RaidConfig.Home, 0, false, true), (Data.CurrentRaidId, ScreenEffects.Gray, Me.IsDead, Me.CanBeLocked));
        Assert.Null(Scenes.Find("Death"));
    }

    [Fact]
    public void A_unit_pushed_over_an_edge_turns_round_and_shrinks_until_it_is_revived()
    {
        var (wolf, from) = (Enemy(Wolf), Enemy(Wolf).LocalPosition);
        Nerrin.Driving.Driver.Lua($"Mox.Engine.FightManager.UnitFallOffCliffCallBack({{ {wolf.Pid}, Engine.Vector3.New(0, 90, 0), false }})");
        game.Play(1.2);
        Assert.Equal(from.X + 5, wolf.LocalPosition.X, 1);
        Assert.Equal(-1, wolf.Forward.X, 2);
        Assert.InRange(wolf.PlayerObj.LocalScale.X, float.Epsilon, 0.1f);
        Kill(wolf);
        wolf.State.LeaveDead(false);
        game.Play(8);
        Assert.Equal((Vector3.One, false, 0), (wolf.PlayerObj.LocalScale, wolf.IsDestroy, Data.deathBodyVisiableCount));
    }

    [Fact]
    public void When_there_are_too_many_minions_those_fighting_the_hero_are_hidden_last()
    {
        var imps = Enemies.Where(enemy => enemy.IsMinion).ToArray();
        imps[0].lockTargetId = Me.Pid;
        (Data.modelHidingEnable, Data.modelHidingMax) = (true, (uint)imps.Length - 1);
        game.Play(2.5);
        imps[1].HideOrShowAllRender(true, true, false);
        Assert.Equal([imps[1]], imps.Where(imp => !imp.ModelSlot!.rendererList[0].Enabled));
    }

    [Fact]
    public void The_heros_outline_does_not_show_through_boards_loot_and_arrows_that_fly_past_him()
    {
        const uint Arrow = 53740022;
        var crate = Scenes.Find("Breakables/crate1")!.GetComponent<BreakableObjects>()!;
        crate.BrokenObj();
        DropMgr.Instance.AddClientLoot(1821, Me.Pid, default, 0);
        var arrow = EffectMgr.Instance.PlayEffects(Arrow, Me.LocalPosition)!;
        game.Until("loot and arrow", () => arrow.LoadComplete && Scenes.FindAll<Mox.Loot.DroppedItem>().Any(item => item.itemObj != null));
        foreach (var thing in new[] { crate.Object, Scenes.FindAll<Mox.Loot.DroppedItem>().Single().itemObj!, arrow.moveTarget! })
        {
            var parts = thing.GetComponentsInChildren<Renderer>(includeInactive: true);
            Assert.NotEmpty(parts);
            Assert.All(parts, part => Assert.True(part.HidesAll, part.Object.Path));
        }
    }

    [Fact]
    public void A_smashed_crates_boards_lie_around_for_a_while_and_vanish()
    {
        var crate = Scenes.Find("Breakables/crate1")!.GetComponent<BreakableObjects>()!;
        // The hero would turn to the nearest enemy.
        foreach (var enemy in Enemies) enemy.DestroyUnit(false);
        Me.LocalPosition = Me.ServerSyncPosition = crate.Transform.Position - new Vector3(1.3f, 0, 0);
        Me.SetFacing(90);
        game.HoldUntil(Key.Space, "a broken crate", () => crate.broken, 6);
        game.Play(4.5);
        var boards = crate.Object.GetComponentsInChildren<RigidBody>();
        Assert.Equal(5, boards.Count(board => board.IsKinematic && board.Transform.Position.Y is > -0.05f and < 1));
        Assert.Contains(boards, board => board.Transform.Position.Y < 0.2f);
        game.Until("its end", () => !crate.Alive());
    }
}
