namespace Mox.Engine;

/// <summary>
/// The ground that the player's hero can reach on foot. It is explored outwards from where he stands, at the same speed whatever the frame rate.
/// Blocked points are tried again and again, since a gate may open.
/// </summary>
sealed class OwnGround
{
    /// <summary>The distance between the points in metres, as for <see cref="WayRound"/>.</summary>
    const float Grid = 0.5f;
    /// <summary>The first frame explores enough points to tell at once whether the hero can get to an enemy next to him.</summary>
    const int PointsAtFirst = 1000, PointsPerSecond = 9000, RetriesPerFrame = 50;
    /// <summary>
    /// If the hero can stand on fewer points than this, he isn't really shut in: he is standing inside an object, on a plate, or between rocks whose
    /// gap lies between the points.
    /// </summary>
    const int LeastRoom = 9;

    readonly record struct Point(int X, int Z);

    static readonly Point[] Around = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1)];

    /// <summary>For each point reached so far, whether the hero can stand there.</summary>
    readonly Dictionary<Point, bool> met = [];
    readonly Queue<Point> untried = [], blocked = [];
    Vector2 start;
    /// <summary>The number of points where the hero can stand.</summary>
    int room;

    public void Forget()
    {
        room = 0;
        met.Clear();
        untried.Clear();
        blocked.Clear();
    }

    /// <summary>Explores further. Call this in every frame in which the result is needed.</summary>
    public void Spread(Vector3 hero)
    {
        var at = OnMap(hero);
        var steps = (at - start) / Grid;
        var tries = (int)MathF.Ceiling(PointsPerSecond * Math.Min(Clock.Delta, MoxMain.LongestStep));
        if (!met.ContainsKey(new((int)MathF.Round(steps.X), (int)MathF.Round(steps.Y))))
        {
            // "Auto" has only just started, or something has carried the hero to other ground.
            Forget();
            (start, tries) = (at, PointsAtFirst);
            Meet(default);
        }
        for (; tries > 0 && (untried.Count > 0 || room < LeastRoom); tries--)
        {
            if (untried.TryDequeue(out var point)) Try(point);
            else foreach (var taken in blocked) MeetAround(taken);
        }
        for (var retries = Math.Min(RetriesPerFrame, blocked.Count); retries > 0; retries--) Try(blocked.Dequeue());
    }

    void Meet(Point point)
    {
        if (met.TryAdd(point, false)) untried.Enqueue(point);
    }

    void MeetAround(Point point)
    {
        foreach (var (x, z) in Around) Meet(new(point.X + x, point.Z + z));
    }

    void Try(Point point)
    {
        var place = PlaceOf(point);
        if (!HeroWalker.MayGo(place, place))
        {
            blocked.Enqueue(point);
            return;
        }
        met[point] = true;
        room++;
        MeetAround(point);
    }

    /// <summary>Whether the hero can get close enough to a place to reach it.</summary>
    public bool LeadsTo(Vector3 place, float reach)
    {
        var (goal, furthest) = (OnMap(place), new Vector2(reach + Grid));
        var (low, high) = ((goal - furthest - start) / Grid, (goal + furthest - start) / Grid);
        for (var x = (int)MathF.Ceiling(low.X); x <= high.X; x++)
            for (var z = (int)MathF.Ceiling(low.Y); z <= high.Y; z++)
                if (met.GetValueOrDefault(new(x, z)) && IsBeside(PlaceOf(new(x, z)), goal, reach)) return true;
        return false;
    }

    /// <summary>Whether the goal is within reach from a point, with one more short step at most.</summary>
    static bool IsBeside(Vector2 from, Vector2 goal, float reach)
    {
        var gap = Vector2.Distance(from, goal);
        return gap <= reach || (gap <= reach + Grid && HeroWalker.MayGo(from, Vector2.Lerp(goal, from, reach / gap)));
    }

    Vector2 PlaceOf(Point point) => start + new Vector2(point.X, point.Z) * Grid;
    static Vector2 OnMap(Vector3 place) => new(place.X, place.Z);
}
