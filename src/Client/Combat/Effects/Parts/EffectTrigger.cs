namespace Mox.Effect;

public class EffectTrigger : BaseEffectTrigger
{
    readonly Collider[] hits = new Collider[15];

    /// <summary>Looks for hits. A shot fired by a unit finds no units here, since its skill decides who is hurt.</summary>
    public override void CheckAndSendHit(Vector3 position, float _radius, Vector3 detectArea)
    {
        if (Data is not { } data) return;
        var count = EffectData.IsZero(detectArea)
            ? Queries.OverlapSphere(position, _radius, hits, TriggerLayers)
            : Queries.OverlapBox(position, detectArea, data.flyDirection, hits, TriggerLayers);
        for (var i = 0; i < count && !destroy; i++)
        {
            var source = hits[i].GetComponent<ColliderSource>();
            IsTrigger = source == null || !(IsIgnored(source) || IsUnit(data.BindUnitId) && IsUnit(source.info.pid));
            if (!IsTrigger) continue;
            var hit = source == null ? default : FightManager.GetHitInfo(hits[i], data.BindUnitId, position, out IsTrigger, data.effectTarget);
            if (IsTrigger) DoTriggerHandler(hit);
        }
        Array.Clear(hits, 0, count);
    }

    public override void checkHit(Collider collider, uint type)
    {
        if (destroy || Data is not { BindUnitId: not 0, IsDestroy: false, CompleteEffectOver: false } data || !Counts(data, type)) return;
        if (TriggerLayers != 0 && (TriggerLayers & 1 << collider.Object.Layer) == 0) return;
        var source = collider.GetComponent<ColliderSource>() ?? collider.Transform.Parent?.Object.GetComponent<ColliderSource>();
        if (source != null && (IsIgnored(source) || source.info.pid == data.BindUnitId)) return;
        var at = Transform.Position;
        var hit = FightManager.GetHitInfo(collider, data.BindUnitId, at, out var met, data.effectTarget);
        (hit.colliderEnter, hit.colliderLeave) = (type == EffectData.TRIGGER_ENTER, type == EffectData.TRIGGER_LEAVE);
        if (met) hit.ColliderHitPoint = at;
        DoTriggerHandler(hit);
    }

    static bool Counts(EffectData data, uint type) => type switch
    {
        EffectData.TRIGGER_ENTER => data.clientEnterCalc,
        EffectData.TRIGGER_LEAVE => data.clientLeaveCalc,
        EffectData.TRIGGER_STAY => !data.clientEnterCalc && !data.clientLeaveCalc,
        _ => false,
    };

    bool IsIgnored(ColliderSource source) => Data!.ignoreTargetId != 0 && Data.ignoreTargetId == source.info.pid;
    static bool IsUnit(ulong id) => BaseEffectMgr.UnitOf(id) != null;
}

/// <summary>A trigger that doesn't search for hits itself. The engine tells it what enters, stays in and leaves its object's collider.</summary>
public class EffectTriggerOnEvent : EffectTrigger, ITriggerListener
{
    public void OnTriggerEnter(Collider other) => checkHit(other, EffectData.TRIGGER_ENTER);
    public void OnTriggerStay(Collider other) => checkHit(other, EffectData.TRIGGER_STAY);
    public void OnTriggerLeave(Collider other) => checkHit(other, EffectData.TRIGGER_LEAVE);
}
