using System;
using System.Collections.Generic;
using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>Finds paths round obstacles for units that walk by themselves. Client and server find the same paths. Points are x and z.</summary>
/// <param name="isFree">Whether the unit's body can go straight from one point to another or, if both are the same, whether it has room there.</param>
/// <param name="mayEndAt">Whether the unit may stop at the first point if its goal is the second one. Without this function, any point
/// near the goal will do.</param>
/// <param name="isCrowded">Whether between two points there is someone who would let the unit through. The unit goes round him unless that is far.</param>
public sealed class WayRound(Func<Vector2, Vector2, bool> isFree, Func<Vector2, Vector2, bool>? mayEndAt = null, Func<Vector2, Vector2, bool>? isCrowded = null)
{
    /// <summary>Metres between the points that the search tries. For a body's centre, no wall is thinner and no gate narrower.</summary>
    const float Grid = 0.5f;
    /// <summary>After this many points the search gives up, and the unit goes to the one nearest to its goal.</summary>
    const int MostPoints = 3000;
    /// <summary>When the goal has moved this many metres, the unit needs a new path.</summary>
    const float GoalShift = 1;
    /// <summary>How close the unit must get to a corner, how far ahead it checks for obstacles, and how far it must get for a step to count.</summary>
    const float CornerReached = 0.3f, LookAhead = 0.1f, LeastStep = 0.05f;
    /// <summary>
    /// A unit that is stuck looks for another path after the first number of steps. If none leads closer to its goal, it tries again after the second
    /// number, since a gate may have opened.
    /// </summary>
    const int StepsToOtherWay = 10, StepsToNewTry = 30;
    /// <summary>How strongly the search favours the direction of the goal. Above 1 it is faster, but may miss the shortest path.</summary>
    const float GoalWeight = 1.3f;
    /// <summary>A goal may be inside an obstacle. The unit then goes to a free spot no more than this far from it.</summary>
    const float WidestGoal = 4;
    /// <summary>Each point where someone is standing makes a path count as this many metres longer.</summary>
    const float Crowding = 1.5f;

    readonly record struct Point(int X, int Z);
    readonly record struct Arrival(float Length, Point From);

