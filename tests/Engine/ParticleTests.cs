using System;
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
    public void Each_round_has_its_burst_and_its_rate(bool loop, float rate, int count)
    {
        (sparks.Loop, sparks.Rate, sparks.Life, sparks.Bursts) = (loop, rate, new Vector2(100), [new Vector3(0, 5, 5)]);
        for (var i = 0; i < 36; i++) GameLoop.RunFrame(0.07f);
        Assert.InRange(sparks.Count, count - 1, count);
        Assert.Equal(loop, sparks.IsEmitting);
    }

    [Fact]
    public void An_effect_without_duration_still_bursts()
    {
        (sparks.Loop, sparks.Duration, sparks.Bursts) = (false, 0, [new Vector3(0, 5, 5)]);
        GameLoop.RunFrame(0.02f);
        Assert.Equal((5, false), (sparks.Count, sparks.IsEmitting));
    }

    [Fact]
    public void A_stopped_effect_dies_down_and_a_pooled_one_comes_back_as_new()
    {
        for (var i = 0; i < 5; i++) GameLoop.RunFrame(0.1f);
        sparks.Object.SetActive(false);
        sparks.Object.SetActive(true);
        Assert.Equal((0, true), (sparks.Count, sparks.IsEmitting));

        for (var i = 0; i < 5; i++) GameLoop.RunFrame(0.1f);
        sparks.Stop();
        Assert.True(sparks.IsAlive);
        for (var i = 0; i < 11; i++) GameLoop.RunFrame(0.1f);
        Assert.False(sparks.IsAlive);
    }
}
