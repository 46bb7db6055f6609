namespace Mox.AI;

/// <summary>Makes a unit that is following another give up when an obstacle stops it. It tries again once the other has moved on.</summary>
sealed class Patience
{
    const float TryingTime = 1, Headway = 0.2f, Elsewhere = 1.5f;
    /// <summary>A longer frame counts as only this many seconds, since the game had stopped and the unit couldn't try.</summary>
    const float LongestFrame = 0.1f;

    Vector3 triedFrom;
    float triedFor;
    Vector3? gaveUpOn;

    public void Clear()
    {
        triedFor = 0;
        gaveUpOn = null;
    }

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
