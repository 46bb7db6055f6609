/*
 * Checks tweens, curves and shakes by stepping GameLoop by hand and comparing what was recorded.
 * The callbacks note values and order, so a call too many shows up as well as a missing one. The
 * loop's state is static, so Dispose resets it after each test.
 */
using System;
using System.Collections.Generic;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class TweenTests : IDisposable
{
    public void Dispose() => GameLoop.Reset();

    public sealed class Fader : Component
    {
        [NotData] public string Seen = "";
        public void SetAlpha(float a) => Seen += a.ToString("0.#", System.Globalization.CultureInfo.InvariantCulture) + " ";
        public void Faded() => Seen += "done";
    }

    [Fact]
    public void Callbacks_given_by_name_get_the_values_and_the_end()
    {
        var o = new SceneObject("o");
        var fader = o.AddComponent<Fader>();
        // The first frame only uses up the delay and reports 0. The next four each add a quarter
        // of 2, and the three after the end must add nothing.
        Tweens.ValueTo(o, 0, 2.0, 0.4f, "SetAlpha", "Faded", EaseKind.Linear, delay: 0.1f);
        Tweens.ValueTo(o, 0f, 1f, 0.1f, " ", " "); // nothing has methods of these names
        for (var i = 0; i < 8; i++) GameLoop.RunFrame(0.1f);
        Assert.Equal("0 0.5 1 1.5 2 done", fader.Seen);
    }

    [Fact]
    public void Tweens_stop_with_their_object_or_on_request_and_one_can_start_the_next()
    {
        var (a, b) = (new SceneObject("a"), new SceneObject("b"));
        var seen = new List<string>();
        Tweens.Value(a, 0, 1, 1, _ => seen.Add("a"));
        // The tween that starts as this one ends gets its first call in the next frame.
        Tweens.Value(b, 0, 1, 0.1f, _ => seen.Add("b"), onComplete: () => Tweens.Value(b, 0, 1, 1, _ => seen.Add("c")));
        GameLoop.RunFrame(0.1f);
        a.DestroyNow();
        GameLoop.RunFrame(0.1f);
        Tweens.Stop(b);
        GameLoop.RunFrame(0.1f);
        Assert.Equal(["a", "b", "c"], seen);
    }

    [Fact]
    public void A_curve_passes_through_its_keys_with_their_slopes()
    {
        // Halfway to the second key, the plain average gives 0.5 and the leaving slope of 2 adds 2
        // / 8, hence 0.75. Times outside the keys take the value of the nearest key, 0 or 5.
        var curve = new Curve(new Keyframe(0, 0, 0, 2), new Keyframe(1, 1, 0, 0), new Keyframe(3, 5));
        Assert.Equal([0, 0.75f, 1, 3, 5, 5], Array.ConvertAll([-1f, 0.5f, 1, 2, 3, 9], curve.Evaluate));
        Assert.Equal(0.75f, Curve.Through((0, 1), (1, 0.5f), (2, 0)).Evaluate(0.5f), 0.0001f);
    }

    [Fact]
    public void A_shake_moves_the_object_and_leaves_it_exactly_where_it_was()
    {
        var shaker = new SceneObject("shaker").AddComponent<Shaker>();
        shaker.ShakeOnce(2, 10, 0.1f, 0.3f);
        shaker.ShakeOnce(1, 5, 0, 0.2f);
        GameLoop.RunFrame(0.1f);
        Assert.NotEqual(Vector3.Zero, shaker.Transform.LocalPosition);
        for (var i = 0; i < 4; i++) GameLoop.RunFrame(0.1f);
        Assert.Equal((Vector3.Zero, Quaternion.Identity, false),
            (shaker.Transform.LocalPosition, shaker.Transform.LocalRotation, shaker.Shaking));
    }
}
