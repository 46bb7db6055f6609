using JqClient.Fight;

namespace Mox.Engine;

// Moves a running effect for one frame: flights, beams, and effects that follow a bone.
public sealed partial class EffectMgr
{
    /// <summary>
    /// HomingReach is how close a homing shot has to come to a body to hit it. ArcLead is for projectiles on an arc, which point at where they will
    /// be a moment later: it is that moment, as a share of the flight.
    /// </summary>
    const float HomingReach = 0.2f, ArcLead = 0.02f;

    internal override void DoEffectMoveBefore(EffectData data)
    {
        if (RowOf(data) is not { } row) return;
        DoEffectMove(data, row);
        for (var i = 0; i < data.plugins.Count; i++) data.plugins[i].OnUpdate(SecondsFor(data));
        SetChain(data, row);
        UnitLooks.SetVisibleHiddens(data);
    }

    internal void DoEffectMove(EffectData data, EffectConfig cfg)
    {
        if (!data.isPlayLoopAnimation && data.FadeInTime > 0 && data.moveTime - data.delayTime >= data.FadeInTime)
        {
            data.Slot?.PlayLoopAnimation();
            data.isPlayLoopAnimation = true;
        }
        if (!data.noMove) Fly(data, cfg);
        if (UnitOf(data.OnlyUseBonePositionForeverId) is { IsDestroy: false } unit)
            UnitUtils.SetBindBone(data, unit, cfg.BindBone, cfg, Vector3.Zero, Vector3.Zero);
        if (!data.noMove && data.Slot?.scaleFromStartPt.OrNull() is { } beam)
            beam.Transform.LocalScale = new Vector3(1, 1, Vector3.Distance(data.startPos, data.LocalPosition));
    }

    void Fly(EffectData data, EffectConfig cfg)
    {
        var isAfterTarget = data.type == EffectData.EFFECT_TO_TARGET;
        if (isAfterTarget)
        {
            if (!data.target.Alive())
            {
                data.IsDestroy = true;
                return;
            }
            var aim = UnitOf(data.targetId)?.ModelCfg is Config.GeneralModelData model ? model.EffectCoordinate : default;
            data.targetPos = data.target.ToWorld(aim);
        }
        var (from, goal) = (data.LocalPosition, data.targetPos ?? Vector3.Zero);
        var next = isAfterTarget && data.TrackSpeed > 0 ? StepHoming(data, from, goal) : FlyByTime(data, goal);
        // The flight may have ended in a hit.
        if (data.noMove || data.DestroyNow) return;
        if (!EffectData.IsZero(goal - from)) data.LocalEuler = new Vector3(0, BaseUnitUtils.GetAngleYByDirection(goal - from), 0);
        data.LocalPosition = next;
        if (cfg.MovingSoundOn) data.SoundEvt?.Set3DAttributes(next, data.LocalForWard, data.LocalUp);
    }

    Vector3 StepHoming(EffectData data, Vector3 from, Vector3 goal)
    {
        var distance = Vector3.Distance(from, goal);
        var body = UnitOf(data.targetId) is { HitCollider.IsDestroyed: false } unit ? Math.Max(unit.HitCollider.Radius, unit.ColliderRadius) : 0;
        if (distance <= body + HomingReach && data.targetId != data.ignoreTargetId)
            TriggerHandler(data, new CustomRaycastHit { HitId = data.targetId });
        var step = data.TrackSpeed * SecondsFor(data);
        return step >= distance ? goal : Vector3.Lerp(from, goal, step / distance);
    }

    static Vector3 FlyByTime(EffectData data, Vector3 goal)
    {
        var share = Math.Clamp((data.moveTime - data.delayTime) / (data.allTime - data.delayTime), 0, 1);
        var next = At(share);
        if (data.MoveType == EffectData.Parabola && share + ArcLead < 1) data.Slot?.AimAt(At(share + ArcLead) - next + data.LocalPosition);
        data.Slot?.UpdateCurves(share, next, goal);
        return next;

        // The arc's height is fixed when the flight starts, but over the ground the projectile follows a target that moves.
        Vector3 At(float part)
        {
            var point = Vector3.Lerp(data.startPos, goal, part);
            if (data.MoveType != EffectData.Parabola) return point;
            data.Acc ??= new Accelerate(data.startPos, goal, data.AccHeight, EffectData.VIRTUAL_ACCELERATE_GRAVITY);
            return point with { Y = data.Acc.getPos(part).Y };
        }
    }

    internal static void SetChain(EffectData data, EffectConfig cfg)
    {
        if (data.ChainCasterId == 0) return;
        var (first, second) = (UnitOf(data.ChainCasterId), UnitOf(data.ChainHurterId));
        if (first is { CanUseRes: true } && data.ChainHurterId == 0) return;
        if (first is not { CanUseRes: true } || second is not { CanUseRes: true })
        {
            data.ShowEffect(false);
            data.IsDestroy = true;
            return;
        }
        var start = UnitUtils.NameToBone(string.IsNullOrEmpty(data.ChainCasterBone) ? cfg.BindBone : data.ChainCasterBone, first);
        var end = string.IsNullOrEmpty(data.ChainHurterBone) ? second.ModelSlot?.upbody.OrNull() : UnitUtils.NameToBone(data.ChainHurterBone, second);
        SetLinkData(data, cfg, start?.Position ?? first.LocalPosition, end?.Position ?? second.LocalPosition);
    }

    /// <summary>Stretches a beam between two points. Its asset is one metre long along z.</summary>
    internal static void SetLinkData(EffectData data, EffectConfig cfg, Vector3 startPt, Vector3 aimPt)
    {
        // Both points are in world coordinates, so the beam must not be attached to the bone that its row may name.
        if (data.Carrier?.Parent != effectLayer?.Transform) data.SetEffectParent(effectLayer?.Transform);
        data.LocalPosition = startPt;
        data.LookAt(aimPt);
        data.LocalScale = new Vector3(1, 1, Vector3.Distance(startPt, aimPt));
    }
}
