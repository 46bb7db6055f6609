namespace Nerrin.Server;

/// <summary>Moves a creature over free ground: after its foe, back to its post, or from point to point with rests in between.</summary>
/// <param name="range">How far from the middle of the place it strolls.</param>
/// <param name="isGuard">Whether it stays at its starting point instead of strolling.</param>
sealed class Legs(Fighter body, float range, Random random, bool isGuard = false)
{
    /// <summary>The longest stroll in metres, and the longest rest after it in seconds.</summary>
    const float LongestStroll = 14, LongestRest = 5;

    /// <summary>How far the creature's middle stays from obstacles.</summary>
    public const float BodyRadius = 0.6f;

    /// <summary>How far strolling creatures stay from each other, so that a hero who meets one doesn't meet three.</summary>
    const float Apart = 11;

    /// <summary>How many points the path search may check in one step. It continues in the next.</summary>
    const int PointsPerStep = 1000;

    /// <summary>How many random points are tried to find a free starting point or a clear path.</summary>
    const int MostTries = 50;

    /// <summary>The paths that the creature takes after its foe.</summary>
    public WayRound Ways { get; } = body.Place.Raid.Scenery.WaysFor(BodyRadius);
    readonly (Vector2 At, float Angle) post = (body.Position, body.Angle);
    Vector2? goal;
    float rest = random.NextSingle() * LongestRest;

    Scenery Scenery => body.Place.Raid.Scenery;

    public static Vector2 AnyFreeSpot(Place place, float range, Random random)
    {
        var free = PointsNear(Vector2.Zero, range, range, random).Where(point => place.Raid.Scenery.IsFree(point, point, BodyRadius)).ToArray();
        return free.FirstOrDefault(point => !IsCrowded(place, point), free.FirstOrDefault());
    }

    static bool IsCrowded(Place place, Vector2 point, Fighter? self = null) =>
        Creatures.In(place).Any(other => other != self && other is Creature { IsAlive: true } && Vector2.DistanceSquared(other.Position, point) < Apart * Apart);

    /// <summary>Moves the creature on in its stroll, or towards its post. Returns false while it rests.</summary>
    public bool Stroll(float speed, float seconds)
    {
        if (isGuard) return Return(speed * seconds);
        if (goal == null && (rest -= seconds) > 0) return false;
        var at = body.Position;
        goal ??= PointsNear(at, LongestStroll, range, random)
            .FirstOrDefault(point => !IsCrowded(body.Place, point, body) && Scenery.IsFree(at, point, BodyRadius), at);
        if (Vector2.Distance(at, goal.Value) > speed * seconds) return Step(Fighter.Heading(goal.Value - at), speed * seconds);
        body.Position = goal.Value;
        Halt();
        return true;
    }

    bool Return(float length)
    {
        if (Vector2.Distance(body.Position, post.At) > length) return Chase(post.At, length);
        if (body.Angle == post.Angle) return false;
        body.Angle = post.Angle;
        return true;
    }

    /// <summary>Takes one step towards the point, round any obstacles. Returns false if the creature can't get any nearer.</summary>
    public bool Chase(Vector2 point, float length)
    {
        Halt();
        var (at, points) = (body.Position, PointsPerStep);
        if (Ways.Next(at, point, ref points) is not { } next || next == at) return false;
        length = Math.Min(length, Vector2.Distance(at, next));
        var heading = Fighter.Heading(next - at);
        // A blow may have pushed the creature against an obstacle. Its next step may touch the obstacle, but must not lead into it.
        return Scenery.IsFree(at, at + Fighter.Direction(heading) * length, 0) && Step(heading, length);
    }

    public void Halt()
    {
        goal = null;
        rest = random.NextSingle() * LongestRest;
    }

    bool Step(float heading, float length)
    {
        body.Angle = heading;
        body.Position += Fighter.Direction(heading) * length;
        return true;
    }

    static IEnumerable<Vector2> PointsNear(Vector2 middle, float reach, float range, Random random)
    {
        for (var i = 0; i < MostTries; i++)
        {
            var offset = new Vector2(random.NextSingle(), random.NextSingle()) * 2 - Vector2.One;
            yield return Vector2.Clamp(middle + offset * reach, new Vector2(-range), new Vector2(range));
        }
    }
}
