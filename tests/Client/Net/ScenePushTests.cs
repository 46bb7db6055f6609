using common;
using Jq.ConfigGen;
using map;
using Mox.GUI.BubbleMsg;
using Mox.Network;
using response;
using static Nerrin.Client.Tests.PlayedGame;
using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;
using Vector3 = System.Numerics.Vector3;

namespace Nerrin.Client.Tests.Net;

/// <summary>What pushes do to a hero who stands at home.</summary>
public sealed class ScenePushTests : PlayedTests
{
    const int Player = 1, Enemy = 2, Npc = 4, Robot = 7, Vehicle = 10;
    const int Shambler = 10700001, Wood = 1001;
    const uint DryCreek = 23000104;

    public ScenePushTests() => game.WalkIn();

    static ServerPushImpl Pushes => Data.pushDelegate;
    static PlayerUnit Me => Data.myPlayerUnit!;
    static long MyId => (long)Data.myId;

    static UserHero Hero(string name) => new() { heroId = Data.myProfile!.mainHeroId, level = 1, hp = 50, name = name };

    static void Enter(params ProtoSceneUnit[] units)
    {
        var arrivals = new S2C_actorEnterScene();
        arrivals.units.AddRange(units);
        Push(Pushes.OnReceiveActorEnterScene, arrivals);
    }

    static BaseUnit? Unit(ulong id) => Data.GetPlayerUnit(id);

    static bool IsShown(string text) => Scenes.FindAll<BubbleMsg>().Any(bubble => bubble.label!.Text == text);

    [Fact]
    public void Nonsensical_units_do_not_keep_the_others_away()
    {
        Enter(
            new() { actorId = 21, type = Player },
            new() { actorId = 22, type = Npc, configId = 9 },
            new() { actorId = 23, type = Vehicle, configId = 9 },
            new() { actorId = 24, type = 12 },
            new() { actorId = 25, type = Enemy, configId = 123, x = 3, z = 4, hp = 10 },
            new() { actorId = 26, type = Player, hp = 50, mainHero = Hero("Ann") },
            new() { actorId = 26, type = Player, hp = 50, mainHero = Hero("Ann's double") },
            new() { actorId = 27, type = Robot, configId = Shambler, hp = 50, mainHero = Hero("Bot") });
        Assert.Equal(
            [
                "Player 21 has no hero", "NormalNpcConfig not found, ID =9",
                "VehicleConfig not found, ID =9", "EnemyConfig not found, ID =123",
            ],
            game.TakeFaults().Select(fault => fault.Trim()));
        Assert.Equal((uint)Shambler, Unit(25)!.ClientData.SubType);
        Assert.Equal((100, 50), (Unit(26)!.ClientData.MaxHp, Unit(27)!.ClientData.MaxHp));
        game.Until("the news", () => IsShown("Ann is here"));
        Assert.Equal((true, false, false), (IsShown("Ann is here"), IsShown("Ann's double is here"), IsShown("Bot is here")));

        Push(Pushes.OnReceiveActorLeaveScene, new S2C_actorLeaveScene { actorIds = { 99, 25, 26 } });
        Assert.Null(Unit(25));
        Assert.Null(Unit(26));
        Assert.Equal([27UL], HeroMgr.Instance.OtherUserHeroes.Keys);
    }

    /// <summary>The news waits until the name of the place has gone.</summary>
    [Fact]
    public void An_arrival_is_announced_only_while_the_player_is_still_there()
    {
        Enter(new() { actorId = 26, type = Player, hp = 50, mainHero = Hero("Ann") }, new() { actorId = 27, type = Player, hp = 50, mainHero = Hero("Ben") });
        Push(Pushes.OnReceiveActorLeaveScene, new S2C_actorLeaveScene { actorIds = { 26 } });
        game.Until("the news", () =>
        {
            Assert.False(IsShown("Ann is here"));
            return IsShown("Ben is here");
        });
    }

