namespace Nerrin.Engine;

/// <summary>
/// The echo and the hush that lie over all sounds of a place. Sounds at the player's ear, such as clicks, are left alone. While nobody listens, nothing sounds.
/// </summary>
public static class SoundMix
{
    const float ChangeSeconds = 0.4f, MostHushed = 0.6f, LeavingSeconds = 2;

    static float hushNow;

    /// <summary>Whether the player has left the open game. All sounds go on unheard then, and no volume that he has set changes.</summary>
    public static bool IsUnheard { get; set; }

    /// <summary>The loudness of everything, from 0 to 1: it fades out when the player leaves, and in when he is back.</summary>
    internal static float Presence { get; private set; } = 1;

    /// <summary>How much the place echoes, from 0 in the open to 1 in a vault.</summary>
    internal static float Echo { get; private set; }
    /// <summary>How much softer the place's sounds are, from 0 to 1.</summary>
    internal static float Hush { get; private set; }

    /// <summary>The loudness that the place's sounds have now, from 0 to 1.</summary>
    internal static float Level => 1 - MostHushed * hushNow;

    /// <summary>To be called once a frame, with the echo and the hush that the playing events ask for.</summary>
    internal static void Step(float echo, float hush)
    {
        (Echo, Hush) = (Math.Clamp(echo, 0, 1), Math.Clamp(hush, 0, 1));
        var step = Clock.UnscaledDelta / ChangeSeconds;
        hushNow += Math.Clamp(Hush - hushNow, -step, step);
        Presence = Math.Clamp(Presence + Clock.UnscaledDelta / (IsUnheard ? -LeavingSeconds : ChangeSeconds), 0, 1);
    }
}