    static readonly Point[] Around = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1), new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)];

    readonly List<Vector2> corners = [];
    readonly PriorityQueue<Point, float> open = new();
    readonly Dictionary<Point, Arrival> reached = [];
    /// <summary>How many metres longer each point makes a path; infinity if the body has no room there.</summary>
    readonly Dictionary<Point, float> tried = [];
    Vector2? goal;
    Vector2 start, stand;
    Point nearest;
    float reach;
    int stepsOnTheSpot;

    public bool IsSearching => open.Count > 0;

    /// <summary>Whether the unit can reach its goal, as far as it has found out. During a new search, this keeps its old value.</summary>
    public bool LeadsToGoal { get; private set; } = true;

    /// <summary>The points of the path that was found, without its end. Empty if the unit can go straight, or can't get any closer.</summary>
    public IReadOnlyList<Vector2> Corners => corners;

    /// <summary>The next point to go to. Call it for every step. Null if the unit can't get any closer, and while it has no path yet.</summary>
    /// <param name="points">How many points may be tried now. This spreads a long search over several steps, during which the unit keeps to its old path.</param>
    public Vector2? Next(Vector2 from, Vector2 to, ref int points)
    {
        if (IsOpen(from, to))
        {
            Forget();
            LeadsToGoal = true;
            return to;
        }
        if (Vector2.Distance(from, stand) > LeastStep) (stand, stepsOnTheSpot) = (from, 0);
        else stepsOnTheSpot++;
        var isCutOff = open.Count == 0 && IsCutOff(from);
        if (isCutOff) corners.Clear();
        if (isCutOff || goal is not { } old || Vector2.Distance(old, to) > GoalShift) Begin(from, to);
        if (open.Count > 0) Search(ref points);
        while (corners.Count > 0 && (Vector2.Distance(from, corners[0]) < CornerReached || (corners.Count > 1 && IsOpen(from, corners[1])))) corners.RemoveAt(0);
        if (corners.Count > 0) return corners[0];
        if (open.Count > 0) return null;
        // A unit inside an obstacle, such as one that was built around it, may keep walking to get out.
        if (isFree(from, from + Vector2.Normalize(to - from) * LookAhead) || !isFree(from, from)) return to;
        LeadsToGoal = false;
        return null;
    }

    bool IsCrowded(Vector2 from, Vector2 to) => isCrowded?.Invoke(from, to) == true;
    bool IsOpen(Vector2 from, Vector2 to) => isFree(from, to) && !IsCrowded(from, to);

    /// <summary>Drops the path, and any search for one.</summary>
    public void Forget()
    {
        goal = null;
        corners.Clear();
        open.Clear();
    }

    /// <summary>Whether an obstacle now blocks the path, or the unit has waited long enough at its end.</summary>
    bool IsCutOff(Vector2 from)
    {
        if (corners.Count == 0) return stepsOnTheSpot > StepsToNewTry;
        return stepsOnTheSpot > StepsToOtherWay || !isFree(from, corners[0]);
    }

    void Begin(Vector2 from, Vector2 to)
    {
        (goal, start, reach, nearest, stepsOnTheSpot) = (to, from, Grid * 0.75f + RoomAround(to), default, 0);
        open.Clear();
        reached.Clear();
        tried.Clear();
        reached[nearest] = default;
        open.Enqueue(nearest, 0);
    }

    float RoomAround(Vector2 at)
    {
        // A body exactly in the centre of a round obstacle isn't pushed out of it, and would seem to have room there.
        const float BesideMiddle = 0.01f;
        for (var radius = BesideMiddle; radius < WidestGoal; radius += Grid / 2)
            foreach (var (x, z) in Around)
                if (at + Vector2.Normalize(new(x, z)) * radius is var place && IsOpen(place, place) && IsEnd(place, at)) return radius;
        return WidestGoal;
    }

    bool IsEnd(Vector2 place, Vector2 to) => mayEndAt?.Invoke(place, to) != false;

    void Search(ref int points)
    {
        var isThere = false;
        while (points > 0 && open.TryDequeue(out var at, out _))
        {
            isThere = Gap(at) <= reach && tried.GetValueOrDefault(at) == 0 && IsEnd(PlaceOf(at), goal!.Value);
            if (isThere || Gap(at) < Gap(nearest)) nearest = at;
            if (isThere || tried.Count > MostPoints) open.Clear();
            else foreach (var (x, z) in Around) Visit(at, x, z, ref points);
        }
        if (open.Count > 0) return;
        LeadsToGoal = isThere;
        corners.Clear();
        // If the path brings the unit less than half a metre closer to a goal that it can't reach, it stays where it is.
        if (Gap(nearest) > Math.Max(reach, Gap(default) - Grid)) return;
        for (var at = nearest; at != default; at = reached[at].From) corners.Insert(0, PlaceOf(at));
    }

    void Visit(Point from, int x, int z, ref int points)
    {
        var to = new Point(from.X + x, from.Z + z);
        // The unit must not slip diagonally between two obstacles.
        var effort = Effort(to, ref points);
        if (x * z != 0) effort = Math.Max(effort, Math.Max(Effort(to with { X = from.X }, ref points), Effort(to with { Z = from.Z }, ref points)));
        if (float.IsInfinity(effort)) return;
        var length = reached[from].Length + new Vector2(x, z).Length() * Grid + effort;
        if (reached.TryGetValue(to, out var other) && other.Length <= length) return;
        reached[to] = new Arrival(length, from);
        open.Enqueue(to, length + GoalWeight * Gap(to));
    }

    float Effort(Point point, ref int points)
    {
        if (tried.TryGetValue(point, out var known)) return known;
        points--;
        var place = PlaceOf(point);
        return tried[point] = point != default && !isFree(place, place) ? float.PositiveInfinity : IsCrowded(place, place) ? Crowding : 0;
    }

    Vector2 PlaceOf(Point point) => start + new Vector2(point.X, point.Z) * Grid;
    float Gap(Point point) => Vector2.Distance(PlaceOf(point), goal!.Value);
}