    [Fact]
    public void Looking_at_the_map_does_not_announce_the_same_players_again()
    {
        var ann = new ProtoSceneUnit { actorId = 26, type = Player, hp = 50, mainHero = Hero("Ann") };
        Enter(ann);
        game.Until("the news", () => IsShown("Ann is here"));
        foreach (var place in (uint[])[RaidConfig.World, RaidConfig.Home])
        {
            game.Play(6);
            RaidManager.Instance.TryEnterRaid(place);
            game.UntilHome();
        }
        Enter(ann);
        for (var left = 8.0; left > 0; left -= 0.2)
        {
            game.Play(0.2);
            Assert.False(IsShown("Ann is here"));
        }
    }

    [Fact]
    public void The_server_moves_units_and_sets_their_states_only_where_players_fight_but_stops_them_anywhere()
    {
        Enter(new ProtoSceneUnit { actorId = 26, type = Player, x = 5, z = -5, hp = 50, mainHero = Hero("Ann") });
        var ann = Unit(26)!;
        game.Until("her model", () => ann.CanUseRes);
        Push(Pushes.OnReceiveForceStopMove, new S2C_forceStopMove { actorId = 26, x = 6, z = -7, angle = 90 });
        Assert.Equal(new Vector3(6, 0, -7), ann.LocalPosition);

        foreach (var (raid, obeys) in new[] { (RaidConfig.Home, false), (DryCreek, true) })
        {
            Data.CurrentRaidId = raid;
            Push(Pushes.OnReceiveMoveAction, new S2C_moveAction { actorId = 26, x = 8, y = -9 });
            Assert.Equal(obeys, ann.ServerSyncPosition == new Vector3(8, 0, -9));
            foreach (var (change, sneaks) in new[] { (3, false), (1, obeys), (3, obeys), (2, false) })
            {
                Push(Pushes.OnSyncUnitState, new StateSet { actorId = 26, addOrRem = change, state = { (int)States.Sneak } });
                Assert.Equal(sneaks, ann.StateMachine.HasState(States.Sneak));
            }
        }
        Data.CurrentRaidId = RaidConfig.World;
        Enter(new ProtoSceneUnit { actorId = 25, type = Enemy, configId = Shambler });
        Push(Pushes.OnReceiveActorLeaveScene, new S2C_actorLeaveScene { actorIds = { 26 } });
        Assert.Null(Unit(25));
        Assert.Same(ann, Unit(26));
    }

    [Fact]
    public void Cutting_grass_shows_its_drops_or_a_full_bag_but_not_to_a_dead_hero()
    {
        Me.IsDead = true;
        Push(Pushes.OnReceiveCutGrass, new CutGrassResp { uid = MyId, bagFull = true });
        Assert.False(IsShown("Your bag is full"));
        Me.IsDead = false;
        Push(Pushes.OnReceiveCutGrass, new CutGrassResp { uid = MyId, bagFull = true, dropList = { Drop(Wood, 9) } });
        Assert.True(IsShown("Your bag is full"));

        Push(Pushes.OnReceiveCutGrass, new CutGrassResp { uid = MyId, dropList = { Drop(Wood, 0), Drop(5, 1), Drop(Wood, 3) } });
        game.Until("the drop", () => IsShown("+3 Wood"));
        Assert.False(IsShown("+9 Wood") || IsShown("+0 Wood"));

        static ItemSpec Drop(int item, int count) => new() { itemId = item, itemCount = count };
    }

