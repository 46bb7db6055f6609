using JqClient.Fight;

namespace Mox.Engine;

// What an effect or a ray has touched, and whether that counts as a hit.
public partial class FightManager
{
    const uint GroundAttack = 1, AirAttack = 2;

    /// <summary>
    /// Finds the unit or object that a collider belongs to. If one unit has hit another, only the id is filled in, since the hit is at the unit's own
    /// position.
    /// </summary>
    /// <param name="isTrigger">Whether the collider belongs to a unit, but that unit or the caster isn't in the scene.</param>
    /// <param name="effectTarget">Not used.</param>
    public static CustomRaycastHit GetHitInfo(Collider collider, ulong casterId, Vector3 startPt, out bool isTrigger, uint effectTarget)
    {
        var source = collider.Object.GetComponent<ColliderSource>() ?? collider.Transform.Parent?.Object.GetComponent<ColliderSource>();
        var hit = new CustomRaycastHit { HitId = source?.info.pid ?? 0, reduceHurt = source?.info.reduceHurt ?? false };
        var betweenUnits = Data.GetUnit(casterId) != null && Data.GetUnit(hit.HitId) != null;
        isTrigger = source != null && !betweenUnits;
        if (betweenUnits) return hit;
        var place = collider.Transform.Position;
        hit.SetColliderHit(collider, Vector3.Distance(startPt, place), place, hit.HitId);
        return hit;
    }

    public static CustomRaycastHit GetShootHitInfo(RayHit c, ulong casterId, out bool isTrigger, bool isHeal)
    {
        var hit = GetHitInfo(c.Collider, casterId, Vector3.Zero, out isTrigger, effectTarget: 0);
        hit.SetRaycastHit(c, hit.HitId);
        // The ray has hit the large collider that makes a unit easy to tap. It reaches far beyond the body, so the hit is moved to the body's middle.
        if (Data.GetUnit(hit.HitId) is { ModelCfg.InteractiveColliderScale: > 0 } unit)
            hit.Point = unit.LocalPosition + Vector3.UnitY * (unit.CanUseRes ? unit.HitCollider.Height / 2 : 0);
        return hit;
    }

    public static bool CheckIgnorePhysics(BaseUnit? caster, BaseUnit? hiter, bool isHeal, uint attackType)
    {
        if (caster == null || hiter == null) return true;
        if (caster.Pid == hiter.Pid || caster.ClientData.Camp == hiter.ClientData.Camp) return !isHeal;
        return attackType == (IsInTheAir(hiter) ? GroundAttack : AirAttack);
    }

    static bool IsInTheAir(BaseUnit unit) => unit.hasFloatingBuff() || unit.ModelCfg is { IsFlyModel: true };

    /// <summary>Whether an attack misses the unit because it only shakes the ground, and the unit is in the air.</summary>
    internal static bool PassesUnder(BaseUnit unit, uint attackType) => attackType == GroundAttack && IsInTheAir(unit);
}
