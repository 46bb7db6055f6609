using JqClient.Fight;

namespace Mox.Engine;

// What happens when an effect has hit a unit or, if there is no unit id, the floor or an object.
public sealed partial class EffectMgr
{
    const float FloorHitInterval = 0.2f;

    internal override void TriggerHandler(EffectData data, CustomRaycastHit hit)
    {
        if (data.moveTime < data.CollisionDelay || RowOf(data) is not { } row) return;
        var (victim, creation) = (UnitOf(hit.HitId), CreationOf(data));
        if (victim != null && creation != null && WasHitOftenEnough(victim, creation, data.CreationInstanceId)) return;
        if (data.CreationId != 0) PhysicsManager.Instance.HitObjects(data.LocalPosition, data.CreationId);
        else if (data.targetPos is { } goal)
            PhysicsManager.Instance.AddForce(goal - data.startPos, data.LocalPosition, 2 * data.detectRadius, 1 << JqClient.Constants.LayerConstants.Destroyable, 1);
        data.IsTrigger = true;
        if (row.TriggerType != 0 && row.TriggerEffectId.Length > 0)
        {
            if (hit.HitId == 0)
            {
                if (data.isHitFloorTriggerEffectTime > 0) return;
                data.isHitFloorTriggerEffectTime = creation is { TriggerIntervalTime: > 0 and var interval } ? interval : FloorHitInterval;
            }
            foreach (var id in row.TriggerEffectId) PlayHitEffect(data, id, victim);
        }
        if (hit.HitId != 0 && data.IsClientCalc && data.CreationInstanceId != 0)
        {
            if (IsReportedByAnother(data)) return;
            if (data.TriggerHits < data.TriggerMaxCount && !hit.reduceHurt) Report(data, hit, victim);
            data.TriggerHits++;
        }
        if (!data.TriggerNoDestroy) EndByHit(data);
    }

    static bool WasHitOftenEnough(Unit victim, CreationConfig creation, ulong instance)
    {
        if (!victim.CreationHits.TryGetValue(instance, out var hits)) return false;
        return !creation.IsTriggerLoop || creation.TriggerTime != 0 && hits >= creation.TriggerTime
            || Clock.Time - victim.CreationHitIntervalTimes.GetValueOrDefault(instance) < creation.TriggerIntervalTime;
    }

    void PlayHitEffect(EffectData data, uint effectId, Unit? victim)
    {
        // If an effect that doesn't move hits a unit, such as a cloud, the hit is shown on the victim, not in the middle of the cloud.
        var at = data.noMove && victim is BaseUnit { CanUseRes: true } body ? body.UpBodyPosition : data.LocalPosition;
        if (CreateAt(effectId, at, 0, victim?.Pid ?? 0) is not { } spark) return;
        if (victim?.ModelCfg is { } model) (spark.TriggerHitType, spark.ModelSizeType) = (model.MaterialType, model.BodySize);
        PlayEffectData(spark);
        if (!data.noMove && data.targetPos != null) spark.LookAt(data.startPos);
    }

    /// <summary>Whether another player's client reports this hit, because it was that player's pet that created the effect.</summary>
    static bool IsReportedByAnother(EffectData data) => data.IsMonsterCreation && UnitOf(data.BindUnitId) is { } caster
        && caster.Pid != Data.myId && caster.ClientData.OwnerId != 0 && caster.ClientData.OwnerId != Data.myId;

    static void Report(EffectData data, CustomRaycastHit hit, Unit? victim)
    {
        var instance = data.CreationInstanceId;
        victim?.CreationHits[instance] = victim.CreationHits.GetValueOrDefault(instance) + 1;
        victim?.CreationHitIntervalTimes[instance] = Clock.Time;
        if (!data.clientEnterCalc && !data.clientLeaveCalc)
        {
            Data.AskCreationTouchPlayerHitIdList.Add(hit.HitId);
            Data.AskCreationTouchPlayerCreationInstanceIdList.Add(instance);
            return;
        }
        Data.AskCreationEnterOrLeaveHitIdList.Add(hit.HitId);
        Data.AskCreationEnterOrLeaveCreationInstanceIdList.Add(instance);
        Data.AskCreationEnterOrLeaveColliderEnterList.Add(hit.colliderEnter ? CreationEventType.Enter : CreationEventType.Leave);
    }

    void EndByHit(EffectData data)
    {
        ClearEffectBindComponent(data);
        if (data.FadeOutTime > 0 || data.DelaySetCacheTime > 0)
        {
            FadeOutEffect(data);
            (data.IsDestroy, data.noMove, data.targetPos) = (true, true, null);
            return;
        }
        data.DestroyNow = true;
        data.ShowEffect(false);
    }
}
