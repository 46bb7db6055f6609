namespace Mox.Manager.Collision;

/// <summary>
/// Keeps units out of each other and out of whatever stands on the ground. It corrects a step after it was made;
/// the engine's colliders have no part in it.
/// </summary>
public sealed partial class CollisionManager : Singleton<CollisionManager>
{
    /// <summary>In one leap a unit would be beyond a thin wall before anything held it. Longer ways than some steps are no walking.</summary>
    const float Stride = 0.15f, LongestStep = 3;

    readonly Dictionary<ulong, CollisionStaticElementBase> allMoveUnits = [];

    /// <summary>Only units of one collision type keep out of each other.</summary>
    readonly Dictionary<uint, Dictionary<ulong, CollisionStaticElementBase>> moveUnits = [];

    public void AddMoveUnit(BaseUnit unit, uint type)
    {
        var circle = new CollisionStaticElementCircle(unit.Pid) { Radius = unit.BodyRadius, Position = unit.LocalPosition };
        if (allMoveUnits.TryAdd(unit.Pid, circle)) GetColliderLayer(type)[unit.Pid] = circle;
        else LogUtils.Debug($"MoveUnit already Added! Pid = {unit.Pid}");
    }

    public void RemoveMoveUnit(ulong unitId)
    {
        if (!allMoveUnits.Remove(unitId)) return;
        foreach (var layer in moveUnits.Values) layer.Remove(unitId);
    }

    Dictionary<ulong, CollisionStaticElementBase> GetColliderLayer(uint type)
    {
        if (!moveUnits.TryGetValue(type, out var layer)) moveUnits[type] = layer = [];
        return layer;
    }

    /// <summary>After a unit has stepped. Whoever lies in bed or stands under the shower is in the way of nothing.</summary>
    public void CheckPlayerCollision(BaseUnit unit, Vector3 oldPos)
    {
        if (unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.Shower) || unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sleep)) return;
        var game = GameDataMgr.Instance;
        var walker = new Walker(unit.BodyRadius, PassesDoors: unit.Pid == game.myId && RaidUtils.CheckInHomeRaid(game.CurrentRaidId));
        var target = unit.LocalPosition;
        var free = Walk(walker, oldPos, PastOthers(unit, walker, target));
        if (Vector3.DistanceSquared(free, target) > 1e-8f) unit.LocalPosition = free with { Y = 0 };
    }

    /// <summary>Where the unit would end up if it stood at a point; it stays where it is.</summary>
    public Vector3 CheckPlayerCollision(BaseUnit unit, Vector3 targetPos, Vector3 oldPos)
    {
        var walker = new Walker(unit.BodyRadius, PassesDoors: true);
        return PastThings(walker, PastOthers(unit, walker, targetPos));
    }

    Vector3 PastOthers(BaseUnit unit, in Walker walker, Vector3 at)
    {
        if (moveUnits.TryGetValue(unit.GetCollisionType(), out var layer))
            foreach (var (id, other) in layer)
                if (id != unit.Pid) at = other.SeparateFrom(walker, at);
        return at;
    }

    Vector3 PastThings(in Walker walker, Vector3 at)
    {
        foreach (var thing in staticElements.Values) at = thing.SeparateFrom(walker, at);
        return at;
    }

    Vector3 Walk(in Walker walker, Vector3 from, Vector3 to)
    {
        var distance = BaseUnitUtils.GetXZDistance(from, to);
        if (distance is <= Stride or > LongestStep) return PastThings(walker, to);
        var strides = (int)MathF.Ceiling(distance / Stride);
        var stride = (to - from) / strides;
        for (var i = 0; i < strides; i++) from = PastThings(walker, from + stride);
        return from;
    }

    /// <summary>At the end of a frame: the others meet the units where these are now.</summary>
    public void OnUpdate()
    {
        foreach (var (id, circle) in allMoveUnits)
            if (GameDataMgr.Instance.GetPlayerUnit(id) is { } unit) circle.Position = unit.LocalPosition;
    }

    public void Dispose()
    {
        allMoveUnits.Clear();
        moveUnits.Clear();
        staticElements.Clear();
    }
}
