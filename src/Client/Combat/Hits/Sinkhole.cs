namespace Mox.Share;

/// <summary>
/// A round hole around its object. A unit that is knocked over the edge falls in, and climbs out where it stood before, so the server doesn't need to
/// know about the fall. Walking units can't fall in: for them, the ground there is solid.
/// </summary>
public sealed class Sinkhole : Component
{
    const float GhostSeconds = 0.7f, GhostInterval = 0.3f, GhostFade = 0.02f;

    public float radius = 3;
    public uint returnEffect;

    readonly Dictionary<BaseUnit, Vector3> fallen = [];

    public override void Start() => CollisionManager.Instance.Holes.Add(this);

    /// <summary>Whether the unit falls in if it is knocked to that place. Bosses are too heavy, and flying units can't fall.</summary>
    public bool Takes(BaseUnit unit, Vector3 at) => !unit.isBoss && unit.ModelCfg is not { IsFlyModel: true } && BaseUnitUtils.GetXZDistance(at, Transform.Position) < radius;

    public override void FrameStep()
    {
        foreach (var other in Data.playerUnits.GetUnits())
        {
            if (other is not BaseUnit { CanUseRes: true, IsDead: false, Motor.MoveData: { } push } unit) continue;
            if (Takes(unit, push.EndPos) && fallen.TryAdd(unit, push.StartPos with { Y = 0 })) StartRoutine(Fall(unit));
        }
    }

    IEnumerator Fall(BaseUnit unit)
    {
        FightManager.UnitFallOffCliff(unit.Pid, new Vector3(0, Angles.Heading(Transform.Position - unit.LocalPosition), 0), initiative: false);
        ModleMotionBlur.Instance.StartEffect(unit.ModelBox, GhostSeconds, GhostInterval, GhostFade, Color.White.WithAlpha(0.5f), 0);
        unit.CanBeLocked = false;
        while (unit.CanUseRes && unit.State.InHurt()) yield return null;
        if (Lift(unit)) EffectMgr.Instance.PlayEffectsForUnit(unit, returnEffect, unit.LocalPosition, false, 0, 0);
    }

    bool Lift(BaseUnit unit)
    {
        if (!fallen.Remove(unit, out var rim) || unit.IsDestroy || unit.IsDead) return false;
        UnitScaleEffectBehaviour.TakeOff(unit);
        unit.State.StopSkillMove();
        unit.Put(rim);
        return unit.CanBeLocked = true;
    }

    /// <summary>Restores the size of the units in the hole, since the player's hero continues in the next scene.</summary>
    public override void OnDestroy()
    {
        CollisionManager.Instance.Holes.Remove(this);
        foreach (var unit in fallen.Keys) UnitScaleEffectBehaviour.TakeOff(unit);
    }
}
