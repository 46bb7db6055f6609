using Jq.ConfigGen;
using Jq.Game;
using JqClient.Engine;
using JqConfig.TwoDimConfig;
using Mox.AI;
using Mox.Engine;
using Nerrin.Client.Tests.Units;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Ai;

public sealed class EnemyTests : IDisposable
{
    const uint Zombie = 10700001;

    readonly Stage stage = new();
    readonly PlayerUnit hero;
    readonly List<string> faults = [];

    public EnemyTests()
    {
        hero = stage.Hero();
        Log.Written += Listen;
    }

    public void Dispose()
    {
        Log.Written -= Listen;
        stage.Dispose();
        Assert.Empty(faults);
    }

    void Listen(LogLevel level, string text, Exception? e) { if (level == LogLevel.Error) faults.Add($"{text} {e?.Message}"); }

    /// <summary>An enemy at the origin, looking along +z. The test can change its AI row, which lasts as long as the stage.</summary>
    EnemyUnit Enemy(Action<EnemyAIConfig>? change = null)
    {
        change?.Invoke(EnemyAIConfig.GetConfig(EnemyConfig.GetConfig(Zombie)!.BehaviourId)!);
        var data = new ClientUnitData(50, "zombie") { Type = EntityType.Enemy, SubType = Zombie, direction = Vector3.UnitZ };
        var enemy = stage.Place(new EnemyUnit(data, new EnemyUnitStateMachine(50), 0));
        enemy.PlayerObj.Object.AddComponent<EnemyAgent>().InitAgent(enemy, enemy.enemyConfig!, "Enemy_Aggressive");
        return enemy;
    }

    float Gap(BaseUnit enemy) => Vector3.Distance(hero.LocalPosition, enemy.LocalPosition);
    static void Put(BaseUnit unit, float x, float z) => unit.LocalPosition = unit.ServerSyncPosition = new Vector3(x, 0, z);

    [Fact]
    public void An_enemy_hunts_a_hero_it_sees_and_pauses_between_blows()
    {
        var enemy = Enemy(row => row.PatrolRadius = 0);
        var bite = SkillConfig.GetConfig(enemy.GetCurrentNormalSkill())!;
        Put(hero, 0, 8.1f);
        stage.Run(1);
        Assert.Equal(Vector3.Zero, enemy.LocalPosition);

        Put(hero, 0, 7);
        stage.Run(3);
        Assert.InRange(Gap(enemy), 0.6f, bite.Range + 0.01f);
        Assert.Equal((hero.Pid, true, true), (enemy.lockTargetId, enemy.IsSkillInCd(bite.Id), enemy.StateMachine.HasState(Row.FightS)));

        var place = enemy.LocalPosition;
        enemy.UpdateSkillCd(bite.Id);
        Put(hero, 0, 20);
        stage.Run(bite.Cooldown - 0.1f, () => LocalTime.Instance.Add(0.02f));
        Assert.Equal(place, enemy.LocalPosition);
        stage.Run(1, () => LocalTime.Instance.Add(0.02f));
        Assert.True(enemy.LocalPosition.Z > place.Z + 1);
    }

    [Theory]
    [InlineData(14, false, 10, false)]
    [InlineData(14, true, 10, true)]
    [InlineData(0, true, 7, true)]
    public void With_a_friend_the_hero_is_noticed_from_farther_away_if_the_row_says_so(float leaves, bool isWithFriend, float metres, bool isSeen)
    {
        var enemy = Enemy(row => (row.PatrolRadius, row.LeaveViewRadius) = (0, leaves));
        if (isWithFriend) Put(stage.Place(Stage.Player(8)), 0, 30);
        Put(hero, 0, metres);
        stage.Run(0.5f);
        Assert.Equal(isSeen, enemy.LocalPosition != Vector3.Zero);
    }

    [Fact]
    public void A_hero_who_has_slept_or_died_must_be_noticed_again()
    {
        var enemy = Enemy(row => row.PatrolRadius = 0);
        Put(hero, 0, 7);
        stage.Run(0.3f);
        hero.StateMachine.AddState((uint)Row.Sleep);
        stage.Run(0.3f);
        Put(hero, 0, 30);
        hero.StateMachine.RemoveState(Row.Sleep);
        var place = enemy.LocalPosition;
        stage.Run(1);
        Assert.True(Vector3.Distance(place, enemy.LocalPosition) < 0.3f);
    }

