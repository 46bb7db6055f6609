namespace Nerrin.Engine;

/// <summary>What lies over all sounds of a place. Those that are close to the player's ear, such as clicks, keep out of it.</summary>
static class SoundMix
{
    const float ChangeSeconds = 0.4f, MostHushed = 0.6f;

    static float hushNow;

    /// <summary>How much the place answers, from 0 in the open to 1 in a vault.</summary>
    public static float Echo { get; private set; }
    /// <summary>How far the place steps back, from 0 to 1.</summary>
    public static float Hush { get; private set; }

    /// <summary>The loudness that is left of the place.</summary>
    public static float Level => 1 - MostHushed * hushNow;

    /// <summary>Once a frame, with what the sounding events ask for.</summary>
    public static void Step(float echo, float hush)
    {
        (Echo, Hush) = (Math.Clamp(echo, 0, 1), Math.Clamp(hush, 0, 1));
        var step = Clock.UnscaledDelta / ChangeSeconds;
        hushNow += Math.Clamp(Hush - hushNow, -step, step);
    }
}
