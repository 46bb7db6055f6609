namespace JqClient.Move;

// Turns that a skill forces on the body.
public partial class BaseFreeMovementMotor
{
    readonly TimerSlot rotationEnd = new();
    /// <summary>Whether the turn ends as soon as it has gone its whole way, and not only when its time is over.</summary>
    bool forceAimModel;

    [NotData] public float ForceRotationSpeed { get; set; }
    public ulong ForceRotationDelayId => rotationEnd.Id;
    /// <summary>The heading at which the turn ends, and the degrees that it covers in all.</summary>
    [NotData] public float ForceAimEulerY, TotalChangeAngleY;
    [NotData] public float CurrentChangeAngleY { get; set; }

    /// <summary>Turns at a speed until the total is reached or t seconds are over; then the body looks along endEulerY.</summary>
    public void SetForceRotation(float t, float speed, float endEulerY, float totalEulerY)
    {
        ClearForceRotation();
        ForceRotationSpeed = speed;
        ForceAimEulerY = endEulerY;
        TotalChangeAngleY = totalEulerY;
        CurrentChangeAngleY = 0;
        forceAimModel = true;
        rotationEnd.Start(t, EndForceRotation);
    }

    public void ClearForceRotation()
    {
        if (!rotationEnd.Pending) return;
        rotationEnd.Cancel();
        EndForceRotation();
    }

    void EndForceRotation()
    {
        ForceRotationSpeed = CurrentChangeAngleY = 0;
        FacingDirection = Angles.Direction(ForceAimEulerY);
        forceAimModel = false;
    }

    void StepForcedRotation(float deltaTime)
    {
        var step = ForceRotationSpeed * deltaTime;
        tr.Rotation = Angles.FromEuler(0, step, 0) * tr.Rotation;
        if (!forceAimModel) return;
        CurrentChangeAngleY += MathF.Abs(step);
        if (CurrentChangeAngleY < TotalChangeAngleY) return;
        tr.Rotation = Angles.FromEuler(0, Angles.Wrap(ForceAimEulerY), 0);
        ClearForceRotation();
    }
}