    [Fact]
    public void The_hero_is_hit_dies_and_gets_up_again()
    {
        var hero = Me.userHeroData!;
        Me.StateMachine.AddState((uint)States.Sneak);
        Push(Pushes.OnReceiveAttackTarget, new S2C_unitAttacked { actorId = 25, targetId = MyId, damage = 12, currentHp = 30.9f });
        Assert.Equal((30, 30.9f, false), (hero.hp, Me.ClientData.Hp, Me.StateMachine.HasState(States.Sneak)));
        Assert.True(IsShown("12"));

        Push(Pushes.OnSyncUnitDead, new S2C_syncUnitDead { killerId = 25, killerConfigId = Shambler, theDeadId = MyId });
        Assert.True(Me.StateMachine.HasState(States.DeadS));
        Assert.Equal((1, 1, 0, 0), (Data.DeadCount, Data.KilledDeadCount, Data.SelfDeadCount, Data.RaidDeadCount));
        game.UntilText("Killed by: Shambler", "Death");
        Assert.Null(Scenes.Find("Hud"));

        var healed = new UserHero { heroId = hero.heroId, userId = MyId, level = 1, hp = 100 };
        Push(Pushes.OnSyncPlayerRevive, new S2C_syncRevive { mainHero = healed });
        Assert.Equal((false, false, 100f), (Me.IsDead, Me.StateMachine.HasState(States.DeadS), Me.ClientData.Hp));
        Assert.NotNull(Scenes.Find("Hud"));
    }

    [Theory]
    [InlineData(0, 5, "You succumbed to hunger and thirst")]
    [InlineData(5, 0, "You succumbed to hunger and thirst")]
    [InlineData(5, 5, "You did this to yourself")]
    public void A_death_without_a_killer_is_explained(int hunger, int thirst, string text)
    {
        (Me.userHeroData!.hunger, Me.userHeroData.thirst) = (hunger, thirst);
        Push(Pushes.OnSyncUnitDead, new S2C_syncUnitDead { killerId = MyId, theDeadId = MyId });
        game.UntilText(text, "Death");
    }

    [Fact]
    public void A_death_in_a_trap_names_the_trap()
    {
        Enter(new ProtoSceneUnit { actorId = 28, type = (int)Jq.Game.EntityType.Trap, configId = 2001 });
        Push(Pushes.OnSyncUnitDead, new S2C_syncUnitDead { killerId = 28, theDeadId = MyId });
        game.UntilText("Killed by: Jaw trap", "Death");
    }

    [Fact]
    public void A_new_level_is_announced_with_what_it_brings()
    {
        Push(Pushes.OnReceiveUserHero, new UserHero { heroId = Me.userHeroData!.heroId, userId = MyId, level = 2, hp = 100 });
        game.UntilText("2", "LevelUp/New");
        game.UntilText("New recipes", "NewLevel");
        game.Until("its end", () => Scenes.Find("NewLevel") == null);
    }

    [Fact]
    public void A_pushed_skill_turns_its_caster_to_the_target_but_only_where_players_fight()
    {
        Enter(
            new() { actorId = 26, type = Player, x = 5, z = -5, hp = 50, mainHero = Hero("Ann") },
            new() { actorId = 27, type = Player, x = 8, z = -5, hp = 50, mainHero = Hero("Bob") });
        var ann = Unit(26)!;
        game.Until("their models", () => ann.CanUseRes && Unit(27)!.CanUseRes);
        // The tables know no such skill.
        (ulong Target, float Yaw) Cast(long source, long target)
        {
            Push(Pushes.OnSyncUseTargetSkill, new S2C_syncUseTargetSkill { sourceId = source, targetId = target, skillId = 9 });
            return (ann.lockTargetId, MathF.Round(ann.LocalEulerAngles.Y));
        }

        Assert.Equal((0UL, 0f), Cast(26, 27));
        Data.CurrentRaidId = DryCreek;
        Assert.Equal((0UL, 0f), Cast(99, 26));
        Assert.Equal((99UL, 0f), Cast(26, 99));
        Assert.Equal((27UL, 90f), Cast(26, 27));
    }

    [Fact]
    public void An_unknown_place_is_reported_and_does_not_load_for_ever()
    {
        var loaded = false;
        EventConstants.LOAD_COMPLETE.Listen(_ => loaded = true);
        Push(Pushes.OnReceiveSceneInfo, new S2C_sceneInfo { raidId = 999, actorId = MyId });
        game.Until("the end of loading", () => loaded);
        var faults = game.TakeFaults();
        Assert.Contains("the tables have no scene for raid 999", faults[0], StringComparison.Ordinal);
        Assert.All(faults, fault => Assert.Contains("999", fault, StringComparison.Ordinal));
    }
}
