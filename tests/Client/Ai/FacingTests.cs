extern alias server;
using Jq.ConfigGen;
using Nerrin.Client.Tests.Gathering;
using server::Nerrin.Server;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Ai;

/// <summary>An enemy faces its victim while it attacks.</summary>
public sealed class FacingTests : PlayedTests
{
    /// <summary>At Dry Creek the server leads the enemies, in the hollow the client.</summary>
    const uint DryCreek = 23000104, Hollow = 23000201;
    const uint Biter = 10700001, Grabber = 10702002, Stranger = 10707001;

    [Theory]
    [InlineData(DryCreek, Biter)]
    [InlineData(Hollow, Biter)]
    [InlineData(Hollow, Grabber)]
    [InlineData(DryCreek, Stranger)]
    public void An_enemy_turns_smoothly_with_a_hero_who_walks_round_it(uint raid, uint kind)
    {
        const float Pace = 4, Distance = 1;
        var step = Pace / Distance * Angles.ToDegrees * FrameSeconds;
        var (enemy, onServer) = Meet(raid, kind);
        var (centre, health, blows) = (enemy.LocalPosition, Hero.ClientData.Hp, 0);
        for (var way = Angles.Heading(Hero.LocalPosition - centre); blows < 3; way += Hero.State.InHurt() ? 0 : step)
        {
            var before = enemy.LocalEulerAngles.Y;
            game.StandAt(centre + Angles.Direction(way) * Distance);
            game.Frame();
            Assert.InRange(Math.Abs(Angles.Turn(before, enemy.LocalEulerAngles.Y)), 0, 15);
            if (Hero.ClientData.Hp < health)
            {
                blows++;
                Assert.InRange(Math.Abs(Angles.Turn(enemy.LocalEulerAngles.Y, way)), 0, 25);
                // The server decides whether the enemy notices a hero who sneaks up, so it must have the enemy looking the same way.
                if (raid == DryCreek) Assert.InRange(Math.Abs(Angles.Turn(enemy.LocalEulerAngles.Y, game.Ask((_, _) => onServer.Angle))), 0, 30);
            }
            health = Hero.ClientData.Hp;
        }
    }

    (BaseUnit Enemy, Creature OnServer) Meet(uint raid, uint kind)
    {
        Prefs.SetInt(PlayerPrefsKeyConstants.FIRST_GO_TO_HOME2, 1);
        game.Prepare($$"""{ "RaidId": {{raid}}, "Z": -10, "Hero": { "hp": 1000 } }""");
        game.WalkIn();
        game.Reach("Use");
        game.Pacify();
        var creature = game.Ask((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            return world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(kind)!, me.Position + new Vector2(0, 1.2f), 180);
        });
        game.Until("the enemy", () => Data.GetPlayerUnit((ulong)creature.Id) is { CanUseRes: true });
        // A stranger fights only those who have hit him.
        if (raid == DryCreek) game.OnServer((_, me) => Casts.Rouse(creature, Fights.Of(me)));
        var enemy = Data.GetPlayerUnit((ulong)creature.Id)!;
        game.Until("its first attack", () => enemy.State.ActionStateData != null);
        game.Play(0.4);
        return (enemy, creature);
    }

    [Fact]
    public void Every_enemy_turns_with_its_victim_unless_it_attacks_a_marked_spot()
    {
        var attacks = EnemyConfig.All.SelectMany(row => new[] { row.CommonAttack, row.BuildingAttack, row.FirstSkill, row.SecondSkill, row.ThirdSkill }).Distinct()
            .Select(SkillConfig.GetConfig).OfType<SkillConfig>().Where(skill => skill.SkillType == 0);
        Assert.All(attacks, skill => Assert.Equal((skill.Name, skill.MarkRadius == 0), (skill.Name, skill.IsRotating)));
    }
}
