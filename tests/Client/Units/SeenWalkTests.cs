using Mox.Manager.Collision;
using Nerrin.Client.Tests.Gathering;
using static Nerrin.Driving.Driver;

namespace Nerrin.Client.Tests.Units;

/// <summary>Where players meet, other clients lead a hero straight to the points that his own client reports.</summary>
public sealed class SeenWalkTests : PlayedTests
{
    const uint DryCreek = 23000104;

    [Theory]
    [InlineData("Berry bush", 0.3f)]
    [InlineData("Tree", 0.1f)]
    public void Other_players_do_not_see_a_hero_walk_through_a_thing_that_he_walks_round(string thing, float aside)
    {
        game.WalkIn();
        game.TravelTo(DryCreek);
        game.Pacify();
        var at = Resource(thing).resource;
        var (middle, right) = (new Vector3(at.x, 0, at.z), Data.MainCamera!.Transform.Right);
        game.StandAt(middle - right * 2 + Vector3.Cross(Vector3.UnitY, right) * aside);
        var hero = Data.myPlayerUnit!;
        var (from, deepest) = (hero.LocalPosition, 0f);
        game.HoldUntil(Key.D, "the other side", () =>
        {
            var reported = game.Ask((_, me) => me.Position);
            var told = new Vector3(reported.X, 0, reported.Y);
            foreach (var stander in CollisionManager.Instance.Standing)
            {
                var free = told;
                stander.PushOut(new Walker(hero.BodyRadius, PassesDoors: false), ref free);
                deepest = Math.Max(deepest, Vector3.Distance(told, free));
            }
            return Vector3.Dot(hero.LocalPosition - from, right) > 4;
        });
        Assert.InRange(deepest, 0, 0.05f);
    }
}
