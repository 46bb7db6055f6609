extern alias server;
using Mox.Engine;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Combat;

public sealed class CovenTests : PlayedTests
{
    const uint Hollow = 23000201, Shaman = 10702005, Imp = 10702006;
    const int Sword = 0, Club = 2502, Staff = 2503;

    /// <summary>Where he lives. The first ways drive him against a tree and the bushes, the third into the open.</summary>
    [Theory]
    [InlineData(-5, 9, Club)]
    [InlineData(4, 10, Club)]
    [InlineData(4, 14, Club)]
    [InlineData(-5, 9, Sword)]
    public void The_shaman_strikes_back_to_the_end_and_costs_a_hero_of_his_level_half_his_health(float x, float z, int weapon)
    {
        GoThere(new(x, 0, z), weapon);
        var shaman = All().Single(unit => unit.ClientData.SubType == Shaman);
        game.Holding(Key.Space, () =>
        {
            game.Until("half a win", () => shaman.ClientData.Hp <= 120, 30);
            var left = Hero.ClientData.Hp;
            game.Until("his end", () => shaman.IsDead, 30);
            Assert.True(Hero.ClientData.Hp < left - 5, $"{left} and then {Hero.ClientData.Hp}");
        });
        Assert.InRange(Hero.ClientData.Hp, 40, 90);
    }

    /// <summary>An imp has come up to the hero. When it is slain with the attack held, he doesn't go on to the other imps and the wolf, who haven't noticed him.</summary>
    [Theory]
    [InlineData(Sword)]
    [InlineData(Staff)]
    public void A_held_attack_does_not_lead_him_to_those_from_whom_one_has_come_up_to_him(int weapon)
    {
        GoThere(new(6.5f, 0, 10.8f), weapon);
        var (imps, others) = (All().Where(unit => unit.ClientData.SubType == Imp).ToArray(), All().Where(unit => unit.ClientData.SubType is not (Imp or Shaman)).ToArray());
        game.Until("an imp at his feet", () => imps.Any(imp => Hero.DistanceTo(imp) < 1.5f));
        game.Holding(Key.Space, () =>
        {
            game.Until("the end of those who are after him", () => imps.Any(imp => imp.IsDead) && !imps.Any(imp => !imp.IsDead && Foes.IsFighting(imp)), 8);
            game.Play(3);
        });
        Assert.Contains(imps, imp => !imp.IsDead);
        Assert.All(others, unit => Assert.False(Foes.IsFighting(unit)));
    }

    static IEnumerable<EnemyUnit> All() => Data.playerUnits.GetUnits().OfType<EnemyUnit>();

    void GoThere(Vector3 place, int weapon)
    {
        game.Prepare("""{ "Hero": { "level": 4, "hp": 130 } }""");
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
        // Until nobody protects him any more.
        game.Play(4);
        foreach (var stranger in Data.playerUnits.GetUnits().OfType<RobotUnit>().ToArray()) stranger.DestroyUnit(false);
        Hero.LocalPosition = Hero.ServerSyncPosition = place;
    }
}
