namespace Mox.Units;

/// <summary>Finds the hero's path to a goal, and remembers the points where it turns. Both hero and goal may move.</summary>
sealed class GuideTrail
{
    /// <summary>
    /// The path is searched again when the hero or the goal has moved this many metres, and after this many seconds, since a gate may have opened.
    /// </summary>
    const float Shift = 0.5f, Trust = 2;

    readonly HeroWalker legs = new(Room.CanReach);
    Vector3 from, to;
    double looksAgainAt;
    bool isSearching;

    /// <summary>The points where the path turns. Empty if it is straight; null until the first path has been found.</summary>
    public List<Vector3>? Turns { get; private set; }

    public void Follow(Vector3 hero, Vector3 goal)
    {
        if (!isSearching && (Clock.Time >= looksAgainAt || Vector3.Distance(hero, from) > Shift || Vector3.Distance(goal, to) > Shift))
        {
            (isSearching, from, to, looksAgainAt) = (true, hero, goal, Clock.Time + Trust);
            legs.ForgetWay();
        }
        if (!isSearching || legs.TurnsBetween(from, to) is not { } found) return;
        (Turns, isSearching) = (found, false);
    }
}
