namespace Mox.Units.Npc;

public sealed class StraightMove(Vector3 start, Vector3 stop, float speed)
{
    public Vector3 Delta { get; } = stop - start;
    public float Duratoin => Delta.Length() / speed;
    public Vector3 GetPoisition(float time) => Delta == Vector3.Zero ? start : start + Delta * (time / Duratoin);
}

/// <summary>A route made up of straight moves. The derived classes decide where the next one leads.</summary>
public abstract class BasePatrol
{
    StraightMove? move;
    float time;
    int waypointIndex;

    /// <summary>Called whenever a move begins, with its number, counted from 0.</summary>
    public Action<int>? onWaypoint;

    protected abstract StraightMove? NextMove();

    public void MoveStep(float deltaTime)
    {
        time += deltaTime;
        if (move != null && time <= move.Duratoin) return;
        time = 0;
        move = NextMove();
        if (move != null) onWaypoint?.Invoke(waypointIndex++);
    }

    public bool IsDone() => move == null;
    public Vector3 GetPosition() => move?.GetPoisition(time) ?? default;
    public Vector3 GetDirection() => move?.Delta ?? default;
}

public sealed class PathPatrol(Vector3[] path, float speed) : BasePatrol
{
    int index = -1;

    public Vector3[] Path => path;

    protected override StraightMove? NextMove()
    {
        if (index >= path.Length - 2) return null;
        index++;
        return new StraightMove(path[index], path[index + 1], speed);
    }
}

/// <summary>An endless route: random moves in the ring between two circles. All points are relative to their centre.</summary>
public sealed class RingPatrol(Vector3 start, float r1, float r2, float speed) : BasePatrol
{
    Vector3 target = start;

    protected override StraightMove NextMove()
    {
        var from = target;
        var most = MathF.Asin(r1 / r2);
        var turn = Chance.Between(-most, most);
        // The next point must be far enough out for the straight path to pass outside the inner circle, but not beyond the outer one.
        var nearest = r1 / MathF.Max(MathF.Cos(turn), r1 / r2);
        var radius = Chance.Between(nearest, r2);
        var (sin, cos) = MathF.SinCos(MathF.Atan2(from.Z, from.X) + turn);
        target = new Vector3(radius * cos, 0, radius * sin);
        return new StraightMove(from, target, speed);
    }
}
