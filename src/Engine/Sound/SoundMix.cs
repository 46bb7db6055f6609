namespace Nerrin.Engine;

/// <summary>
/// The echo and the softening that affect all sounds in a place, except those right at the player's ear, such as clicks. When the player has
/// gone away, everything is silent.
/// </summary>
public static class SoundMix
{
    const float ChangeSeconds = 0.4f, MostHushed = 0.6f, LeavingSeconds = 2;

    static float hushNow;

    /// <summary>Whether the player has left the game open and gone away. All sounds then carry on silently, and his volume settings stay as they are.</summary>
    public static bool IsUnheard { get; set; }

    /// <summary>The loudness of everything, from 0 to 1. It fades out when the player goes away, and in when he is back.</summary>
    internal static float Presence { get; private set; } = 1;

    /// <summary>How much the place echoes, from 0 in the open to 1 in a vault.</summary>
    internal static float Echo { get; private set; }
    /// <summary>How much softer the place's sounds are, from 0 to 1.</summary>
    internal static float Hush { get; private set; }

    /// <summary>The current loudness of the place's sounds, from 0 to 1.</summary>
    internal static float Level => 1 - MostHushed * hushNow;

    /// <summary>Call this once a frame, with the echo and the hush that the current events ask for.</summary>
    internal static void Step(float echo, float hush)
    {
        (Echo, Hush) = (Math.Clamp(echo, 0, 1), Math.Clamp(hush, 0, 1));
        var step = Clock.UnscaledDelta / ChangeSeconds;
        hushNow += Math.Clamp(Hush - hushNow, -step, step);
        Presence = Math.Clamp(Presence + Clock.UnscaledDelta / (IsUnheard ? -LeavingSeconds : ChangeSeconds), 0, 1);
    }
}
