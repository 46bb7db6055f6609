using System;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class AnimationTests : IDisposable
{
    readonly SceneObject model = new("model");
    readonly Transform arm, hand;
    readonly AnimationPlayer player;

    public AnimationTests()
    {
        arm = new SceneObject("arm", model.Transform).Transform;
        hand = new SceneObject("hand", arm).Transform;
        player = model.AddComponent<AnimationPlayer>();
    }

    public void Dispose() => GameLoop.Reset();

    /// <summary>Holds both bones at the same height, so that the height shows the weights.</summary>
    AnimState Add(string name, float height, int layer = 0, float length = 1, WrapMode wrap = WrapMode.Loop)
    {
        Track Hold(string path) => new() { Path = path, Position = new Keys<Vector3>([0], [new Vector3(0, height, 0)]) };
        var state = player.AddClip(new Clip { Name = name, Length = length, Wrap = wrap, Tracks = [Hold("arm"), Hold("arm/hand")] }, name);
        state.Layer = layer;
        return state;
    }

    static void Run(float seconds, float step = 0.05f)
    {
        for (var t = 0f; t < seconds - 0.001f; t += step) GameLoop.RunFrame(step);
    }

    [Theory]
    // Two clips on layer 0 (heights 1 and 2) and one on layer 1 (height 10) with their weights. The remaining weight keeps the bones at rest (0).
    [InlineData(0.25f, 0.25f, 0, 0.75f)]
    [InlineData(1, 1, 0, 1.5f)]
    [InlineData(1, 0, 0.5f, 5.5f)]
    [InlineData(1, 1, 1, 10)]
    [InlineData(0, 0.5f, 0.5f, 5.5f)]
    public void Higher_layers_cover_lower_ones_by_weight(float a, float b, float above, float height)
    {
        foreach (var (state, weight) in new[] { (Add("a", 1), a), (Add("b", 2), b), (Add("c", 10, layer: 1), above) })
        {
            state.Enabled = true;
            state.Weight = weight;
        }
        Run(0.1f);
        Assert.Equal(height, arm.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void A_fade_requested_in_every_frame_still_ends_on_time_and_stops_the_other_clips()
    {
        var (walk, run) = (Add("walk", 1), Add("run", 2));
        player.Play("walk");
        for (var i = 0; i < 6; i++)
        {
            player.CrossFade("run", 0.3f);
            GameLoop.RunFrame(0.05f);
            Assert.Equal((i + 1) / 6f, run.Weight, 0.01f);
        }
        Assert.False(walk.Enabled);
        Assert.Equal(2, arm.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void An_empty_clip_fades_its_layer_out()
    {
        Add("idle", 1).Enabled = true;
        player["idle"]!.Weight = 1;
        var strike = Add("strike", 5, layer: 4, length: 10);
        player.AddClip(new Clip { Wrap = WrapMode.Once }, "layer4").Layer = 4;
        player.CrossFade("strike", 0);
        Run(0.1f);
        Assert.Equal(5, arm.LocalPosition.Y, 0.001f);
        player.CrossFade("layer4", 0.2f);
        Run(0.1f);
        Assert.Equal(3, arm.LocalPosition.Y, 0.01f);
        Run(0.1f);
        Assert.Equal((false, 1f), (strike.Enabled, arm.LocalPosition.Y));
    }

    [Fact]
    public void A_masked_clip_leaves_the_other_bones_to_the_layers_below_and_spreads_to_them_smoothly()
    {
        Add("walk", 1);
        player.Play("walk");
        var strike = Add("strike", 5, layer: 4);
        strike.AddMixing(hand);
        player.Play("strike");
        Run(0.05f);
        Assert.Equal((1f, 5f), (arm.LocalPosition.Y, hand.LocalPosition.Y));
        strike.RemoveMixing(hand);
        Run(0.05f);
        Assert.InRange(arm.LocalPosition.Y, 1.5f, 3);
        Run(0.15f);
        Assert.Equal((5f, 5f), (arm.LocalPosition.Y, hand.LocalPosition.Y));

        strike.AddMixing(hand);
        Run(0.05f);
        player.Stop("strike");
        player.Play("strike");
        Run(0.05f);
        Assert.Equal((1f, 5f), (arm.LocalPosition.Y, hand.LocalPosition.Y));
    }

    [Fact]
    public void A_lasting_turn_is_applied_to_each_pose_only_once()
    {
        Add("walk", 1);
        player.Play("walk");
        model.Transform.LocalEulerAngles = new Vector3(0, 30, 0);
        var turn = Angles.FromEuler(0, 40, 0);
        player.SetTurn(arm, turn);
        player.SetTurn(hand, Quaternion.Inverse(turn));
        Run(0.2f);
        Assert.Equal(70, arm.EulerAngles.Y, 0.01f);
        Assert.Equal(30, hand.EulerAngles.Y, 0.01f);
        player.SetTurn(arm, Quaternion.Identity);
        Run(0.05f);
        Assert.Equal(30, arm.EulerAngles.Y, 0.01f);
    }

    [Fact]
    public void Clips_end_according_to_their_wrap_mode()
    {
        var once = Add("once", 1, layer: 1, length: 0.2f, wrap: WrapMode.Once);
        var held = Add("held", 1, layer: 2, length: 0.2f, wrap: WrapMode.HoldLast);
        var loop = Add("loop", 1, layer: 3, length: 0.2f);
        foreach (var s in new[] { once, held, loop }) player.Play(s.Name);
        Run(0.3f);
        Assert.Equal((false, 0), (once.Enabled, once.Time));
        Assert.True(held.Enabled);
        Assert.Equal(1.5, loop.NormalizedTime, 0.01);
    }

    [Theory]
    [InlineData(WrapMode.Loop)]
    [InlineData(WrapMode.PingPong)]
    public void A_clip_still_moves_smoothly_after_looping_for_weeks(WrapMode wrap)
    {
        var track = new Track { Path = "arm", Position = new Keys<Vector3>([0, 1], [Vector3.Zero, Vector3.UnitY]) };
        player.AddClip(new Clip { Name = "sway", Length = 1, Wrap = wrap, Tracks = [track] }, "sway").Time = 1000 * 3600;
        player.Play("sway");
        Run(0.25f, 0.01f);
        Assert.Equal(0.25f, arm.LocalPosition.Y, 0.001f);
    }

    [Fact]
    public void A_copy_has_the_same_clips_with_its_own_states()
    {
        Add("walk", 1);
        player.AddClip(player["walk"]!.Clip, "limp");
        player.DefaultClip = "limp";
        var copy = model.Clone().GetComponent<AnimationPlayer>()!;
        Assert.Equal((true, false), (copy.IsPlaying("limp"), player.IsPlaying("limp")));
        Assert.NotSame(player["walk"], copy["walk"]);
    }

    [Fact]
    public void An_animated_object_that_draws_nothing_moves_even_behind_the_camera()
    {
        Add("flight", 1);
        player.Play("flight");
        new SceneObject("eye").AddComponent<Camera>().Transform.LocalPosition = new Vector3(0, 0, 50);
        Run(0.05f);
        Assert.Equal(1, arm.LocalPosition.Y);
    }

    [Fact]
    public void Once_all_clips_are_stopped_the_bones_can_be_moved_by_others()
    {
        Add("fall", 1);
        player.Play("fall");
        Run(0.05f);
        player.StopAll();
        hand.LocalPosition = new Vector3(0, 7, 0);
        Run(0.1f);
        Assert.Equal((1, 7), (arm.LocalPosition.Y, hand.LocalPosition.Y));
    }

    [Fact]
    public void A_clip_faded_in_and_out_within_a_single_frame_stops()
    {
        Add("a", 1);
        Add("b", 2);
        player.CrossFade("a");
        player.CrossFade("b");
        Run(0.5f);
        Assert.False(player.IsPlaying("a"));
    }

    [Fact]
    public void A_baked_pose_stays_the_same_when_the_bones_move_on()
    {
        var skin = model.AddComponent<SkinnedRenderer>();
        skin.Mesh = new Mesh { Positions = [Vector3.UnitX], BoneIndices = [0, 1, 0, 0], BoneWeights = [0.5f, 0.5f, 0, 0] };
        (skin.Bones, skin.BindPoses) = ([arm, hand], [Matrix4x4.Identity, Matrix4x4.Identity]);
        model.Transform.LocalPosition = new Vector3(10, 0, 0);
        Add("raise", 1);
        player.Play("raise");
        player.Sample();
        var baked = skin.Bake();
        arm.LocalPosition = default;
        Assert.Equal(new Vector3(1, 1.5f, 0), baked.Positions[0]);
    }

    [Fact]
    public void A_model_out_of_sight_keeps_time_but_is_not_posed()
    {
        var walk = Add("walk", 1);
        player.Play("walk");
        model.AddComponent<MeshRenderer>().Mesh = Shapes.Box(Vector3.One);
        new SceneObject("eye").AddComponent<Camera>().Transform.LocalPosition = new Vector3(0, 0, 50);
        var ui = new SceneObject("ui").AddComponent<Camera>();
        (ui.Orthographic, ui.OrthographicSize, ui.Near, ui.CullingMask) = (true, 375, -1000, 0);
        Run(0.2f);
        Assert.Equal((0.2f, 0f), (MathF.Round((float)walk.Time, 3), arm.LocalPosition.Y));
        model.Transform.LocalPosition = new Vector3(0, 0, 60);
        Run(0.05f);
        Assert.Equal(1, arm.LocalPosition.Y);

        // A clip that lets go of a bone while nobody sees the model has let go completely by the time somebody does.
        model.Transform.LocalPosition = default;
        walk.AddMixing(hand);
        Run(0.2f);
        model.Transform.LocalPosition = new Vector3(0, 0, 60);
        Run(0.05f);
        Assert.Equal((0, 1), (arm.LocalPosition.Y, hand.LocalPosition.Y));
    }

    [Fact]
    public void A_steady_crowd_allocates_nothing()
    {
        for (var i = 0; i < 10; i++) Add("c" + i, i, layer: i % 3).Enabled = true;
        foreach (var s in player.States) s.Weight = 0.3f;
        Run(0.2f);
        var before = GC.GetAllocatedBytesForCurrentThread();
        for (var i = 0; i < 100; i++) { player.CrossFade("c4"); player.Advance(0.01f); player.Sample(); }
        Assert.InRange(GC.GetAllocatedBytesForCurrentThread() - before, 0, 100);
    }
}
