namespace Mox.Engine;

/// <summary>
/// Walks the own hero to a point in the same way as the stick: round obstacles, within the field, and past traps and plates that would carry him away.
/// </summary>
sealed class HeroWalker
{
    /// <summary>How many metres the hero keeps away from the reach of a trap, and from a plate.</summary>
    const float Clearance = 0.3f;

    const float LongestWay = 12;

    readonly WayRound ways;
    Vector3 goal;
    float walked;
    /// <summary>Whether the way may lead over a plate that carries the hero away: it is only shown to the player, or he himself has sent the hero there.</summary>
    bool isShown, endsOnPlate;

    /// <param name="mayEndAt">Whether the hero can do what he wants at the second point, his goal, from the first one near it.</param>
    public HeroWalker(Func<Vector3, Vector3, bool>? mayEndAt = null) =>
        ways = new WayRound(CanGo, mayEndAt == null ? null : (place, goal) => mayEndAt(OnGround(place), OnGround(goal)), IsCrowded);

    static PlayerUnit? Me => Data.myPlayerUnit;

    /// <summary>
    /// Walks on toward the point; to be called in every frame of the way. False when the hero can't get any nearer: then he stands.
    /// </summary>
    public bool StepTowards(Vector3 point)
    {
        if (Me is not { } me) return false;
        goal = point;
        if (CollisionManager.Instance.Next(ways, me.LocalPosition, point) is { } next)
        {
            Step(me, next - me.LocalPosition);
            return true;
        }
        if (me.State.IsMove) me.State.OnMoveEnd();
        return false;
    }

    /// <summary>Walks on toward the player's own goal. The hero looks for a way round, and the player is told when there is none.</summary>
    public bool WalkTo(Vector3 point)
    {
        if (goal != point) endsOnPlate = RoomMgr.Instance.Plates.Any(plate => BaseUnitUtils.GetXZDistance(plate.Middle, point) < plate.Radius);
        if (GetsNearer(point, LongestWay)) return true;
        if (walked < LongestWay) GuiUtils.ShowNotice("3500008");
        else GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        return false;
    }

    /// <summary>Walks on toward the point. True as long as the hero gets nearer, or stands and looks for a way.</summary>
    /// <param name="seconds">He gives up when he has walked for so long; a slow frame counts no longer than he moves in it. While he stands, as when somebody speaks to him, he loses no time.</param>
    public bool GetsNearer(Vector3 point, float seconds)
    {
        walked += Math.Min(Clock.Delta, MoxMain.LongestStep);
        return walked < seconds && (StepTowards(point) || ways.IsSearching);
    }

    /// <summary>Lets the next step, or the next question for the turns, look for the way anew.</summary>
    public void ForgetWay() => ways.Forget();

    /// <summary>
    /// Where the hero would have to turn on his way from one point to another. Null while the search is under way: then it is to be called again.
    /// </summary>
    public List<Vector3>? TurnsBetween(Vector3 from, Vector3 to)
    {
        if (Me == null) return [];
        (goal, isShown) = (to, true);
        CollisionManager.Instance.Next(ways, from, to);
        if (ways.IsSearching) return null;
        List<Vector3> turns = [];
        var (last, corners) = (from, ways.Corners);
        for (var i = 0; i < corners.Count; i++)
        {
            while (i + 1 < corners.Count && new Vector2(last.X, last.Z) is var turn && CanGo(turn, corners[i + 1]) && !IsCrowded(turn, corners[i + 1])) i++;
            turns.Add(last = OnGround(corners[i]));
        }
        return turns;
    }

    static Vector3 OnGround(Vector2 at) => new(at.X, 0, at.Y);

    bool CanGo(Vector2 from, Vector2 to) => MayGo(from, to, isShown || endsOnPlate) && !MeetsIdler(from, to, whoLetsThrough: false);

    bool IsCrowded(Vector2 from, Vector2 to) => MeetsIdler(from, to, whoLetsThrough: true);

    bool MeetsIdler(Vector2 from, Vector2 to, bool whoLetsThrough) =>
        CollisionManager.Instance.MeetsIdler(Me!, OnGround(from), OnGround(to), goal, whoLetsThrough);

    /// <summary>
    /// Whether nothing but people keeps the hero from going straight from one point to another. With the same point twice: from standing there.
    /// </summary>
    internal static bool MayGo(Vector2 from, Vector2 to, bool overPlates = false) => Field.IsClearOfEdge(OnGround(to)) && TrapNear(from, to, Clearance) == null
        && (overPlates || !RoomMgr.Instance.IsPlateNear(from, to, Clearance))
        && CollisionManager.Instance.IsFree(Me!, OnGround(from), OnGround(to), pastPeople: true);

    public static bool IsInTrap => Me is { } me && TrapAt(me.LocalPosition) != null;

    public static void LeaveTrap()
    {
        if (Me is { } me && TrapAt(me.LocalPosition) is { } trap)
            Step(me, me.LocalPosition == trap.LocalPosition ? me.Forward : me.LocalPosition - trap.LocalPosition);
    }

    static void Step(BaseUnit me, Vector3 way)
    {
        var yaw = BaseUnitUtils.GetAngleYByDirection(way);
        me.State.OnMoving(yaw, Angles.Direction(yaw));
    }

    static TrapUnit? TrapAt(Vector3 place) => TrapNear(new(place.X, place.Z), new(place.X, place.Z), 0);

    /// <summary>A trap into whose reach the hero would come on the way from one point to the other.</summary>
    static TrapUnit? TrapNear(Vector2 from, Vector2 to, float clearance)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
        {
            if (unit is not TrapUnit { IsDead: false, IsDestroy: false, Reach: > 0 } trap) continue;
            if (Reach.Passing(new(trap.LocalPosition.X, trap.LocalPosition.Z), from, to) < trap.Reach + Me!.BodyRadius + clearance) return trap;
        }
        return null;
    }
}
