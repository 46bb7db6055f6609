namespace JqClient.Effect;

// Turns the parts of a projectile in the right direction. The effect manager moves the projectile itself.
public partial class BaseEffectSlot
{
    /// <summary>A projectile's body points at where the curves will be a moment later. This is that moment, as a share of the flight.</summary>
    const float CurveLead = 0.002f;

    public void InitFaceScripts(SceneObject effectObj)
    {
        effectData.faceScript = effectObj.GetComponent<BaseFaceToCamera>() ?? GetFaceScript();
        if (effectData.faceScript is not { } face) return;
        // The first direction has to be measured from the projectile's current position, not from the origin or from where the carrier's last effect
        // ended.
        (face.pt, face.EndPt) = (face.Transform.Position, Vector3.Zero);
        if (effectData.targetPos is { } goal) face.Aim(effectData.startPos, goal);
        effectData.LocalEuler = Vector3.Zero;
    }

    public BaseFaceToCamera? GetFaceScript() => FirstIn<BaseFaceToCamera>(bullet);

    public BaseBulletShadow? InitShadows()
    {
        var found = FirstIn<BaseBulletShadow>(shadow);
        found?.checkToLand();
        return found;
    }

    static T? FirstIn<T>(SceneObject?[] parts) where T : class
    {
        foreach (var part in parts)
            if (part.OrNull()?.GetComponentInChildren<T>(includeInactive: true) is { } found) return found;
        return null;
    }

    public void SetDirection()
    {
        if (effectData.targetPos is not { } goal) return;
        var way = (goal - effectData.LocalPosition) with { Y = 0 };
        if (EffectData.IsZero(way)) return;
        Turn(shadow, way);
        Turn(trailer, way);
        var angle = (BaseUnitUtils.GetAngleYByDirection(way) + 90) * Angles.ToRadians;
        foreach (var system in fixParticleStartRotation) system.OrNull()?.StartRotation = angle;
    }

    static void Turn(SceneObject?[] parts, Vector3 forward)
    {
        foreach (var part in parts) part.OrNull()?.Transform.Forward = forward;
    }

    /// <param name="per">How much of the flight is over, as a share; the projectile is at <paramref name="position"/>.</param>
    public void UpdateCurves(float per, Vector3 position, Vector3 targetPos)
    {
        var ahead = per + CurveLead;
        if (ahead >= 1 || !(openAnimationCurveX || openAnimationCurveY || openAnimationCurveZ)) return;
        var (start, aim) = (effectData.startPos, position);
        if (openAnimationCurveZ)
        {
            var way = (effectData.targetPos ?? targetPos) - start;
            var along = EffectData.IsZero(way) ? Vector3.UnitZ : Vector3.Normalize(way);
            aim = start + along * Vector3.Distance(start, targetPos) * curveZ.Evaluate(ahead);
        }
        if (openAnimationCurveX) aim.X += curveX.Evaluate(ahead);
        if (openAnimationCurveY) aim.Y += curveY.Evaluate(ahead);
        AimAt(aim);
    }

    internal void AimAt(Vector3 point)
    {
        if (effectData.faceScript is { } face) face.EndPt = point;
        else foreach (var body in bullet) body.OrNull()?.Transform.LookAt(point);
    }
}
