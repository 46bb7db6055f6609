using System;
using System.Collections.Generic;
using System.Numerics;

namespace Jq.ConfigGen;

/// <summary>
/// Leads somebody who goes by himself round what lies on the straight line. Client and server go by the same ways. Points are x and z.
/// </summary>
/// <param name="isFree">Whether his body can go straight from one point to another; of a point and itself, whether it can be there.</param>
public sealed class WayRound(Func<Vector2, Vector2, bool> isFree)
{
    /// <summary>Metres between the points that are tried. No wall is thinner for a body's middle, and no gate narrower.</summary>
    const float Grid = 0.5f;
    /// <summary>After so many he goes where he gets nearest.</summary>
    const int MostPoints = 3000;
    /// <summary>The goal has moved by so much: another way is due.</summary>
    const float Elsewhere = 1;
    /// <summary>How near he must come to a corner, and how close before something he stops.</summary>
    const float Passed = 0.3f, Touch = 0.1f, Headway = 0.05f;
    /// <summary>Steps on the spot, until he looks for another way; or, when he can't get nearer, for any: a gate may have opened.</summary>
    const int StepsToRetry = 10, StepsToHope = 30;
    /// <summary>Above 1 the search goes for the goal rather than for the shortest way.</summary>
    const float Eagerness = 1.3f;
    /// <summary>A goal may lie inside something: so far round it a place to stand is looked for.</summary>
    const float WidestGoal = 4;

    readonly record struct Point(int X, int Z);
    readonly record struct Arrival(float Length, Point From);

    static readonly Point[] Around = [new(1, 0), new(0, 1), new(-1, 0), new(0, -1), new(1, 1), new(-1, 1), new(-1, -1), new(1, -1)];

    readonly List<Vector2> corners = [];
    readonly PriorityQueue<Point, float> open = new();
    readonly Dictionary<Point, Arrival> reached = [];
    readonly Dictionary<Point, bool> tried = [];
    Vector2? goal;
    Vector2 start, stand;
    Point nearest;
    float reach;
    int stepsOnTheSpot;

    /// <summary>He has yet to find a way.</summary>
    public bool IsSearching => open.Count > 0;

    /// <summary>Where to go next. Ask at every step. Null when he can't get any nearer, and while he has yet to find a way.</summary>
    /// <param name="points">How many may be tried now; so a long search is spread over several steps, while he keeps to the way that he has.</param>
    public Vector2? Next(Vector2 from, Vector2 to, ref int points)
    {
        if (isFree(from, to))
        {
            Forget();
            return to;
        }
        if (Vector2.Distance(from, stand) > Headway) (stand, stepsOnTheSpot) = (from, 0);
        else stepsOnTheSpot++;
        var isCutOff = open.Count == 0 && IsCutOff(from);
        if (isCutOff) corners.Clear();
        if (isCutOff || goal is not { } old || Vector2.Distance(old, to) > Elsewhere) Begin(from, to);
        if (open.Count > 0) Search(ref points);
        while (corners.Count > 0 && (Vector2.Distance(from, corners[0]) < Passed || (corners.Count > 1 && isFree(from, corners[1])))) corners.RemoveAt(0);
        if (corners.Count > 0) return corners[0];
        if (open.Count > 0) return null;
        // Whom something has been set upon has to go on, to get out of it.
        return isFree(from, from + Vector2.Normalize(to - from) * Touch) || !isFree(from, from) ? to : null;
    }

    void Forget()
    {
        goal = null;
        corners.Clear();
        open.Clear();
    }

    /// <summary>Something stands now where the way leads, or he has stood long enough at its end.</summary>
    bool IsCutOff(Vector2 from)
    {
        if (corners.Count == 0) return stepsOnTheSpot > StepsToHope;
        return stepsOnTheSpot > StepsToRetry || !isFree(from, corners[0]);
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
        for (var radius = 0f; radius < WidestGoal; radius += Grid / 2)
            foreach (var (x, z) in Around)
                if (at + Vector2.Normalize(new(x, z)) * radius is var place && isFree(place, place)) return radius;
        return WidestGoal;
    }

    void Search(ref int points)
    {
        while (points > 0 && open.TryDequeue(out var at, out _))
        {
            if (Gap(at) < Gap(nearest)) nearest = at;
            if (Gap(at) <= reach || tried.Count > MostPoints) open.Clear();
            else foreach (var (x, z) in Around) Visit(at, x, z, ref points);
        }
        if (open.Count > 0) return;
        corners.Clear();
        // Half a step nearer to what he can't reach is no reason to go.
        if (Gap(nearest) > Math.Max(reach, Gap(default) - Grid)) return;
        for (var at = nearest; at != default; at = reached[at].From) corners.Insert(0, PlaceOf(at));
    }

    void Visit(Point from, int x, int z, ref int points)
    {
        var to = new Point(from.X + x, from.Z + z);
        // Aslant he may not slip between two things.
        if (!Holds(to, ref points) || (x * z != 0 && !(Holds(to with { X = from.X }, ref points) && Holds(to with { Z = from.Z }, ref points)))) return;
        var length = reached[from].Length + new Vector2(x, z).Length() * Grid;
        if (reached.TryGetValue(to, out var other) && other.Length <= length) return;
        reached[to] = new Arrival(length, from);
        open.Enqueue(to, length + Eagerness * Gap(to));
    }

    bool Holds(Point point, ref int points)
    {
        if (tried.TryGetValue(point, out var free)) return free;
        points--;
        var place = PlaceOf(point);
        return tried[point] = point == default || isFree(place, place);
    }

    Vector2 PlaceOf(Point point) => start + new Vector2(point.X, point.Z) * Grid;
    float Gap(Point point) => Vector2.Distance(PlaceOf(point), goal!.Value);
}
