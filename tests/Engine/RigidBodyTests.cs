/*
 * Steps the physics through the game loop and checks where bodies end up. The test framework
 * builds a new instance for each test, so the constructor lays a fresh floor and Dispose clears
 * the game loop, which would otherwise carry objects into the next test. Make builds an object
 * with a collider and a body, and Run advances time in fixed steps.
 */
using System;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class RigidBodyTests : IDisposable
{
    public RigidBodyTests()
    {
        // The box is 1 thick with its centre at -0.5, so its upper face is at height 0.
        var floor = new SceneObject("floor").AddComponent<BoxCollider>();
        (floor.Size, floor.Center) = (new Vector3(50, 1, 50), new Vector3(0, -0.5f, 0));
    }

    public void Dispose() => GameLoop.Reset();

    static RigidBody Make<T>(Vector3 at, Transform? parent = null) where T : Collider, new()
    {
        var o = new SceneObject(typeof(T).Name, parent);
        o.Transform.Position = at;
        o.AddComponent<T>();
        return o.AddComponent<RigidBody>();
    }

    static void Run(float seconds) { for (var t = 0f; t < seconds; t += 0.02f) GameLoop.RunFrame(0.02f); }

    [Fact]
    public void A_crate_falls_and_comes_to_rest_on_the_floor()
    {
        var crate = Make<BoxCollider>(new Vector3(0, 3, 0));
        var held = Make<BoxCollider>(new Vector3(5, 3, 0));
        (held.FreezePosition, held.FreezeRotation) = (true, true);
        Run(0.3f);
        // Free fall covers about 0.5 * 9.8 * 0.3² = 0.44 in this time, which leaves the crate near
        // 2.56.
        Assert.InRange(crate.Transform.Position.Y, 2.4f, 2.7f);
        Run(3);
        Assert.Equal(0.5f, crate.Transform.Position.Y, 0.05f);
        Assert.Equal(3, held.Transform.Position.Y);
    }

    [Fact]
    public void A_held_body_hangs_in_the_air_and_keeps_the_push_it_gets_on_release()
    {
        var body = Make<BoxCollider>(new Vector3(0, 10, 0));
        body.FreezePosition = true;
        Run(0.5f);
        Assert.Equal(10, body.Transform.Position.Y, 0.001f);

        body.FreezePosition = false;
        body.IsKinematic = true;
        GameLoop.RunFrame(0.02f);
        body.IsKinematic = false;
        body.AddImpulse(new Vector3(2, 0, 0));
        Run(0.5f);
        // A speed of 2 over 0.5 seconds gives 1, provided the impulse isn't lost on release.
        Assert.Equal(1, body.Transform.Position.X, 0.1f);
    }

    [Fact]
    public void Joined_limbs_stay_together_and_follow_a_push()
    {
        var body = Make<CapsuleCollider>(new Vector3(0, 2, 0));
        var arm = Make<CapsuleCollider>(new Vector3(0.6f, 2.5f, 0), body.Transform);
        var shoulder = arm.Object.AddComponent<CharacterJoint>();
        shoulder.Anchor = new Vector3(0, 1, 0);
        shoulder.ConnectedBody = body;
        // The anchor's starting place is kept in the body's own space, so the gap measured at the
        // end shows how far the joint has come apart, however the body moved.
        var local = body.Transform.ToLocal(arm.Transform.ToWorld(shoulder.Anchor));
        body.Velocity = new Vector3(3, 0, 0);
        Run(1.5f);
        Assert.True(body.Transform.Position.X > 0.8f);
        Assert.True(Vector3.Distance(body.Transform.ToWorld(local), arm.Transform.ToWorld(shoulder.Anchor)) < 0.1f);
        Assert.True(arm.Transform.Position.Y > 0);
    }

    [Fact]
    public void Spins_pushes_and_blasts_go_the_right_way()
    {
        var ball = Make<SphereCollider>(new Vector3(0, 5, 0));
        ball.UseGravity = false;
        ball.AddTorqueImpulse(new Vector3(0, 1, 0));
        Assert.True(ball.AngularVelocity.Y > 0 && Math.Abs(ball.AngularVelocity.X) < 1e-4f);
        ball.AddExplosion(10, new Vector3(-1, 5, 0), 2);
        // The blast is 1 away with a radius of 2, so half of its strength of 10 is left. The
        // second one, 9 away, must add nothing.
        Assert.Equal(new Vector3(5, 0, 0), ball.Velocity);
        ball.AddExplosion(10, new Vector3(-9, 5, 0), 2);
        Assert.Equal(new Vector3(5, 0, 0), ball.Velocity);
    }
}
