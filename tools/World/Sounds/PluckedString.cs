using System;

namespace Nerrin.World.Sounds;

/// <summary>A plucked string. Its wave repeats after each period, a little smoother and softer each time.</summary>
sealed class PluckedString
{
    const float Kept = 0.996f;

    readonly float[] wave;
    readonly float share;
    int at;
    float smoothBefore, before;

    public PluckedString(float pitch, Random dice)
    {
        // The smoothing shortens a period by half a sample. The wave has only whole samples, so a filter adds the missing fraction of one as a delay.
        var period = Synth.Rate / pitch + 0.5f;
        wave = new float[(int)(period - 0.1f)];
        var (missing, turn) = (period - wave.Length, MathF.PI * pitch / Synth.Rate);
        share = MathF.Sin((1 - missing) * turn) / MathF.Sin((1 + missing) * turn);

        // All partials begin equally strong, or some notes would be much softer than others. Only their phases are random.
        var partials = (wave.Length - 1) / 2;
        var strength = MathF.Sqrt(2f / 3 / partials);
        for (var n = 1; n <= partials; n++)
        {
            var (phase, step) = (dice.NextSingle() * MathF.Tau, MathF.Tau * n / wave.Length);
            for (var i = 0; i < wave.Length; i++) wave[i] += strength * MathF.Sin(phase + step * i);
        }
    }

    public float Next()
    {
        var (now, next) = (wave[at], (at + 1) % wave.Length);
        var smooth = Kept * 0.5f * (now + wave[next]);
        before = wave[at] = share * (smooth - before) + smoothBefore;
        (smoothBefore, at) = (smooth, next);
        return now;
    }
}
