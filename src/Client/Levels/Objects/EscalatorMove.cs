namespace Mox.Share;

/// <summary>Carries a unit through the level at a constant speed. During the ride, the unit is a child of this object.</summary>
public sealed class EscalatorMove : Component
{
    internal const string Carrier = "Escalator";

    /// <summary>The speed of the ride, in metres per second.</summary>
    public Vector3 v;
    [NotData] public BaseUnit? unit;

    /// <summary>Puts a unit on an escalator. If it is already on one, only its speed changes.</summary>
    internal static void Carry(BaseUnit unit, Vector3 v)
    {
        if (Under(unit) is not { } mover)
        {
            mover = new SceneObject(Carrier, unit.PlayerObj.Parent).AddComponent<EscalatorMove>();
            mover.unit = unit;
            // The unit stops walking, since its last step might take it past the room where the ride ends.
            unit.ForceStopUnitMove();
            RoomMgr.Instance.SetStartPosition(unit.LocalPosition);
            unit.PlayerObj.SetParent(mover.Transform);
        }
        mover.v = v;
    }

    internal static void SetDown(BaseUnit unit)
    {
        if (Under(unit) is not { } mover) return;
        unit.PlayerObj.SetParent(mover.Transform.Parent);
        mover.unit = null;
        mover.Object.Destroy();
    }

    internal static bool Carries(BaseUnit unit) => Under(unit) != null;

    static EscalatorMove? Under(BaseUnit unit) => unit.PlayerObj.OrNull()?.Parent is { Name: Carrier } parent ? parent.Object.GetComponent<EscalatorMove>() : null;

    public override void FrameStep()
    {
        // The unit is no longer on the escalator, because the scene has changed or an enemy has grabbed it.
        if (unit != null && Under(unit) != this)
        {
            unit = null;
            Object.Destroy();
        }
        // The rooms on the way are told about the unit a second before it reaches them. One of them may end the ride.
        unit?.OnProbe(false, unit.LocalPosition, unit.LocalPosition + v);
        var step = v * Math.Min(Clock.Delta, MoxMain.LongestStep);
        Transform.LocalPosition += step;
        // The unit's own destination moves with it, or it would walk back to where it got on.
        unit?.ServerSyncPosition += step;
    }
}
