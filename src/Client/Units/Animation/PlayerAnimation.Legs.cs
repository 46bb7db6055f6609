namespace Mox.Actions;

public partial class PlayerAnimation
{
    const float FeetTurnSpeed = 520;
    /// <summary>The angles between body and feet, in degrees, at which the feet begin to follow, and at which they snap round.</summary>
    const float FeetFollow = 60, FeetSnap = 80;

    /// <summary>
    /// While a unit stands, its feet stay put until its body has turned far enough, and then follow. While it walks, its legs point where it is
    /// going.
    /// </summary>
    public override void OnLateUpdate(float deltaTime)
    {
        if (!Enabled || !tr.Alive() || state == null || !unit.CanUseRes) return;
        if (NoUpbodyRotation || !state.CanChangeDirection(false))
        {
            LowerBodyForwardTarget = lowerBodyForward = unit.Forward;
            RelaxLegs(deltaTime);
            return;
        }
        if (speed > 0) FollowTheWay(deltaTime);
        else StandStill(deltaTime);
        AfterOnLateUpdate(Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }

    void StandStill(float deltaTime)
    {
        TurnFeet(deltaTime * FeetTurnSpeed);
        if (MathF.Abs(lowerBodyDeltaAngle) > FeetFollow) LowerBodyForwardTarget = unit.Forward;
        if (MathF.Abs(lowerBodyDeltaAngle) > FeetSnap) TurnFeet(360);
    }

    void TurnFeet(float most)
    {
        var from = Angles.Heading(lowerBodyForward);
        lowerBodyForward = Angles.Direction(from + Math.Clamp(Angles.Turn(from, Angles.Heading(LowerBodyForwardTarget)), -most, most));
        lowerBodyDeltaAngle = Angles.Turn(Angles.Heading(unit.Forward), Angles.Heading(lowerBodyForward));
    }

    void FollowTheWay(float deltaTime)
    {
        var walked = Vector3.Zero;
        foreach (var move in moveAnimations)
            if (move.State is { Enabled: true, Weight: > 0 } && Vector3.Dot(move.Velocity, localVelocity) > 0)
                walked += move.Velocity * move.State.Weight;
        var wanted = Angles.Turn(Angles.Heading(tr!.ToWorldDirection(walked)), Angles.Heading(velocity));
        EaseLegs(wanted, deltaTime);
        LowerBodyForwardTarget = tr.Forward;
        lowerBodyForward = Vector3.Transform(tr.Forward, Angles.FromEuler(0, lowerBodyDeltaAngle, 0));
    }
}
