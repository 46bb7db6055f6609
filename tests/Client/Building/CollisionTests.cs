using Mox.Manager.Collision;
using Nerrin.Client.Tests.Units;

namespace Nerrin.Client.Tests.Building;

public sealed class CollisionTests
{
    static void Ends(CollisionStaticElementBase shape, float radius, bool passesDoors, params (float X, float Z, float ToX, float ToZ)[] cases)
    {
        foreach (var (x, z, toX, toZ) in cases)
        {
            var end = new Vector3(x, 3, z);
            shape.PushOut(new Walker(radius, passesDoors), ref end);
            Assert.True(Vector3.Distance(new Vector3(toX, 3, toZ), end) < 0.001f, $"({x}, {z}) ends at {end} instead of ({toX}, {toZ})");
        }
    }

    [Fact]
    public void A_rectangle_pushes_out_by_its_nearest_part()
    {
        var wall = new CollisionStaticElementRectangle(1);
        wall.SetRect(0, 0, 2, 1, 0);
        var corner = new Vector2(1, 0.5f) + Vector2.Normalize(new Vector2(0.2f, 0.2f)) * 0.5f;
        Ends(wall, 0.5f, false, (0.3f, 0.2f, 1.5f, 1), (0, 0.8f, 0, 1), (-0.4f, -0.6f, -0.4f, -1), (1.3f, 0.1f, 1.5f, 0.1f), (1.2f, 0.7f, corner.X, corner.Y), (2, 2, 2, 2));

        // A rectangle turned about a point beside it.
        var turned = new CollisionStaticElementRectangle(2) { Position = new Vector3(10, 0, 10) };
        turned.SetRect(2, 0, 2, 0.5f, 90);
        Ends(turned, 0.5f, false, (10.4f, 8, 10.75f, 8), (10.4f, 12, 10.4f, 12));
    }

    [Fact]
    public void A_doorway_lets_in_those_who_may_pass_and_guides_them_off_its_posts()
    {
        var door = new CollisionStaticElementRectangleEdge(1);
        door.SetRect(0, 0, 2, 0.3f, 0, 0.5f, 0.5f, haveDoor: true);
        Ends(door, 0.35f, true, (0, 0, 0, 0), (0.5f, 0, 0.5f, 0), (-0.9f, -0.3f, -0.9f, -0.5f), (0.7f, 0, 0.5f, 0));
        var guided = new Vector3(0.6f, 0, -0.2f);
        door.PushOut(new Walker(0.35f, true), ref guided);
        Assert.True(guided.X < 0.6f && guided.Z < -0.2f);
        Ends(door, 0.35f, false, (0, -0.3f, 0, -0.5f));

        var arch = new CollisionStaticElementRectangleEdge(1);
        arch.SetRect(0, 0, 2, 0.3f, 0, 0.5f, 0.5f, haveDoor: false);
        Ends(arch, 0.35f, false, (0, 0, 0, 0));
    }

    [Fact]
    public void A_circle_pushes_along_the_line_from_its_centre()
    {
        var tree = new CollisionStaticElementCircle(1) { Radius = 0.5f, Position = new Vector3(1, 0, 0) };
        Ends(tree, 0.5f, false, (1.4f, 0, 2, 0), (1, -0.4f, 1, -1), (1, 0, 1, 0), (2.1f, 0, 2.1f, 0));
    }

    [Theory]
    [InlineData(1e9f, true)]
    [InlineData(1e30f, false)]
    [InlineData(float.PositiveInfinity, false)]
    [InlineData(float.NaN, false)]
    public void Checking_the_way_to_a_place_is_quick_however_far_away_it_claims_to_be(float x, bool isStopped)
    {
        var began = System.Diagnostics.Stopwatch.GetTimestamp();
        var (from, to, walker) = (new Vector3(3, 0, 0), new Vector3(x, 0, 0), new Walker(0.3f, false));
        var (tree, goal) = (new CollisionStaticElementCircle(1) { Position = new(150, 0, 0), Radius = 100 }, new CollisionStaticElementCircle(2) { Position = to, Radius = 1 });
        for (var i = 0; i < 100; i++)
        {
            Assert.Equal(isStopped, tree.Stops(walker, from, to));
            goal.Stops(walker, from, to);
            goal.Stops(walker, to, from);
        }
        Assert.InRange(System.Diagnostics.Stopwatch.GetElapsedTime(began).TotalSeconds, 0, 5);
    }

    [Fact]
    public void A_shape_moves_a_unit_only_on_request_and_never_its_owner()
    {
        using var stage = new Stage();
        var hero = stage.Hero();
        var inside = hero.LocalPosition = new Vector3(5.4f, 0, 0);
        var tree = new CollisionStaticElementCircle(hero.Pid + 1) { Position = new Vector3(5, 0, 0), Radius = 1 };
        var rim = 6 + hero.BodyRadius;

        Assert.Equal(rim - 5.4f, tree.Overlap(hero), 0.001f);
        Assert.Equal(rim, tree.CheckSeparateFrom(hero, inside, inside).X, 0.001f);
        new CollisionStaticElementCircle(hero.Pid) { Position = tree.Position, Radius = 1 }.SeparateFrom(hero, inside);
        Assert.Equal(inside, hero.LocalPosition);

        tree.SeparateFrom(hero, inside);
        Assert.Equal(rim, hero.LocalPosition.X, 0.001f);
    }
}
