extern alias server;
using System;
using System.IO;
using System.Linq;
using System.Numerics;
using Mox.Manager.Collision;
using Nerrin.Engine;
using server::Nerrin.Server;
using Xunit;

namespace Nerrin.Client.Tests.Net;

public sealed class CreatureTests
{
    const int DryCreek = 23000104;

    /// <summary>The obstacles are those of the scene as the client has built it, so one that the server overlooks shows here.</summary>
    [Fact]
    public void The_creatures_of_the_server_walk_around_whatever_stops_a_hero()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        game.TravelTo(DryCreek);
        var obstacles = Scenes.FindAll<Obstacle>();
        Assert.NotEmpty(obstacles);
        var raid = GameRules.FromTables(Path.Combine(AppContext.BaseDirectory, "world")).FindRaid(DryCreek)!;
        var rims = obstacles.SelectMany(Rim).ToArray();
        Assert.All(rims, point => Assert.False(raid.Scenery.IsFree(point, point, radius: 0.01f)));

        var random = new Random(1);
        foreach (var species in raid.Creatures)
        {
            var creature = new Creature(1, species, raid.Edge, raid.Scenery, random);
            var walked = 0f;
            for (var step = 0; step < 2000; step++)
            {
                var from = creature.Position;
                creature.Step(0.2f);
                walked += Vector2.Distance(from, creature.Position);
                Assert.DoesNotContain(rims, point => Vector2.Distance(point, creature.Position) < Creature.BodyRadius - 0.01f);
            }
            Assert.True(walked > 100 * species.Speed, $"it got stuck after {walked} m");
        }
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
