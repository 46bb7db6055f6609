namespace Nerrin.Engine;

/// <summary>The echo of a place's walls. It is mixed into a sound only once, when the sound is loaded for the place, so it costs nothing during playback.</summary>
static class Reverb
{
    const float Share = 0.12f, Damping = 0.45f;

    // The delay of each wall in seconds. None is a multiple of another, or the echoes would add up to a tone.
    static readonly float[] walls = [0.0297f, 0.0371f, 0.0411f, 0.0437f], scatter = [0.005f, 0.0017f];

    /// <param name="amount">0 to 1. The more, the louder the echo and the longer it lasts.</param>
    /// <returns>The sound, followed by its echo.</returns>
    public static float[] Over(ReadOnlySpan<float> sound, int rate, float amount)
    {
        var wet = new float[sound.Length + (int)(rate * (0.4f + amount))];
        foreach (var seconds in walls) Wall(sound, wet, (int)(seconds * rate), 0.68f + 0.2f * amount);
        foreach (var seconds in scatter) Scatter(wet, (int)(seconds * rate));
        float before = 0, after = 0;
        for (var i = 0; i < wet.Length; i++)
        {
            var dry = i < sound.Length ? sound[i] : 0;
            var fade = MathF.Min(1, (wet.Length - i) / (0.1f * rate));
            wet[i] = dry + wet[i] * fade * Share * amount;
            (before, after) = (MathF.Max(before, MathF.Abs(dry)), MathF.Max(after, MathF.Abs(wet[i])));
        }
        // The echoes would make a long note ever louder, so the result is scaled back to its original loudness.
        if (after > before) for (var i = 0; i < wet.Length; i++) wet[i] *= before / after;
        return wet;
    }

    /// <summary>Adds the echoes from one wall, each softer and duller than the last.</summary>
    static void Wall(ReadOnlySpan<float> sound, float[] wet, int delay, float strength)
    {
        var line = new float[delay];
        var dull = 0f;
        for (var i = 0; i < wet.Length; i++)
        {
            ref var back = ref line[i % delay];
            wet[i] += back;
            dull = back * (1 - Damping) + dull * Damping;
            back = (i < sound.Length ? sound[i] : 0) + dull * strength;
        }
    }

    static void Scatter(float[] wet, int delay)
    {
        var line = new float[delay];
        for (var i = 0; i < wet.Length; i++)
        {
            ref var back = ref line[i % delay];
            var (old, now) = (back, wet[i]);
            back = now + old * 0.5f;
            wet[i] = old - now * 0.5f;
        }
    }
}
