namespace Mox.AI;

/// <summary>Tells a follower to stop running against what holds it back, until whom it follows has gone somewhere else.</summary>
sealed class Patience
{
    const float TryingTime = 1, Headway = 0.2f, Elsewhere = 1.5f;
    /// <summary>So much one frame counts at most: while the game stood still, nobody tried anything.</summary>
    const float LongestFrame = 0.1f;

    Vector3 triedFrom;
    float triedFor;
    /// <summary>Where the other stood when the follower gave up.</summary>
    Vector3? gaveUpOn;

    public void Clear()
    {
        triedFor = 0;
        gaveUpOn = null;
    }

    /// <summary>Ask in every frame of the way.</summary>
    public bool IsWorthTrying(Vector3 at, Vector3 goal)
    {
        if (Vector3.Distance(at, triedFrom) > Headway || (gaveUpOn is { } old && Vector3.Distance(old, goal) > Elsewhere))
        {
            triedFrom = at;
            Clear();
        }
        triedFor += Math.Min(Clock.Delta, LongestFrame);
        if (triedFor > TryingTime) gaveUpOn ??= goal;
        return gaveUpOn == null;
    }
}
