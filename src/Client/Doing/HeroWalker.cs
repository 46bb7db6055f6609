namespace Mox.Engine;

/// <summary>
/// Walks the player's hero to a point, moving him as the stick does. He avoids obstacles, the edge of the field, traps, and plates that would carry
/// him away.
/// </summary>
sealed class HeroWalker
{
    /// <summary>How many metres the hero keeps away from a plate, and from the area of a trap.</summary>
    const float Clearance = 0.3f;

    const float LongestWay = 12;

    readonly WayRound ways;
    Vector3 goal;
    float walked;
    /// <summary>
    /// Whether the path may cross a plate that carries the hero away, because the path is only being shown to the player, or because he has sent the
    /// hero onto the plate himself.
    /// </summary>
    bool isShown, endsOnPlate;

    /// <param name="mayEndAt">Whether the hero can act on his goal (the second point) from a place near it (the first).</param>
    public HeroWalker(Func<Vector3, Vector3, bool>? mayEndAt = null) =>
        ways = new WayRound(CanGo, mayEndAt == null ? null : (place, goal) => mayEndAt(OnGround(place), OnGround(goal)), IsCrowded);

    static PlayerUnit? Me => Data.myPlayerUnit;

    /// <summary>
    /// Walks on towards the point. Call this in every frame of the way. If the hero can't get any nearer, he stops, and this returns false.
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

    /// <summary>Walks on towards a goal that the player has chosen. If there is no path, the player is told.</summary>
    public bool WalkTo(Vector3 point)
    {
        if (goal != point) endsOnPlate = RoomMgr.Instance.Plates.Any(plate => BaseUnitUtils.GetXZDistance(plate.Middle, point) < plate.Radius);
        if (GetsNearer(point, LongestWay)) return true;
        if (walked < LongestWay) GuiUtils.ShowNotice("3500008");
        else GuiUtils.ShowMessage(MessageConfig.NoCastSkillAim);
        return false;
    }

    /// <summary>Walks on towards the point. True as long as the hero gets nearer, or stands still while a path is being found.</summary>
    /// <param name="seconds">He gives up after walking for this long. A slow frame counts only as long as he moves in it. Time in which he stands,
    /// for example because an NPC is speaking to him, doesn't count.</param>
    public bool GetsNearer(Vector3 point, float seconds)
    {
        walked += Math.Min(Clock.Delta, MoxMain.LongestStep);
        return walked < seconds && (StepTowards(point) || ways.IsSearching);
    }

    /// <summary>Forgets the path, so that the next call of any method finds a new one.</summary>
    public void ForgetWay() => ways.Forget();

    /// <summary>
    /// Where the hero would have to turn on his way from one point to another. Null while the search is still running; call this again then.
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
    /// Whether the hero could walk straight from one point to another if there were no people in the way. If both points are the same, whether he
    /// could stand there.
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

    /// <summary>A trap whose area the hero would enter on his way from one point to the other.</summary>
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
