namespace Mox.Manager.Collision;

// Keeps everybody at home from standing inside things, and from being walled in by a new house: people can't pass doors.
partial class CollisionManager
{
    /// <summary>Each unit is checked once in this many frames.</summary>
    const int Rounds = 16;
    /// <summary>A unit stands inside a thing if not even a body of this radius would have room there. Otherwise it only touches the thing.</summary>
    const float Slim = 0.1f;
    /// <summary>The search for free ground goes round the unit in rings, up to this many metres away.</summary>
    const float Ring = 0.25f, Furthest = 5, Turn = 30;

    /// <summary>
    /// Moves a unit out of a thing or a room that was built around it, or that was already there when the unit appeared. Call this in every frame.
    /// </summary>
    void StepOut(BaseUnit unit)
    {
        if ((Clock.Frame + (long)unit.Pid) % Rounds != 0 || BuildingManager.Householder == 0) return;
        if (unit is VehicleUnit || unit.IsLedByServer || unit.IsDead || unit.IsRideOn || !unit.CanUseRes) return;
        if (!StandsInThing(unit) && !IsShutIn(unit, unit.LocalPosition)) return;
        foreach (var spot in Around(unit.LocalPosition))
        {
            if (!IsFree(unit, spot, spot) || IsShutIn(unit, spot)) continue;
            unit.Put(spot);
            if (unit.State.IsMe) unit.TellPlace();
            return;
        }
    }

    /// <summary>Points around a place, the nearest first.</summary>
    static IEnumerable<Vector3> Around(Vector3 place)
    {
        for (var away = Ring; away <= Furthest; away += Ring)
            for (var turn = 0f; turn < 360; turn += Turn)
                yield return place + Angles.Direction(turn) * away;
    }

    /// <summary>
    /// The place itself if no other unit stands there, and otherwise points beside it where none does, the nearest first. Things and holes may still be there.
    /// </summary>
    public IEnumerable<Vector3> SpotsBesideUnits(BaseUnit unit, Vector3 place)
    {
        FollowUnits();
        var others = GetColliderLayer(unit.GetCollisionType()).Values.OfType<CollisionStaticElementCircle>().Where(other => other.GlobalId != unit.Pid).ToArray();
        return Around(place).Prepend(OutOfUnits(unit, place)).Where(spot => Array.TrueForAll(others, other => other.Overlap(unit, spot) < Rounding));
    }

    static bool IsShutIn(BaseUnit unit, Vector3 place) =>
        unit is NpcUnit or Units.Npc.BaseNpc && BuildingManager.Instance.GroundAt(place) != 0 && Build.Room.ClosesIn(place);

    bool StandsInThing(BaseUnit unit)
    {
        if (Walker.Of(unit) is not { } body) return false;
        var (walker, at) = (body with { Radius = Slim }, unit.LocalPosition);
        foreach (var thing in staticElements.Values)
            if (thing.Stops(walker, at, at)) return true;
        return false;
    }
}
