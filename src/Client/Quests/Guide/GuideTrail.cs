namespace Mox.Units;

/// <summary>Keeps the turns of the way to a goal, which the hero's own legs would take. He moves meanwhile, and so may the goal.</summary>
sealed class GuideTrail
{
    /// <summary>After so many metres, or seconds, the way is looked for anew: a gate may have opened, or a wall been built.</summary>
    const float Shift = 0.5f, Trust = 2;

    OwnLegs? search;
    Vector3 from, to;
    double looksAgainAt;

    /// <summary>None while the way is straight. Null until the first way has been found.</summary>
    public List<Vector3>? Turns { get; private set; }

    public void Follow(Vector3 hero, Vector3 goal)
    {
        if (search == null && (Clock.Time >= looksAgainAt || Vector3.Distance(hero, from) > Shift || Vector3.Distance(goal, to) > Shift))
            (search, from, to, looksAgainAt) = (new OwnLegs(static (end, goal) => !Room.IsWallBetween(end, goal)), hero, goal, Clock.Time + Trust);
        if (search?.TurnsBetween(from, to) is not { } found) return;
        (Turns, search) = (found, null);
    }
}
