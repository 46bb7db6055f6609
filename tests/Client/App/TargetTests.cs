/*
 * Checks how GameDataMgr picks a target and looks up units. The constructor sets up a hero and
 * three wolves at z 2, 4 and 6, and the tests then move the hero, add a hare or mark a unit dead
 * before they ask. Choose wraps ChangeLockTarget and measures from the origin. The manager is one
 * static instance that remembers its last choice, so a call with next set depends on the calls
 * before it.
 */
using Mox.Engine;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.App;

public sealed class TargetTests : IDisposable
{
    const ulong Near = 11, Middle = 12, Far = 13, Hunted = 14;
    const uint Wolf = 10700002, Hare = 10702008;

    readonly Stage stage = new();
    static GameDataMgr Data => GameDataMgr.Instance;

    public TargetTests()
    {
        stage.Hero();
        Enemy(Far, 6, hp: 30);
        Enemy(Near, 2, hp: 90);
        // Of 100 points, 30.4 and 30 are both 0.30 at two decimals, so Middle ties with Far as the
        // weakest and wins by being nearer.
        Enemy(Middle, 4, hp: 30.4f);
    }

    public void Dispose() => stage.Dispose();

    void Enemy(ulong pid, float z, float hp, uint kind = Wolf)
    {
        var data = new ClientUnitData(pid, "wolf") { Type = Jq.Game.EntityType.Enemy, SubType = kind, Camp = 2, Hp = hp, MaxHp = 100 };
        var enemy = stage.Place(new EnemyUnit(data, new UnitStateMachine(pid), 0));
        (enemy.LocalPosition, enemy.colliderEnable) = (new Vector3(0, 0, z), true);
    }

    ulong? Choose(float range = 10, bool weakest = false, bool next = false, bool onlyTells = false) =>
        Data.ChangeLockTarget(Vector3.Zero, range, false, 0, false, weakest, onlyTells, next)?.Pid;

    [Fact]
    public void The_nearest_enemy_is_chosen_or_the_weakest_to_two_decimals()
    {
        Assert.Equal(Near, Choose());
        Assert.Equal(Near, Data.MouseClickTargetId);
        Assert.Equal(Middle, Choose(weakest: true));
        Assert.Null(Choose(range: 0.5f));
    }

    /// <summary>
    /// The hare stands 1 from the hero. From -9 the nearest wolf is 11 away, within the range of
    /// 12, and goes first; from -12 it is 14 away, which leaves the hare.
    /// </summary>
    [Theory]
    [InlineData(0, Near)]
    [InlineData(-9, Near)]
    [InlineData(-12, Hunted)]
    public void Game_animals_are_targeted_only_when_no_enemy_is_in_range(float hero, ulong first)
    {
        Enemy(Hunted, hero + 1, hp: 10, Hare);
        Data.myPlayerUnit!.LocalPosition = new Vector3(0, 0, hero);
        Assert.Equal(first, Data.ChangeLockTarget(new Vector3(0, 0, hero), 12, false, 0, false, false, false, false)!.Pid);
    }

    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void Choosing_the_next_target_visits_each_once_and_then_starts_again(bool onlyTells) =>
        Assert.Equal([Near, Middle, Far, Near], Enumerable.Range(0, 4).Select(_ => Choose(next: true, onlyTells: onlyTells)!.Value));

    [Fact]
    public void Lookups_measure_from_the_hero_and_skip_the_dead()
    {
        Data.myPlayerUnit!.LocalPosition = new Vector3(0, 0, 7);
        // From the hero at 7, Far is 1 away, Middle 3 and Near 5, so 3.1 takes two. Measured from
        // the origin it would be Near alone.
        Assert.Equal([Far, Middle], Data.GetNearEnemyUnits(Vector3.Zero, 3.1f, 0).Select(unit => unit.Pid));
        Assert.Equal(Far, Data.GetUnitByTemplateId(Wolf)!.Pid);

        Data.GetPlayerUnit(Far)!.IsDead = true;
        Assert.Equal(Middle, Data.GetUnitByTemplateId(Wolf)!.Pid);
        Assert.Equal(Middle, Data.GetNearestUnit(new Vector3(0, 0, 5.2f), 10, 0)!.Pid);
        // This lookup returns Far although it is dead.
        Assert.Equal(Far, Data.GetPlayerUnit(Wolf)!.Pid);
    }

    [Fact]
    public void Without_a_hero_there_is_no_target_and_an_unknown_ID_gives_null()
    {
        Data.myPlayerUnit = null;
        Assert.Null(Choose());
        Assert.Null(Data.GetPlayerUnit(0ul));
        Assert.Null(Data.GetUnit(99));
    }
}
