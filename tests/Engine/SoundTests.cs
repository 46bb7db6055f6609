/*
 * Checks the echo that Reverb.Over adds, by comparing the loudness of stretches of time during and
 * after a short sound.
 */
using System;
using System.Linq;
using Xunit;

namespace Nerrin.Engine.Tests;

public sealed class SoundTests
{
    const int Rate = 22050;

    /// <summary>
    /// Root mean square against full scale, so 0.1 gives -20. The tiny addend keeps silence at -180
    /// instead of minus infinity.
    /// </summary>
    static double Decibels(float[] sound, float from, float to) =>
        20 * Math.Log10(Math.Sqrt(sound[(int)(from * Rate)..(int)(to * Rate)].Average(s => s * s)) + 1e-9);

    /// <summary>A noise like that of a blow, and a note that the walls could amplify.</summary>
    [Theory]
    [InlineData(false)]
    [InlineData(true)]
    public void An_echo_is_soft_and_lasts_longer_between_more_walls(bool note)
    {
        var random = new Random(1);
        var sound = new float[Rate / 5];
        for (var i = 0; i < sound.Length; i++) sound[i] = note ? MathF.Sin(i * 220 * MathF.Tau / Rate) * 0.9f : random.NextSingle() - 0.5f;
        var (home, vault) = (Reverb.Over(sound, Rate, 0.08f), Reverb.Over(sound, Rate, 0.5f));
        Assert.All([home, vault], heard => Assert.True(heard.Max(MathF.Abs) <= sound.Max(MathF.Abs) + 0.001f));
        var loud = Decibels(sound, 0, 0.2f);
        // The sound itself ends at 0.2 seconds, so from 0.22 on only the echo is measured.
        Assert.InRange(Decibels(home, 0.22f, 0.3f) - loud, -50, -22);
        Assert.InRange(Decibels(vault, 0.22f, 0.3f) - loud, -26, -8);
        Assert.True(Decibels(vault, 0.5f, 0.6f) < Decibels(vault, 0.22f, 0.3f) - 5);
        Assert.True(Decibels(vault, 1, 1.1f) < loud - 50);
    }
}
