namespace Mox.Manager.Collision;

/// <summary>Measures how long the player's hero has walked without getting anywhere.</summary>
sealed class Standstill
{
    /// <summary>The hero counts as stuck if he covers less than this share of his step. Walking along a wall or round somebody, he covers more.</summary>
    const float Headway = 0.25f;

    long frame;

    public float Seconds { get; private set; }

    /// <summary>Call this after each of the hero's steps.</summary>
    public void Note(float wanted, float reached)
    {
        // If he stood still or attacked between two steps, nothing was holding him up.
        var walksOn = frame >= Clock.Frame - 1;
        frame = Clock.Frame;
        if (reached >= wanted * Headway) Seconds = 0;
        else Seconds = (walksOn ? Seconds : 0) + Clock.Delta;
    }
}
