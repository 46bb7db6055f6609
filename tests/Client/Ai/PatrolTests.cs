/*
 * Checks the path and ring patrols without a running game, by feeding them time steps and
 * comparing where they stand after each one.
 */
using Mox.Units.Npc;

namespace Nerrin.Client.Tests.Ai;

public sealed class PatrolTests
{
    [Fact]
    public void A_path_leads_from_point_to_point_and_ends()
    {
        var told = new List<int>();
        // At speed 2 the first step only arrives at point 0, and the next 1.5 leads to x = 3. A
        // step that would pass a point stops on it: 3 + 2 gives 4, not 5.
        var patrol = new PathPatrol([Vector3.Zero, new(4, 0, 0), new(4, 0, 0), new(4, 0, 2)], 2) { onWaypoint = told.Add };
        Vector3 At(float time) { patrol.MoveStep(time); return patrol.GetPosition(); }
        Assert.Equal(Vector3.Zero, At(0.5f));
        Assert.Equal(new Vector3(3, 0, 0), At(1.5f));
        Assert.Equal(new Vector3(4, 0, 0), At(1)); // two points in the same place do no harm
        Assert.Equal(new Vector3(4, 0, 0), At(0.1f));
        Assert.Equal(new Vector3(4, 0, 1), At(0.5f));
        At(1);
        Assert.True(patrol.IsDone());
        // Four points give only 0, 1 and 2, because the end of the path is not reported.
        Assert.Equal([0, 1, 2], told);
        Assert.True(new PathPatrol([Vector3.One], 2) is var point && Step(point).IsDone());
    }

    static BasePatrol Step(BasePatrol patrol) { patrol.MoveStep(0.1f); return patrol; }

    [Theory]
    [InlineData(2, 4)]
    [InlineData(3, 3.5f)]
    [InlineData(3, 3)]
    public void A_patrol_in_a_ring_never_leaves_it(float inner, float outer)
    {
        var patrol = new RingPatrol(new Vector3(inner, 0, 0), inner, outer, 1000);
        var walked = 0f;
        for (var i = 0; i < 500; i++)
        {
            patrol.MoveStep(1);
            Assert.InRange(patrol.GetPosition().Length(), inner - 0.001f, outer + 0.001f);
            // Without this sum, a patrol that stood still would pass the range check too.
            walked += patrol.GetDirection().Length();
        }
        Assert.True(walked > 50);
    }
}
