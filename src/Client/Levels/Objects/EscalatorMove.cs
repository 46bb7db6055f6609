namespace Mox.Share;

/// <summary>Carries the unit that hangs below its object, at an even speed.</summary>
public sealed class EscalatorMove : Component
{
    internal const string Carrier = "Escalator";

    /// <summary>Metres a second.</summary>
    public Vector3 v;
    [NotData] public BaseUnit? unit;

    /// <summary>For one who rides already, only the speed changes.</summary>
    internal static void Carry(BaseUnit unit, Vector3 v)
    {
        if (Under(unit) is not { } mover)
        {
            mover = new SceneObject(Carrier, unit.PlayerObj.Parent).AddComponent<EscalatorMove>();
            mover.unit = unit;
            // The rest of his step might take him past the room that is to set him down.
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
        // A change of scene or a grab has taken him off.
        if (unit != null && Under(unit) != this)
        {
            unit = null;
            Object.Destroy();
        }
        // Rooms hear of him a second before he is there. One of them may set him down.
        unit?.OnProbe(false, unit.LocalPosition, unit.LocalPosition + v);
        var step = v * Math.Min(Clock.Delta, MoxMain.LongestStep);
        Transform.LocalPosition += step;
        // Or he would walk back to where he stood.
        unit?.ServerSyncPosition += step;
    }
}
