/*
 * Loads a home under siege with three attackers left, and asks a new EnemyAI for each of them
 * whether it finds a building to attack from where it stands.
 */
using Jq.ConfigGen;
using Mox.AI;

namespace Nerrin.Client.Tests.Ai;

public sealed class SiegeTests : PlayedTests
{
    const uint Prowler = 10702007;

    /// <summary>Otherwise, one of them would stand beside the pond until the hero came near.</summary>
    [Fact]
    public void Everyone_who_besieges_the_home_sees_something_to_attack()
    {
        game.Prepare("""{ "Hero": { "level": 6 }, "Saved": { "Siege": { "IsOn": true, "Left": 3 } } }""");
        game.WalkIn();
        List<EnemyUnit> dead = [];
        // The condition fills the list itself, so the units checked below are those of the moment
        // when three were ready.
        game.Until("all three", () => (dead = [.. Driver.Data.playerUnits.GetUnits().OfType<EnemyUnit>().Where(unit => unit.CanUseRes)]).Count == 3);
        Assert.All(dead, unit => Assert.True(new EnemyAI(unit, EnemyConfig.GetConfig(Prowler)!).CheckHasBuildingTarget(), $"one at {unit.LocalPosition} sees nothing"));
    }
}
