using JqClient.Engine.Plugin;

namespace JqClient.Effect;

/// <summary>Sits on the root of an effect's template, and knows which of the template's objects have a special role. Any role may be empty.</summary>
public partial class BaseEffectSlot : Component, IJqBehaviour
{
    [NotData] public EffectData effectData = null!;
    public Transform?[] BoneList = [];
    /// <summary>
    /// The template's objects by role: objects with trails; the bodies of a projectile; variants, of which a random few are shown; and shadows on the
    /// ground.
    /// </summary>
    public SceneObject?[] trailer = [], bullet = [], randomShow = [], shadow = [];
    /// <summary>Whether the projectile's bodies shrink to nothing at the end. The animation that makes them appear restores their size.</summary>
    public bool bulletNeedScale;
    /// <summary>A beam along z, one metre long, which is stretched to the distance flown so far.</summary>
    public SceneObject? scaleFromStartPt;
    /// <summary>Particles that are turned in the direction of flight, and particles whose size comes from the effect's record.</summary>
    public ParticleSystem?[] fixParticleStartRotation = [], fixParticleScale = [];
    /// <summary>
    /// The point that a projectile's body faces during the flight. curveZ is the point's share of the distance to the target; curveY and curveX shift
    /// it upwards and along x. They don't move the projectile itself.
    /// </summary>
    public Curve curveY = new(), curveZ = new(), curveX = new();
    public bool openAnimationCurveX, openAnimationCurveY, openAnimationCurveZ;

    List<TrailRenderer>? trails;

    List<TrailRenderer> Trails
    {
        get
        {
            if (trails != null) return trails;
            trails = [];
            foreach (var holder in trailer) holder.OrNull()?.CollectComponents(trails, includeInactive: true);
            return trails;
        }
    }

    public virtual void OnUpdate(float deltaTime) { }
    public virtual void OnFixedUpdate(float deltaTime) { }
    public virtual void OnStart() { }

    public virtual void OnAwake()
    {
        if (effectData.targetPos is { } goal)
        {
            foreach (var trail in Trails) effectData.DelaySetCacheTime = Math.Max(effectData.DelaySetCacheTime, trail.Time);
            Turn(trailer, (goal - effectData.LocalPosition) with { Y = 0 });
        }
        SetParticleScale();
    }

    /// <summary>Cuts off the trails. Called once, shortly before the effect's object is put away for reuse.</summary>
    public virtual void OnLateUpdate(float deltaTime)
    {
        foreach (var trail in Trails) (trail.Time, trail.Enabled, effectData.ResetTrail) = (-1, false, true);
    }

    public virtual void OnRemove()
    {
        ShowBodies(true);
        foreach (var body in bullet) body.OrNull()?.Transform.LocalRotation = Quaternion.Identity;
        if (effectData.DelaySetCacheTime > 0)
            foreach (var trail in Trails) (trail.Time, trail.Enabled) = (effectData.DelaySetCacheTime, true);
        foreach (var variant in randomShow) variant.OrNull()?.SetActive(false);
        scaleFromStartPt.OrNull()?.Transform.LocalScale = new Vector3(1, 1, 0);
    }

    void ShowBodies(bool show)
    {
        foreach (var body in bullet)
        {
            body.OrNull()?.SetActive(show);
            if (bulletNeedScale) body.OrNull()?.Transform.LocalScale = Vector3.Zero;
        }
        foreach (var part in shadow) part.OrNull()?.SetActive(show);
    }

    public void SetParticleScale()
    {
        if (effectData.startSizeMultiplier <= 0) return;
        foreach (var system in fixParticleScale) system.OrNull()?.StartSizeMultiplier = 2 * effectData.startSizeMultiplier;
    }

    /// <summary>Shows one or more of the variants at random: each round hides one of them, and then shows any one.</summary>
    public void RandomShow()
    {
        foreach (var variant in randomShow)
        {
            if (!variant.Alive()) continue;
            variant.SetActive(false);
            randomShow[Dice.Shared.Next(randomShow.Length)].OrNull()?.SetActive(true);
        }
    }
}
