extern alias server;
using Mox.Engine;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

public sealed class CovenTests : PlayedTests
{
    const uint Hollow = 23000201, Shaman = 10702005, Imp = 10702006;
    const int Sword = 0, Staff = 2503;

    /// <summary>The game tells the player to leave the shaman alone until level 4.</summary>
    [Theory]
    [InlineData(2, -5, 9)]
    [InlineData(3, -5, 9)]
    [InlineData(3, 4, 14)]
    [InlineData(4, -5, 9)]
    [InlineData(4, 4, 14)]
    public void Holding_attack_loses_to_the_shaman_below_level_4_and_barely_wins_at_level_4(int level, float x, float z)
    {
        Assert.SkipWhen(level == 4 && FrameSeconds != 0.02f, "chance decides so close a fight, and it ends differently at another frame rate");
        GoThere(new(x, 0, z), Sword, level);
        var shaman = All().Single(unit => unit.ClientData.SubType == Shaman);
        game.Holding(Key.Space, () => game.Until("an end", () => shaman.IsDead || Hero.IsDead, 40));
        Assert.Equal(level < 4, Hero.IsDead);
        Assert.True(Hero.ClientData.Hp < Hero.ClientData.MaxHp * 0.4f, $"{Hero.ClientData.Hp} hit points left");
    }

    /// <summary>An imp has come up to the hero. When it is slain with the attack held, he doesn't go on to the other imps and the wolf, who haven't noticed him.</summary>
    [Theory]
    [InlineData(Sword)]
    [InlineData(Staff)]
    public void A_held_attack_does_not_move_on_to_enemies_that_have_not_noticed_the_hero(int weapon)
    {
        GoThere(new(6.5f, 0, 10.8f), weapon);
        var (imps, others) = (All().Where(unit => unit.ClientData.SubType == Imp).ToArray(), All().Where(unit => unit.ClientData.SubType is not (Imp or Shaman)).ToArray());
        game.Until("an imp at his feet", () => imps.Any(imp => Hero.DistanceTo(imp) < 1.5f));
        game.Holding(Key.Space, () =>
        {
            game.Until("the death of his attackers", () => imps.Any(imp => imp.IsDead) && !imps.Any(imp => !imp.IsDead && Foes.IsFighting(imp)), 8);
            game.Play(3);
        });
        Assert.Contains(imps, imp => !imp.IsDead);
        Assert.All(others, unit => Assert.False(Foes.IsFighting(unit)));
    }

    static IEnumerable<EnemyUnit> All() => Data.playerUnits.GetUnits().OfType<EnemyUnit>();

    void GoThere(Vector3 place, int weapon, int level = 4)
    {
        game.Prepare($$"""{ "Hero": { "level": {{level}}, "hp": {{90 + 10 * level}} } }""");
        game.WalkIn();
        game.TravelTo(Hollow);
        game.Click("MessageBox/Yes");
        if (weapon != Sword) game.OnServer((world, me) =>
        {
            var piece = Bags.Of(me).Make(weapon, durability: 100);
            Bags.Tell(me, made: [piece]);
            Outfit.Set(me.Hero, Outfit.Weapon, piece);
            world.Get<Heroes>().Tell(me);
        });
        // Wait until the hero is no longer protected.
        game.Play(4);
        foreach (var stranger in Data.playerUnits.GetUnits().OfType<RobotUnit>().ToArray()) stranger.DestroyUnit(false);
        Hero.LocalPosition = Hero.ServerSyncPosition = place;
    }
}