    [Theory]
    [InlineData(0, 5, 0, true)]
    [InlineData(0, -5, 0, false)]
    [InlineData(0, -5, 100, true)] // he can be smelt
    [InlineData(5, 0.5f, 0, false)]
    public void A_sneaking_hero_is_seen_only_from_the_front(float x, float z, int dirty, bool seen)
    {
        var enemy = Enemy(row => (row.PatrolRadius, row.SneakRadius) = (0, 60));
        hero.userHeroData = new common.UserHero { heroId = 1, dirty = dirty };
        hero.StateMachine.AddState((uint)Row.Sneak);
        Put(hero, x, z);
        stage.Run(0.5f);
        Assert.Equal(seen, enemy.LocalPosition != Vector3.Zero);
    }

    [Fact]
    public void An_enemy_turns_on_its_attacker_unless_it_is_asleep_and_a_coward_runs()
    {
        var enemy = Enemy(row => row.PatrolRadius = 0);
        Put(hero, 0, -12);
        hero.StateMachine.AddState((uint)Row.Sleep);
        enemy.SetAttacker(hero);
        stage.Run(0.5f);
        Assert.Equal(Vector3.Zero, enemy.LocalPosition);
        hero.StateMachine.ClearStateMachine();
        enemy.SetAttacker(hero);
        stage.Run(0.5f);
        Assert.True(enemy.LocalPosition.Z < -0.5f);

        EnemyAIConfig.GetConfig(enemy.enemyConfig!.BehaviourId)!.RunAwayRadius = 6;
        Put(enemy, 0, 0);
        Put(hero, 0, -3);
        enemy.SetAttacker(hero);
        stage.Run(2);
        Assert.True(enemy.LocalPosition.Z > 4);
        var (agent, farthest) = (enemy.PlayerObj.Object.GetComponent<EnemyAgent>()!, 0f);
        stage.Run(8, () => { if (!agent.HaveDanger) farthest = Math.Max(farthest, Gap(enemy)); });
        Assert.InRange(farthest, 17.5f, 18.5f);
    }

    [Theory]
    [InlineData(0, 5, 0, 25, 0, 10)]
    [InlineData(5, 5, 25, 5, 10, 5)]
    [InlineData(0, 0, 20, -20, 10, -10)]
    [InlineData(0, 0, -3, 4, -3, 4)]
    [InlineData(10, 0, 25, 0, 10, 0)]
    [InlineData(10, 0, -5, 0, -5, 0)]
    [InlineData(-10, 0, -10, 15, -10, 10)]
    public void A_fleeing_enemy_stops_at_the_edge_of_the_field(float x, float z, float toX, float toZ, float endX, float endZ) =>
        Assert.Equal(new Vector3(endX, 0, endZ), EnemyAI.GetEdgePoint(new Vector3(x, 0, z), new Vector3(toX, 0, toZ), 10));

    [Fact]
    public void An_NPC_wanders_in_its_zone_until_it_has_somebody_to_look_at()
    {
        var npc = stage.Place(new NpcUnit(new ClientUnitData(60, "npc") { Type = EntityType.Npc, SubType = 101, direction = Vector3.UnitZ }, new NPCUnitStateMachine(60)));
        Put(npc, 9, 0);
        Put(hero, -9, 0);
        npc.PlayerObj.Object.AddComponent<NpcAgent>().InitAgent(npc, new NormalNpcConfig { BehaviourId = 1, WalkSpeed = 6 }, "Npc_Aggressive", [8, 10, -1, 1]);
        var places = new HashSet<Vector3>();
        stage.Run(30, () => { places.Add(npc.LocalPosition); Assert.True(npc.LocalPosition is { X: >= 8 and <= 10, Z: >= -1 and <= 1 }); });
        Assert.True(places.Count > 10);

        npc.SetTarget();
        stage.Run(0.1f);
        var stood = npc.LocalPosition;
        stage.Run(8);
        Assert.Equal(stood, npc.LocalPosition);
        Assert.Equal(-90, npc.FacingDirection, 10f);
        npc.ClearTarget();
        stage.Run(8);
        Assert.NotEqual(stood, npc.LocalPosition);
    }
}
