using Mox.Move;

namespace Mox.Engine;

// Hits that leave the victim unable to act for a moment: it staggers, slides, is thrown or carried, or falls over an edge.
public partial class FightManager
{
    /// <param name="pos">Where the knock-back begins, as the attacker sees it. It ends at targetPos unless something is in the way.</param>
    public static void HurtAction(
        ulong hitId, ulong casterId, uint hurtTemplate, uint stiffId, float moveTime, float nomoveTime, Vector3 pos, Vector3 targetPos)
    {
        if (Data.GetPlayerUnit(hitId) is not { CanUseRes: true } victim) return;
        if (HurtEffectConfig.GetConfig(hurtTemplate) is not { } row || HurtStiffConfig.GetConfig(stiffId) is not { } stun) return;
        // If the server moves the unit, its position is right. Any other victim may have moved since the hit, so the knock-back begins at its current
        // position.
        if (!victim.IsLedByServer) (pos, targetPos) = (victim.LocalPosition, victim.LocalPosition + (targetPos - pos));
        var attacker = Data.GetPlayerUnit(casterId) is { CanUseRes: true } known ? known : null;
        if (attacker != null)
        {
            if (row.SelfActionDTime > 0) attacker.AddSkillPause(row.SelfActionDTime, 0, true);
            var keepsFacing = victim.ClientData.Type == EntityType.EnemyPiece || victim is EnemyUnit { enemyConfig.ImmuneRotationEffect: true };
            if (row.StiffId != 0 && !keepsFacing) UnitHurtRotation(targetPos, victim);
        }
        foreach (var id in row.EffectId ?? []) PlayOnVictim(victim, id, victim.LocalPosition);

        var freezes = row.TargetActionDTime > 0 && !victim.isBoss;
        var onlyPauses = stun.Id == HurtStiffConfig.Pause || stun.Id == HurtStiffConfig.PauseAndKnockMove;
        if (freezes && onlyPauses && victim.State.ActionStateData != null)
        {
            victim.AddSkillPause(row.TargetActionDTime, row.TargetActionDSpeed, true);
            victim.AnimationControl.CheckPause();
        }
        else
        {
            if (stun.ActionList is { Length: > 0 }) Stun(victim, stun, pos, moveTime, nomoveTime);
            if (freezes) victim.AddHurtPause(row.TargetActionDTime, false, row.TargetActionDSpeed);
        }

        if (!victim.IsLedByServer) targetPos = Landing(victim, pos, targetPos);
        if (BaseUnitUtils.GetXZDistance(pos, targetPos) > float.Epsilon)
        {
            var flies = stiffId == HurtStiffConfig.Fly || row.PullYMove > 0;
            victim.Move(new SkillMoveData(hitId)
            {
                Type = flies ? SkillMoveData.Arc : SkillMoveData.Straight, EndPos = targetPos, DelayTime = row.MoveDelay, AllTime = moveTime,
                HitHeight = row.PullYMove > 0 ? row.PullYMove : row.MoveY, imprisonUnitId = row.ImprisonType != 0 ? casterId : 0,
            }, cancelMove: true);
        }
        if (row.ImprisonType == 1 && UnitUtils.NameToBone(row.ImprisonBindBone, attacker) is { } bone) attacker!.Hold(victim, bone);
    }

    /// <summary>Where a thrown unit comes down: before an obstacle, and beside whoever stands there. Only a blow that throws it straight into a hole lets it fall.</summary>
    static Vector3 Landing(BaseUnit victim, Vector3 from, Vector3 to)
    {
        const float Touching = 0.01f;
        var ground = CollisionManager.Instance;
        if (ground.IsOverHole(victim, to)) return to;
        var end = Thrown(victim, from, to);
        if (BaseUnitUtils.GetXZDistance(from, end) <= float.Epsilon) return end;
        return ground.SpotsBesideUnits(victim, end)
            .Where(spot => !ground.IsOverHole(victim, spot) && BaseUnitUtils.GetXZDistance(Thrown(victim, end, spot), spot) < Touching)
            .FirstOrDefault(end);
    }

    static Vector3 Thrown(BaseUnit victim, Vector3 from, Vector3 to)
    {
        var way = to - from;
        var end = KnockBack.End(new Vector2(from.X, from.Z), new Vector2(way.X, way.Z), victim.GetFieldEdgeHalf(),
            (here, next) => CollisionManager.Instance.IsFree(victim, new Vector3(here.X, 0, here.Y), new Vector3(next.X, 0, next.Y)));
        return new Vector3(end.X, 0, end.Y);
    }

    static void Stun(BaseUnit unit, HurtStiffConfig stun, Vector3 pos, float moveTime, float nomoveTime)
    {
        var hurt = new BeAttackData { Pos = pos, HurterId = unit.Pid, ActionTime = nomoveTime, NoControlTime = nomoveTime };
        hurt.SetActionIds(stun, moveTime, nomoveTime);
        unit.CastHurtState(hurt);
    }

    /// <summary>Turns a living unit so that its back is toward a point.</summary>
    public static void UnitHurtRotation(Vector3 aim, BaseUnit unit) => TurnAlong(unit, unit.LocalPosition - aim);

    /// <summary>Turns a living unit to face its attacker, if the attacker is also alive.</summary>
    public static void UnitHurtRotation(BaseUnit casterUnit, BaseUnit unit)
    {
        if (!casterUnit.IsDead) TurnAlong(unit, casterUnit.LocalPosition - unit.LocalPosition);
    }

    static void TurnAlong(BaseUnit unit, Vector3 direction)
    {
        if (!unit.IsDead && (direction.X != 0 || direction.Z != 0)) unit.SetFacing(unit.LocalEulerAngles with { Y = Angles.Heading(direction) });
    }

    /// <param name="rotate">The direction in which the unit falls, as angles.</param>
    /// <param name="initiative">True if the unit has walked over the edge by itself, and faces forwards; false if it was pushed, and faces
    /// backwards.</param>
    public static void UnitFallOffCliff(ulong unitId, Vector3 rotate, bool initiative)
    {
        const float Reach = 5, FlightTime = 0.8f, StunTime = 2;
        if (Data.GetPlayerUnit(unitId) is not { } unit) return;
        if (HurtStiffConfig.GetConfig(HurtStiffConfig.Fall) is { } stun) Stun(unit, stun, unit.LocalPosition, FlightTime, StunTime);
        var way = Vector3.Transform(Vector3.UnitZ, Angles.FromEuler(rotate)) * Reach;
        unit.SetFacing(Angles.Heading(initiative ? way : -way));
        unit.Move(new SkillMoveData(unitId)
        {
            Type = SkillMoveData.Arc, EndPos = unit.LocalPosition + way, AllTime = FlightTime, HitHeight = 1, forceMoveInDead = true,
        }, cancelMove: true);
        _ = new UnitScaleEffectBehaviour(unit);
    }

    public static void UnitFallOffCliffCallBack(object?[]? values)
    {
        if (values is [long id, Vector3 rotate, bool initiative]) UnitFallOffCliff((ulong)id, rotate, initiative);
        else LogUtils.Error("UnitFallOffCliffCallBack needs a unit ID, angles and a flag");
    }
}
