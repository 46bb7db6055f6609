using JqClient.Engine.Plugin;

namespace JqClient.Effect;

/// <summary>Sits on top of an effect's template, and says which of its objects have a special role. There need not be one for each role.</summary>
public partial class BaseEffectSlot : Component, IJqBehaviour
{
    [NotData] public EffectData effectData = null!;
    public Transform?[] BoneList = [];
    /// <summary>
    /// The objects of the template by their roles: objects that carry trails; the bodies of a
    /// projectile; variants, of which a random few show; shadows on the ground.
    /// </summary>
    public SceneObject?[] trailer = [], bullet = [], randomShow = [], shadow = [];
    /// <summary>Whether the projectile's bodies shrink to nothing at the end. The animation with which they appear makes them grow again.</summary>
    public bool bulletNeedScale;
    /// <summary>A beam that is one metre long along z, and is stretched to the length of the flight so far.</summary>
    public SceneObject? scaleFromStartPt;
    /// <summary>Particles that are turned along the direction of flight, and particles that take the size from the effect's record.</summary>
    public ParticleSystem?[] fixParticleStartRotation = [], fixParticleScale = [];
    /// <summary>
    /// The point towards which a projectile's body is turned, over the course of the flight: curveZ is
    /// its share of the way to the target, curveY and curveX move it up and along x. They don't move the projectile.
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

    /// <summary>Cuts the trails off. Called once, shortly before the effect's object is put away for its next use.</summary>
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

    /// <summary>Leaves one or more of the variants showing, at random: each turn hides one of them, and then shows any one.</summary>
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
