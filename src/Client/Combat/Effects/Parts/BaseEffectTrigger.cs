using JqClient.Fight;

namespace JqClient.Effect;

/// <summary>Sits on a part of an effect, and checks in every frame whether there is anything near that it can hit. The effect manager steps it.</summary>
public class BaseEffectTrigger : Component
{
    public delegate void EventHandler(EffectData data, CustomRaycastHit hit);

    /// <summary>The radius in which the trigger looks for hits. With 0 it looks for none, even when there is a box.</summary>
    public float radius = 0.39f;
    /// <summary>Half the size of a box in which the trigger looks for hits, instead of the sphere.</summary>
    public Vector3 detectArea;
    public int TriggerLayers;
    public float RateTime = 0.05f, FoliageAnimationSpeed;

    [NotData] public Transform? tr;
    [NotData] public EventHandler? TriggerHandler;
    [NotData] public EffectData? Data;
    [NotData] public bool IsTrigger;
    /// <summary>Whether the effect has ended. If so, the trigger looks for nothing until the next <see cref="Init"/>.</summary>
    [NotData] public bool destroy;

    public void Init() => (tr, IsTrigger, destroy) = (Transform, false, false);

    public void SetTriggerHandler(EventHandler? handler) => TriggerHandler = handler;

    /// <summary>Replaces the current handler with this one, despite the method's name.</summary>
    public void RemoveTriggerHandler(EventHandler? handler) => TriggerHandler = handler;

    public void DoTriggerHandler(CustomRaycastHit hit) => TriggerHandler?.Invoke(Data!, hit);

    public void OnUpdate(float deltaTime)
    {
        if (destroy || radius <= 0 || !tr.Alive()) return;
        if (Data is null or { IsDestroy: true } or { IsTrigger: true, CompleteEffectOver: true } or { IsNoPhyiscCheckType: true }) return;
        var at = tr.Position;
        IsTrigger = EffectData.IsZero(detectArea)
            ? Queries.CheckSphere(at, radius, TriggerLayers)
            : Queries.CheckBox(at, detectArea, Data.flyDirection, TriggerLayers);
        if (IsTrigger) CheckAndSendHit(at, radius, detectArea);
    }

    public virtual void CheckAndSendHit(Vector3 position, float _radius, Vector3 detectArea) { }

    /// <param name="type">Whether the collider enters, leaves or stays: <see cref="EffectData.TRIGGER_ENTER"/> and the next two.</param>
    public virtual void checkHit(Collider collider, uint type) { }
}
