namespace Mox.Manager.Collision;

/// <summary>
/// Keeps units from walking into each other and into obstacles, by correcting each step after it was made. It doesn't use the engine's colliders.
/// </summary>
public sealed partial class CollisionManager : Singleton<CollisionManager>
{
    /// <summary>A step is checked in parts of this length; otherwise a long frame could carry a unit through a thin wall.</summary>
    const float Stride = 0.15f;
    /// <summary>A unit that moves farther in one step isn't walking but being put somewhere, so nothing stops it.</summary>
    const float LongestStep = 3;

    readonly Dictionary<ulong, CollisionStaticElementBase> allMoveUnits = [];

    /// <summary>The moving units by collision type. Only units of the same type keep out of each other.</summary>
    readonly Dictionary<uint, Dictionary<ulong, CollisionStaticElementBase>> moveUnits = [];

    /// <summary>For each unit in the way of the player's hero: for how many seconds he has pushed against it.</summary>
    readonly Dictionary<ulong, float> pushed = [];
    readonly Standstill standstill = new();

    public CollisionStaticElementBase? AddMoveUnit(BaseUnit unit, uint type)
    {
        var circle = new CollisionStaticElementCircle(unit.Pid) { Radius = unit.BodyRadius, Position = unit.LocalPosition };
        if (allMoveUnits.TryAdd(unit.Pid, circle))
        {
            if (unit is VehicleUnit or NpcUnit or Units.Npc.BaseNpc) immovableUnits[unit.Pid] = circle;
            return GetColliderLayer(type)[unit.Pid] = circle;
        }
        LogUtils.Debug($"MoveUnit already Added! Pid = {unit.Pid}");
        return null;
    }

    public void RemoveMoveUnit(ulong unitId)
    {
        if (!allMoveUnits.Remove(unitId)) return;
        immovableUnits.Remove(unitId);
        foreach (var layer in moveUnits.Values) layer.Remove(unitId);
    }

    Dictionary<ulong, CollisionStaticElementBase> GetColliderLayer(uint type)
    {
        if (!moveUnits.TryGetValue(type, out var layer)) moveUnits[type] = layer = [];
        return layer;
    }

    /// <summary>Call this after a unit's step. Moves the unit out of whatever it has walked into.</summary>
    public void CheckPlayerCollision(BaseUnit unit, Vector3 oldPos)
    {
        if (Walker.Of(unit) is not { } walker) return;
        var target = unit.LocalPosition;
        // Obstacles are checked after units, so that a crowd can't press anybody into a wall.
        var isHero = unit == Data.myPlayerUnit;
        var free = Walk(walker, oldPos, isHero ? PastPeople(unit, target, oldPos) : OutOfUnits(unit, target, oldPos));
        if (isHero) standstill.Note(BaseUnitUtils.GetXZDistance(oldPos, target), BaseUnitUtils.GetXZDistance(oldPos, free));
        if (Vector3.DistanceSquared(free, target) > 1e-8f) unit.LocalPosition = free with { Y = 0 };
        unit.Settle();
    }

    /// <summary>Where the unit would end up if it stood at a point and all doors were open. The unit itself isn't moved.</summary>
    public Vector3 CheckPlayerCollision(BaseUnit unit, Vector3 targetPos, Vector3 oldPos)
    {
        var at = OutOfUnits(unit, targetPos);
        foreach (var thing in staticElements.Values) at = thing.CheckSeparateFrom(unit, at, oldPos);
        return at;
    }

    /// <summary>Where the unit ends up when it heads for a point and glides along obstacles. The unit itself isn't moved.</summary>
    public Vector3 Glide(BaseUnit unit, Vector3 to) => Walker.Of(unit) is { } walker ? Walk(walker, unit.LocalPosition, to) : to;

    /// <summary>The scene's holes. A blow can throw a unit into them whatever stands around them.</summary>
    internal HashSet<Share.Sinkhole> Holes { get; } = [];

    internal bool IsOverHole(BaseUnit unit, Vector3 at) => Holes.Any(hole => hole.Takes(unit, at));

    /// <summary>Where a unit finds room if it is put at a point: beside any others, and on this side of obstacles. The unit itself isn't moved.</summary>
    public Vector3 RoomAt(BaseUnit unit, Vector3 place) => Glide(unit, OutOfUnits(unit, place));

    /// <param name="from">Where the unit's step began; null if it is to be put there at once.</param>
    Vector3 OutOfUnits(BaseUnit unit, Vector3 at, Vector3? from = null)
    {
        // The unit's own values are read only once, since in a crowd it is compared with many others.
        var (self, walker) = (unit.Pid, new Walker(unit.BodyRadius, PassesDoors: true));
        foreach (var (id, other) in GetColliderLayer(unit.GetCollisionType()))
        {
            if (id == self) continue;
            if (from is { } old) other.EaseOut(walker, old, ref at);
            else other.PushOut(walker, ref at);
        }
        return at;
    }

    /// <summary>
    /// Like <see cref="OutOfUnits"/>, but for the player's hero. People and pets let him through when he has pushed against them for a moment, or at once when he
    /// is walking by himself: then this path was already chosen over one that goes round them. Anything else lets him through if he would be stuck, such as an enemy
    /// on a bridge, or his motorbike beside a fence.
    /// </summary>
    Vector3 PastPeople(BaseUnit me, Vector3 at, Vector3 oldPos)
    {
        const float Patience = 0.3f, LongPatience = 0.6f;
        var (self, walker) = (me.Pid, new Walker(me.BodyRadius, PassesDoors: true));
        var goesByHimself = Doing.Now is { GoesWithWalking: false };
        foreach (var (id, other) in GetColliderLayer(me.GetCollisionType()))
        {
            if (id == self || goesByHimself && LetsHeroThrough(id)) continue;
            var beside = at;
            other.EaseOut(walker, oldPos, ref beside);
            if (beside == at) pushed.Remove(id);
            else if (LetsHeroThrough(id)) pushed[id] = pushed.GetValueOrDefault(id) + Clock.Delta;
            else if (standstill.Seconds >= LongPatience) pushed[id] = Patience;
            if (pushed.GetValueOrDefault(id) < Patience) at = beside;
        }
        return at;
    }

    Vector3 OutOfObstacles(in Walker walker, Vector3 at)
    {
        foreach (var thing in staticElements.Values) thing.PushOut(walker, ref at);
        return at;
    }

    Vector3 Walk(in Walker walker, Vector3 from, Vector3 to)
    {
        var distance = BaseUnitUtils.GetXZDistance(from, to);
        if (distance is <= Stride or > LongestStep) return OutOfObstacles(walker, to);
        var strides = (int)MathF.Ceiling(distance / Stride);
        var stride = (to - from) / strides;
        for (var i = 0; i < strides; i++) from = OutOfObstacles(walker, from + stride);
        return from;
    }

    public void OnUpdate()
    {
        pointsLeft = PointsPerFrame;
        foreach (var id in allMoveUnits.Keys)
            if (Data.GetPlayerUnit(id) is BaseUnit unit) StepOut(unit);
        FollowUnits();
    }

    void FollowUnits()
    {
        foreach (var (id, circle) in allMoveUnits)
            if (Data.GetPlayerUnit(id) is BaseUnit unit) circle.Position = unit.LocalPosition;
    }

    public void Dispose()
    {
        allMoveUnits.Clear();
        immovableUnits.Clear();
        moveUnits.Clear();
        pushed.Clear();
        staticElements.Clear();
        Holes.Clear();
    }
}
