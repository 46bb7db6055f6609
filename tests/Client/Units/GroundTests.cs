using JqClient.Constants;

namespace Nerrin.Client.Tests.Units;

public sealed class GroundTests
{
    [Fact]
    public void In_the_shipped_world_a_body_comes_to_rest_on_the_ground_and_a_shot_hits_the_well()
    {
        using var game = new PlayedGame();
        game.WalkIn();
        var crate = new SceneObject("crate");
        crate.Transform.Position = new Vector3(1, 2, -7);
        crate.AddComponent<BoxCollider>();
        crate.AddComponent<RigidBody>();
        for (var frame = 0; frame < 100; frame++) GameLoop.RunFrame(0.02f);
        Assert.Equal(0.5f, crate.Transform.Position.Y, 0.1f);

        Assert.True(Queries.Raycast(new Ray(new Vector3(3, 1, -5.3f), Vector3.UnitX), 10, 1 << LayerConstants.Decoration, out var hit));
        Assert.Equal("well", hit.Collider.Object.Name);
    }
}
