namespace Nerrin.Engine;

/// <summary>The echo and the hush that lie over all sounds of a place. Sounds at the player's ear, such as clicks, are left alone.</summary>
static class SoundMix
{
    const float ChangeSeconds = 0.4f, MostHushed = 0.6f;

    static float hushNow;

    /// <summary>How much the place echoes, from 0 in the open to 1 in a vault.</summary>
    public static float Echo { get; private set; }
    /// <summary>How much softer the place's sounds are, from 0 to 1.</summary>
    public static float Hush { get; private set; }

    /// <summary>The loudness that the place's sounds have now, from 0 to 1.</summary>
    public static float Level => 1 - MostHushed * hushNow;

    /// <summary>To be called once a frame, with the echo and the hush that the playing events ask for.</summary>
    public static void Step(float echo, float hush)
    {
        (Echo, Hush) = (Math.Clamp(echo, 0, 1), Math.Clamp(hush, 0, 1));
        var step = Clock.UnscaledDelta / ChangeSeconds;
        hushNow += Math.Clamp(Hush - hushNow, -step, step);
    }
}
