namespace Mox.Manager.Collision;

// Finds paths round obstacles for units that no player controls.
partial class CollisionManager
{
    /// <summary>How many points may be tried per frame, for all units together.</summary>
    const int PointsPerFrame = 800;
    const float Rounding = 0.005f;

    int pointsLeft = PointsPerFrame;
    /// <summary>Units that don't move out of the way, so others walk round them as if they were things.</summary>
    readonly Dictionary<ulong, CollisionStaticElementBase> immovableUnits = [];

    /// <summary>
    /// Whether a unit can walk straight from one point to another without meeting an obstacle. With the same point twice: whether it can stand
    /// there.
    /// </summary>
    /// <param name="pastPeople">Whether to ignore people who let the player's hero through.</param>
    /// <remarks>A unit that touches something may walk along it, but to stand it needs its full room.</remarks>
    public bool IsFree(BaseUnit unit, Vector3 from, Vector3 to, bool pastPeople = false)
    {
        if (WalkerFor(unit, from == to) is not { } walker) return true;
        foreach (var thing in staticElements.Values)
            if (thing.Stops(walker, from, to)) return false;
        foreach (var stander in immovableUnits.Values)
            if (stander.GlobalId != unit.Pid && !(pastPeople && LetsHeroThrough(stander.GlobalId)) && stander.Stops(walker, from, to)) return false;
        return !immovableUnits.ContainsKey(unit.Pid) || !MeetsStandingHero(unit, from, to);
    }

    /// <summary>Whether nothing stands within that distance of a unit: no thing, vehicle or person.</summary>
    public bool HasRoom(BaseUnit unit, float radius)
    {
        var (walker, at) = (new Walker(radius, PassesDoors: false), unit.LocalPosition);
        foreach (var thing in staticElements.Values)
            if (thing.Stops(walker, at, at)) return false;
        foreach (var stander in immovableUnits.Values)
            if (stander.GlobalId != unit.Pid && stander.Stops(walker, at, at)) return false;
        return true;
    }

    /// <summary>Whether a person who walks there would come so near to a standing hero that their names would overlap.</summary>
    bool MeetsStandingHero(BaseUnit person, Vector3 from, Vector3 to)
    {
        const float Distance = 0.4f;
        var walker = new Walker(person.BodyRadius + Distance, PassesDoors: false);
        foreach (var (id, circle) in allMoveUnits)
            if (circle.Stops(walker, from, to) && Data.GetPlayerUnit(id) is PlayerUnit { Stands: true }) return true;
        return false;
    }

    /// <summary>Whether a unit is in the way of the player's hero. Of those that move aside, only the standing ones count, and not the one at his goal.</summary>
    /// <param name="whoLetsThrough">
    /// Whether to look for units that he can get past, or for the others. He can push past people and pets, and an enemy who fights him only stands still to strike.
    /// </param>
    public bool MeetsIdler(BaseUnit hero, Vector3 from, Vector3 to, Vector3 goal, bool whoLetsThrough)
    {
        if (WalkerFor(hero, from == to) is not { } walker) return false;
        foreach (var (id, circle) in GetColliderLayer(hero.GetCollisionType()))
            if (id != hero.Pid && circle.Stops(walker, from, to) && (LetsHeroThrough(id) || FightsHero(id)) == whoLetsThrough
                && (immovableUnits.ContainsKey(id) || IsIdle(id, goal))) return true;
        return false;
    }

    static bool IsIdle(ulong id, Vector3 goal) =>
        Data.GetPlayerUnit(id) is { Stands: true } unit && BaseUnitUtils.GetXZDistance(unit.LocalPosition, goal) > unit.BodyRadius;

    /// <summary>
    /// Whether the unit makes way for the player's hero, who could otherwise be wedged in. People and pets always do; other heroes and motorbikes do in a doorway. On
    /// an errand, the hero gets past other heroes anywhere, because the player could do the same with the keys.
    /// </summary>
    bool LetsHeroThrough(ulong id) => Data.GetPlayerUnit(id) switch
    {
        PetUnit => true,
        PlayerUnit { Stands: true } when Doing.Now is Errand => true,
        BaseUnit unit when unit is PlayerUnit or VehicleUnit => BuildingManager.Instance.IsBlockingDoor(unit),
        _ => immovableUnits.ContainsKey(id),
    };

    static bool FightsHero(ulong id) => Data.GetPlayerUnit(id) is BaseUnit unit && Foes.IsFoe(unit) && Foes.IsFighting(unit);

    static Walker? WalkerFor(BaseUnit unit, bool stands) =>
        Walker.Of(unit) is { } walker ? walker with { Radius = Math.Max(0, walker.Radius - (stands ? Rounding : KnockBack.Give)) } : null;

    public WayRound WaysOf(BaseUnit unit) => new((from, to) => IsFree(unit, OnGround(from), OnGround(to)));

    /// <summary>The next point on the path to a place; null if the unit can't get any nearer.</summary>
    public Vector3? Next(WayRound ways, Vector3 from, Vector3 to)
    {
        var next = ways.Next(new(from.X, from.Z), new(to.X, to.Z), ref pointsLeft);
        return next is { } at ? new Vector3(at.X, to.Y, at.Y) : null;
    }

    static Vector3 OnGround(Vector2 at) => new(at.X, 0, at.Y);
}
