extern alias server;
using System.IO;
using Mox.Manager.Collision;
using server::Nerrin.Server;
using State = server::Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Nerrin.Client.Tests.Net;

public sealed class CreatureTests
{
    const int DryCreek = 23000104, Shambler = 10700001;

    /// <summary>The obstacles are those of the scene as the client has built it, so one that the server overlooks shows here.</summary>
    [Fact]
    public void The_servers_creatures_walk_around_whatever_stops_a_hero()
    {
        var raid = GameRules.FromTables(Path.Combine(AppContext.BaseDirectory, "world")).FindRaid(DryCreek)!;
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(DryCreek);
        var obstacles = Scenes.FindAll<Obstacle>();
        Assert.NotEmpty(obstacles);
        var rims = obstacles.SelectMany(Rim).ToArray();
        Assert.All(rims, point => Assert.False(raid.Scenery.IsFree(point, point, radius: 0.01f)));

        var random = new Random(1);
        var row = server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!;
        for (var i = 0; i < 9; i++)
        {
            var place = new Place(raid, 0);
            var creature = new Creature(1, row, place, Legs.AnyFreeSpot(place, raid.Edge, random), 0);
            var legs = new Legs(creature, raid.Edge, random);
            var walked = 0f;
            for (var step = 0; step < 2000; step++)
            {
                var from = creature.Position;
                // For a while, every other creature chases somebody beyond the creek.
                if (i % 2 == 0 && step < 200) legs.Chase(new Vector2(12, -44), 0.6f);
                else legs.Stroll(row.WalkSpeed, 0.2f);
                walked += Vector2.Distance(from, creature.Position);
                Assert.DoesNotContain(rims, point => Vector2.Distance(point, creature.Position) < Legs.BodyRadius - 0.05f);
            }
            Assert.True(walked > 100 * row.WalkSpeed, $"it got stuck after {walked} m");
        }
    }

    [Fact]
    public void A_hero_who_cannot_be_reached_is_out_of_the_fight_on_server_and_client()
    {
        var fence = Enumerable.Range(0, 36).Select(i => new server::Nerrin.Server.Scenery.Obstacle(new Vector2(0, -40) + Fighter.Direction(i * 10) * 4, 0.6f, default, default));
        var rules = PlayedGame.Rules;
        using var game = new PlayedGame(rules with { Raids = [.. rules.Raids.Select(raid => raid.Id == DryCreek ? raid with { Scenery = new([.. fence]) } : raid)] });
        game.WalkIn();
        game.TravelTo(DryCreek);
        var (shambler, isHunted) = game.Ask((world, me) =>
        {
            world.Get<Shelter>().Leave(me);
            var creature = world.Get<Creatures>().Add(me.Place, server::Jq.ConfigGen.EnemyConfig.GetConfig(Shambler)!, new Vector2(0, -34), 180);
            world.Get<Casts>().Begin(creature, server::Jq.ConfigGen.SkillConfig.GetConfig(creature.Row.CommonAttack)!, Fights.Of(me));
            return (creature, Fights.Of(me).States.Contains(State.FightS));
        });
        Assert.True(isHunted);
        Mox.Engine.FightManager.NoteBlow();
        game.Play(7);
        Assert.Equal((true, false), game.Ask((_, me) => (shambler.Foe == Fights.Of(me), Fights.Of(me).States.Contains(State.FightS))));
        Assert.Equal((false, false), (Mox.Engine.FightManager.IsInFight, Mox.Engine.FightManager.IsHunted));
    }

    [Fact]
    public void Upper_Creeks_enemies_count_as_their_kind_and_bite_through_the_armour_of_level_nine()
    {
        const int UpperCreek = 23000161, Armour = 7, Felt = 8;
        using var game = new PlayedGame();
        game.Prepare("""{ "Hero": { "level": 9 } }""");
        game.WalkIn();
        game.TravelTo(UpperCreek);
        var (shamblers, weakest) = game.Ask((_, me) =>
        {
            var all = Creatures.In(me.Place).OfType<Creature>().ToList();
            return (all.Count(creature => creature.Kind == Shambler), all.Min(creature => creature.Attack(isMagic: false)) - Fights.Of(me).Defence(isMagic: false));
        });
        Assert.Equal(2, shamblers);
        Assert.InRange(weakest - Armour, Felt, 30);
    }

    /// <summary>The corners of a rectangle, or four points on a circle.</summary>
    static Vector2[] Rim(Obstacle obstacle)
    {
        var half = obstacle.Radius > 0 ? new Vector2(obstacle.Radius * MathF.Sqrt(0.5f)) : obstacle.Size / 2;
        return [Corner(1, 1), Corner(1, -1), Corner(-1, 1), Corner(-1, -1)];

        Vector2 Corner(int x, int z)
        {
            var at = obstacle.Transform.Position + obstacle.Transform.ToWorldDirection(new Vector3(x * half.X, 0, z * half.Y));
            return new Vector2(at.X, at.Z);
        }
    }
}
