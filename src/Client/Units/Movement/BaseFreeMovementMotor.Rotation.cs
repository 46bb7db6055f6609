namespace JqClient.Move;

// Rotations that a skill forces on the body.
public partial class BaseFreeMovementMotor
{
    readonly TimerSlot rotationEnd = new();
    /// <summary>Whether the rotation ends as soon as it is complete, instead of when its time is up.</summary>
    bool forceAimModel;

    [NotData] public float ForceRotationSpeed { get; set; }
    public ulong ForceRotationDelayId => rotationEnd.Id;
    /// <summary>The heading at which the rotation ends, and how many degrees it covers in total.</summary>
    [NotData] public float ForceAimEulerY, TotalChangeAngleY;
    [NotData] public float CurrentChangeAngleY { get; set; }

    /// <summary>Rotates at the given speed until the total is reached or t seconds have passed. After that, the body faces endEulerY.</summary>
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
