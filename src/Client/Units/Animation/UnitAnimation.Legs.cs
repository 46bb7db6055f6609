namespace JqClient.Actions;

// The legs turn to where the unit is going, while the upper body keeps facing ahead.
public partial class UnitAnimation
{
    const float SharpTurn = 30;

    /// <summary>Whether only the upper body faces where the unit is looking, while the legs point where it walks.</summary>
    public bool OnlyUpBodyRotation;
    public bool NoUpbodyRotation;
    /// <summary>How many seconds the legs take to turn after a sharp change of direction.</summary>
    public float upbodyRotationFadeTime = 0.3f;
    public Vector3 LowerBodyForwardTarget = Vector3.UnitZ, lowerBodyForward = Vector3.UnitZ;

    /// <summary>The angle in degrees between where the unit looks and where its legs point.</summary>
    protected float lowerBodyDeltaAngle;
    Vector3 laterUpdateLastVelocity, laterLastPosition;

    public virtual void OnLateUpdate(float deltaTime)
    {
        if (!Enabled || !tr.Alive() || state == null) return;
        if (NoUpbodyRotation || !OnlyUpBodyRotation)
        {
            RelaxLegs(deltaTime);
            return;
        }
        var facing = Angles.Heading(Unit.Forward);
        if (speed <= 0) lowerBodyDeltaAngle = Angles.Turn(facing, Angles.Heading(lastVelocity));
        else FollowVelocity(Angles.Turn(facing, Angles.Heading(velocity)), NotZero(deltaTime));
        laterLastPosition = tr.Position;
        AfterOnLateUpdate(Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }

    void FollowVelocity(float wanted, float deltaTime)
    {
        var laterUpdateVelocity = (tr!.Position - laterLastPosition) / deltaTime;
        var change = Angles.Turn(Angles.Heading(laterUpdateVelocity), Angles.Heading(laterUpdateLastVelocity));
        laterUpdateLastVelocity = laterUpdateVelocity;
        if (!upBodyRotation.Running && MathF.Abs(change) >= SharpTurn) UpBodyRotationTime = upbodyRotationFadeTime;
        if (upBodyRotation.Running) EaseLegs(wanted, deltaTime);
        else lowerBodyDeltaAngle = wanted;
    }

    protected void EaseLegs(float wanted, float deltaTime) =>
        lowerBodyDeltaAngle += Angles.Turn(lowerBodyDeltaAngle, wanted) * Ease(deltaTime);

    protected void RelaxLegs(float deltaTime)
    {
        if (lowerBodyDeltaAngle == 0) return;
        EaseLegs(0, deltaTime);
        if (MathF.Abs(lowerBodyDeltaAngle) < 0.1f) lowerBodyDeltaAngle = 0;
        AfterOnLateUpdate(Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }

    /// <summary>Called with the rotation that has been applied to the legs.</summary>
    protected virtual void AfterOnLateUpdate(Quaternion q) { }
}
