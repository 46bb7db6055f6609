namespace Mox.Engine;

// The push that a falling body gets from the hit that killed it.
public partial class FightManager
{
    /// <param name="onlyGetForce">Whether to return the force without applying it, since the body falls later.</param>
    /// <param name="enterForce">The force; null to choose one at random.</param>
    public static Vector3 openRagdoll(BaseUnit? unit, BaseUnit? casterUnit, bool onlyGetForce, Vector3? enterForce)
    {
        if (unit is not { IsDestroy: false, ModelCfg: { } model } || unit.Ragdoll.OrNull() is not { } ragdoll || !ragdoll.Ready()) return Vector3.Zero;
        if (!onlyGetForce) ragdoll.RagdollEnable = true;
        if (model.DeadAction == 0) unit.SetAnimationState(false);
        if (!IsCreature(unit)) return Vector3.Zero;

        var killer = casterUnit is { IsDestroy: false } ? casterUnit : null;
        var away = killer == null ? Vector3.UnitZ : unit.LocalPosition - killer.LocalPosition;
        if (away != Vector3.Zero) away = Vector3.Normalize(away);
        var force = enterForce ?? DeathForce(unit, away);
        if (onlyGetForce) return force;

        // The attack names the bones that it tears off the victim.
        ragdoll.AddHitTrasforms(unit.BonesNamed(killer?.RagdollBreakBones));
        var strength = GameConfig.BodyHitForceTimes * (model.MassRate > 0 ? model.MassRate : 1);
        var torque = new Vector3(Draw(null, GameConfig.DeadHitUpForceMin, GameConfig.DeadHitUpForceMax));
        if (model.DeadExplosionForce <= 0) ragdoll.AddForce(force * strength, torque * strength);
        else ragdoll.AddExplosionForce(unit, killer == null ? unit.LocalPosition : unit.LocalPosition - away);
        return force;
    }

    public static void DelayOpenRagdoll(object? obj)
    {
        if (obj is object?[] { } and [BaseUnit { IsDead: true } unit, var killer, Vector3 force]) openRagdoll(unit, killer as BaseUnit, false, force);
    }

    static Vector3 DeathForce(BaseUnit unit, Vector3 away)
    {
        if (unit.State.NoDeadFlyTime > 0) return Vector3.UnitY;
        var blow = unit.AttackHurtId == 0 ? null : HurtEffectConfig.GetConfig(unit.AttackHurtId);
        return away * Draw(blow?.DeadForceX, GameConfig.NormalDeadHitForceXMin, GameConfig.NormalDeadHitForceXMax)
            + unit.Up * Draw(blow?.DeadForceY, GameConfig.NormalDeadHitForceYMin, GameConfig.NormalDeadHitForceYMax);
    }

    static float Draw(float[]? own, float least, float most) => own switch
    {
        [var only] => only,
        [var from, var to, ..] => float.Lerp(from, to, Dice.Shared.NextSingle()),
        _ => float.Lerp(least, most, Dice.Shared.NextSingle()),
    };
}
