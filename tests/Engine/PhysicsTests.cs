using System;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class PhysicsTests : IDisposable
{
    public void Dispose() => GameLoop.Reset();

    static T Place<T>(Vector3 at, Vector3 euler = default, float scale = 1, int layer = 3) where T : Collider, new()
    {
        var o = new SceneObject(typeof(T).Name) { Layer = layer };
        o.Transform.LocalPosition = at;
        o.Transform.LocalEulerAngles = euler;
        o.Transform.LocalScale = new Vector3(scale);
        return o.AddComponent<T>();
    }

    [Fact]
    public void A_ray_hits_the_nearest_collider_in_the_mask_but_none_that_it_starts_inside()
    {
        Place<BoxCollider>(Vector3.Zero); // around the start
        Place<SphereCollider>(new Vector3(0, 0, 3), layer: 4);
        var capsule = Place<CapsuleCollider>(new Vector3(0, 0.9f, 6), scale: 2); // radius 1, height 4, from -1.1 to 2.9
        var box = Place<BoxCollider>(new Vector3(0, 0, 10), new Vector3(0, 45, 0));
        var forward = new Ray(Vector3.Zero, Vector3.UnitZ);

        Assert.True(Queries.Raycast(forward, 100, 1 << 3, out var hit));
        Assert.Same(capsule, hit.Collider);
        Assert.Equal(5, hit.Distance, 0.01f);
        Assert.Equal(-1, hit.Normal.Z, 0.01f);
        Assert.True(Queries.Raycast(forward, 100, -1, out hit));
        Assert.Equal(2.5f, hit.Distance, 0.001f);
        Assert.False(Queries.Raycast(forward, 4.9f, 1 << 3, out _));

        capsule.Enabled = false;
        Assert.True(Queries.Raycast(new Ray(new Vector3(0.1f, 0, 0), Vector3.UnitZ), 100, 1 << 3, out hit));
        Assert.Same(box, hit.Collider);
        Assert.Equal(10 - 0.7071f + 0.1f, hit.Distance, 0.01f);
        Assert.Equal(0.7071f, hit.Normal.X, 0.01f);
    }

    [Fact]
    public void A_ray_hits_the_triangles_of_a_mesh_rather_than_its_box()
    {
        // The triangle fills the lower left half of a square and faces the viewer.
        var wall = Place<MeshCollider>(new Vector3(0, 0, 5), scale: 2);
        wall.Mesh = new Mesh { Positions = [new(-1, -1, 0), new(-1, 1, 0), new(1, -1, 0)], Indices = [0, 1, 2] };
        wall.Mesh.Changed();
        Assert.True(wall.Raycast(new Ray(new Vector3(-1, -1, 0), Vector3.UnitZ), 100, out var hit));
        Assert.Equal((5, -1), (hit.Distance, hit.Normal.Z));
        Assert.False(wall.Raycast(new Ray(new Vector3(-1, -1, 0), Vector3.UnitZ), 4.9f, out _));
        Assert.False(wall.Raycast(new Ray(new Vector3(1, 1, 0), Vector3.UnitZ), 100, out _));
        Assert.False(wall.Raycast(new Ray(new Vector3(-1, -1, 10), -Vector3.UnitZ), 100, out _));
    }

    [Theory]
    // Two boxes with edges of length 1, some distance apart along x; the second one is turned.
    [InlineData(0, 1.01f, false)]
    [InlineData(0, 0.99f, true)]
    [InlineData(45, 1.2f, true)]
    [InlineData(45, 1.22f, false)]
    public void Turned_boxes_overlap_exactly(float turn, float apart, bool overlap)
    {
        Place<BoxCollider>(Vector3.Zero);
        var found = Queries.CheckBox(new Vector3(apart, 0, 0), new Vector3(0.5f), Angles.FromEuler(0, turn, 0), -1);
        Assert.Equal(overlap, found);
    }

    [Fact]
    public void An_overlap_query_never_returns_more_than_the_array_holds()
    {
        for (var i = 0; i < 5; i++) Place<CapsuleCollider>(new Vector3(i * 0.1f, 0, 0)).IsTrigger = true;
        Place<SphereCollider>(new Vector3(3, 0, 0));
        var few = new Collider[3];
        var many = new Collider[15];
        Assert.Equal(3, Queries.OverlapSphere(new Vector3(0, 1.4f, 0), 0.5f, few, -1));
        Assert.Equal(5, Queries.OverlapBox(Vector3.Zero, new Vector3(0.1f, 3, 0.1f), Quaternion.Identity, many, -1));
        Assert.Equal(0, Queries.OverlapSphere(new Vector3(0, 1.6f, 0), 0.5f, many, -1));
    }

    public sealed class Mine : Component, ITriggerListener
    {
        [NotData] public string Seen = "";
        public void OnTriggerEnter(Collider other) => Seen += $"+{other.Name}";
        public void OnTriggerStay(Collider other) => Seen += ".";
        public void OnTriggerLeave(Collider other) => Seen += $"-{other.Name}";
    }

    [Fact]
    public void A_trigger_reports_colliders_that_enter_stay_and_leave_even_by_vanishing()
    {
        var trigger = Place<SphereCollider>(Vector3.Zero);
        trigger.IsTrigger = true;
        var mine = trigger.Object.AddComponent<Mine>();
        var walker = Place<CapsuleCollider>(new Vector3(5, 0, 0));
        walker.Name = "a";
        foreach (var x in new[] { 5f, 0.5f, 0.4f, 5, 0 })
        {
            walker.Transform.LocalPosition = new Vector3(x, 0, 0);
            GameLoop.RunFrame(0.02f);
        }
        walker.Object.DestroyNow();
        GameLoop.RunFrame(0.02f);
        Assert.Equal("+a.-a+a-a", mine.Seen);
    }
}
