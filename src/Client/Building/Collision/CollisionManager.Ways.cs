namespace Mox.Manager.Collision;

// Ways round what stands, for everybody who goes by himself.
partial class CollisionManager
{
    /// <summary>So many points are tried in a frame, by all who look for a way together.</summary>
    const int PointsPerFrame = 800;
    const float Rounding = 0.005f;

    int pointsLeft = PointsPerFrame;
    /// <summary>Units that are as good as things: nobody waits until they step aside.</summary>
    readonly Dictionary<ulong, CollisionStaticElementBase> standers = [];

    /// <summary>Whether things let a unit go straight from one point to another; of a point and itself, whether it can stand there.</summary>
    /// <remarks>Who leans on something may go along it, but there must be room to stand.</remarks>
    public bool IsFree(BaseUnit unit, Vector3 from, Vector3 to)
    {
        if (Leaning(unit, from == to) is not { } walker) return true;
        foreach (var thing in staticElements.Values)
            if (thing.Stops(walker, from, to)) return false;
        foreach (var stander in standers.Values)
            if (stander.GlobalId != unit.Pid && stander.Stops(walker, from, to)) return false;
        return true;
    }

    /// <summary>Whether somebody just stands there, in the way of a unit. Who stands at its goal is whom it wants to get to.</summary>
    public bool MeetsIdler(BaseUnit unit, Vector3 from, Vector3 to, Vector3 goal)
    {
        if (Leaning(unit, from == to) is not { } walker) return false;
        foreach (var (id, circle) in GetColliderLayer(unit.GetCollisionType()))
            if (id != unit.Pid && circle.Stops(walker, from, to) && GameDataMgr.Instance.GetPlayerUnit(id) is BaseUnit { CurrentSpeed: 0 } other
                && BaseUnitUtils.GetXZDistance(other.LocalPosition, goal) > other.BodyRadius) return true;
        return false;
    }

    static Walker? Leaning(BaseUnit unit, bool stands) =>
        Walker.Of(unit) is { } walker ? walker with { Radius = Math.Max(0, walker.Radius - (stands ? Rounding : KnockBack.Give)) } : null;

    public WayRound WaysOf(BaseUnit unit) => new((from, to) => IsFree(unit, OnGround(from), OnGround(to)));

    /// <summary>Where to go next on the way to a point; null when there is no getting nearer.</summary>
    public Vector3? Next(WayRound ways, Vector3 from, Vector3 to)
    {
        var next = ways.Next(new(from.X, from.Z), new(to.X, to.Z), ref pointsLeft);
        return next is { } at ? new Vector3(at.X, to.Y, at.Y) : null;
    }

    static Vector3 OnGround(Vector2 at) => new(at.X, 0, at.Y);
}
