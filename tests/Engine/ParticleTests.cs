using System;
using System.Collections.Generic;
using System.Numerics;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class ParticleTests : IDisposable
{
    readonly ParticleSystem sparks = new SceneObject("sparks").AddComponent<ParticleSystem>();

    public void Dispose() => GameLoop.Reset();

    [Theory]
    [InlineData(false, 0, 5)]
    [InlineData(true, 0, 15)]
    [InlineData(false, 10, 15)]
    [InlineData(true, 10, 40)]
    public void Each_round_has_its_own_burst_and_rate(bool loop, float rate, int count)
    {
        (sparks.Loop, sparks.Rate, sparks.Life, sparks.Bursts) = (loop, rate, new Vector2(100), [new Vector3(0, 5, 5)]);
        for (var i = 0; i < 36; i++) GameLoop.RunFrame(0.07f);
        Assert.InRange(sparks.Count, count - 1, count);
        Assert.Equal(loop, sparks.IsEmitting);
    }

    [Fact]
    public void A_rate_follows_its_curve_and_varies_from_round_to_round()
    {
        (sparks.Rate, sparks.Life, sparks.RateCurve) = (20, new Vector2(100), new Curve(new Keyframe(0, 0), new Keyframe(0.5f, 0), new Keyframe(0.501f, 2), new Keyframe(1, 2)));
        for (var i = 0; i < 5; i++) GameLoop.RunFrame(0.09f);
        Assert.Equal(0, sparks.Count);
        for (var i = 0; i < 6; i++) GameLoop.RunFrame(0.09f);
        Assert.InRange(sparks.Count, 17, 21);

        (sparks.Rate, sparks.HighestRate, sparks.RateCurve, sparks.Most) = (10, 90, null, 10000);
        HashSet<int> rounds = [];
        for (var round = 0; round < 20; round++)
        {
            var before = sparks.Count;
            for (var i = 0; i < 10; i++) GameLoop.RunFrame(0.1f);
            rounds.Add(sparks.Count - before);
            Assert.InRange(sparks.Count - before, 9, 91);
        }
        Assert.True(rounds.Count > 5);
    }

    [Fact]
    public void An_effect_without_a_duration_still_bursts()
    {
        (sparks.Loop, sparks.Duration, sparks.Bursts) = (false, 0, [new Vector3(0, 5, 5)]);
        GameLoop.RunFrame(0.02f);
        Assert.Equal((5, false), (sparks.Count, sparks.IsEmitting));
    }

    [Fact]
    public void A_stopped_effect_dies_down_and_a_pooled_one_starts_afresh()
    {
        for (var i = 0; i < 5; i++) GameLoop.RunFrame(0.1f);
        sparks.Object.SetActive(false);
        sparks.Object.SetActive(true);
        Assert.Equal((0, true), (sparks.Count, sparks.IsEmitting));

        for (var i = 0; i < 5; i++) GameLoop.RunFrame(0.1f);
        sparks.Stop();
        Assert.True(sparks.IsAlive);
        // A machine that draws only five frames a second takes no longer.
        for (var i = 0; i < 6; i++) GameLoop.RunFrame(0.2f);
        Assert.False(sparks.IsAlive);
    }
}
