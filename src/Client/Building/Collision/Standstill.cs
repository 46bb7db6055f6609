namespace Mox.Manager.Collision;

/// <summary>Measures for how long the own hero has walked without getting anywhere.</summary>
sealed class Standstill
{
    /// <summary>The share of a step that he has to get on. Along a wall or round somebody he gets farther than that.</summary>
    const float Headway = 0.25f;

    long frame;

    public float Seconds { get; private set; }

    /// <summary>To be called after each of his steps.</summary>
    public void Note(float wanted, float reached)
    {
        // Between two steps he may have stood or struck, and then he was not held up.
        var walksOn = frame >= Clock.Frame - 1;
        frame = Clock.Frame;
        if (reached >= wanted * Headway) Seconds = 0;
        else Seconds = (walksOn ? Seconds : 0) + Clock.Delta;
    }
}
