using System;
using System.Linq;

namespace Nerrin.World.Sounds;

/// <summary>How loud a sound is for a listener, in decibels below the loudest that a device can play.</summary>
/// <param name="Loudest">The loudness of its loudest fifth of a second, since the ear takes that long to judge. Low notes and hiss count
/// less.</param>
/// <param name="Peak">The highest value of the wave, which shows whether it is clipped.</param>
public readonly record struct Loudness(float Loudest, float Peak)
{
    const float Moment = 0.2f;

    /// <summary>
    /// In decibels: a sound softer than the first can't be heard above the music, one louder than the second hurts, and a peak above the third is clipped.
    /// </summary>
    const float Lost = -38, Hurts = -12, CutOff = -0.2f;

    public string? Fault => Loudest < Lost ? $"nobody would hear it ({this})" : Loudest > Hurts ? $"it hurts ({this})" : Peak > CutOff ? $"it is cut off ({this})" : null;

    public override string ToString() => FormattableString.Invariant($"{Loudest:F1} dB, peak {Peak:F1} dB");

    /// <param name="wave">A 16-bit mono file, as <see cref="Synth"/> writes it.</param>
    public static Loudness Of(ReadOnlySpan<byte> wave)
    {
        const int Header = 44;
        var count = BitConverter.ToInt32(wave[(Header - 4)..]) / 2;
        var samples = new float[count];
        for (var i = 0; i < count; i++) samples[i] = BitConverter.ToInt16(wave[(Header + i * 2)..]) / 32768f;
        var peak = samples.Max(MathF.Abs);
        var heard = Ear(samples);
        var span = (int)(Moment * Synth.Rate);
        double sum = 0, most = 0;
        for (var i = 0; i < count; i++)
        {
            sum += heard[i] * heard[i];
            if (i >= span) sum -= heard[i - span] * heard[i - span];
            most = Math.Max(most, sum);
        }
        return new(Decibels(MathF.Sqrt((float)most / span)), Decibels(peak));
    }

    static float Decibels(float level) => 20 * MathF.Log10(MathF.Max(level, 1e-6f));

    /// <summary>Adjusts the samples to human hearing: weaker below 100 Hz, and 4 decibels louder from 1500 Hz on.</summary>
    static float[] Ear(float[] samples)
    {
        var heard = new float[samples.Length];
        float low = 0, middle = 0;
        var (deep, high) = (1 - MathF.Exp(-MathF.Tau * 100 / Synth.Rate), 1 - MathF.Exp(-MathF.Tau * 1500 / Synth.Rate));
        for (var i = 0; i < samples.Length; i++)
        {
            low += (samples[i] - low) * deep;
            var rest = samples[i] - low;
            middle += (rest - middle) * high;
            heard[i] = rest + 0.58f * (rest - middle);
        }
        return heard;
    }
}
