namespace JqClient.Actions;

// The legs turn toward where the unit goes, while the upper body keeps looking ahead.
public partial class UnitAnimation
{
    /// <summary>Only the upper body follows the unit's facing.</summary>
    public bool OnlyUpBodyRotation;
    public bool NoUpbodyRotation;
    /// <summary>How long a sharp change of direction is eased.</summary>
    public float upbodyRotationFadeTime = 0.3f;
    public Vector3 LowerBodyForwardTarget = Vector3.UnitZ, lowerBodyForward = Vector3.UnitZ;

    /// <summary>Degrees by which the legs are turned off the facing.</summary>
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
        else
        {
            var dt = deltaTime == 0 ? 0.001f : deltaTime;
            var laterVelocity = (tr.Position - laterLastPosition) / dt;
            var wanted = Angles.Turn(facing, Angles.Heading(velocity));
            if (!upBodyRotation.Running && MathF.Abs(Angles.Turn(Angles.Heading(laterVelocity), Angles.Heading(laterUpdateLastVelocity))) >= 30)
                UpBodyRotationTime = upbodyRotationFadeTime;
            lowerBodyDeltaAngle = upBodyRotation.Running ? lowerBodyDeltaAngle + Angles.Turn(lowerBodyDeltaAngle, wanted) * Math.Clamp(dt * 10, 0, 1) : wanted;
            laterUpdateLastVelocity = laterVelocity;
        }
        laterLastPosition = tr.Position;
        AfterOnLateUpdate(Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }

    /// <summary>Brings the legs back under the body.</summary>
    protected void RelaxLegs(float deltaTime)
    {
        if (lowerBodyDeltaAngle == 0) return;
        lowerBodyDeltaAngle *= 1 - Math.Clamp(deltaTime * 10, 0, 1);
        if (MathF.Abs(lowerBodyDeltaAngle) < 0.1f) lowerBodyDeltaAngle = 0;
        AfterOnLateUpdate(Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }

    /// <summary>Receives the turn of the legs.</summary>
    protected virtual void AfterOnLateUpdate(Quaternion q) { }
}
