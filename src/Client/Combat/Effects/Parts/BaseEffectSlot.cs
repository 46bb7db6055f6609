using JqClient.Engine.Plugin;

namespace JqClient.Effect;

/// <summary>On top of an effect's template: tells which of its parts play which role. Any of them may be left out.</summary>
public partial class BaseEffectSlot : Component, IJqBehaviour
{
    /// <summary>The effect that the template shows at present.</summary>
    [NotData] public EffectData effectData = null!;
    public Transform?[] BoneList = [];
    /// <summary>What carries trails; a projectile's bodies; variants, of which chance shows some; shadows on the ground.</summary>
    public SceneObject?[] trailer = [], bullet = [], randomShow = [], shadow = [];
    /// <summary>Bodies shrink to nothing at the end, for the fade-in to grow them again.</summary>
    public bool bulletNeedScale;
    /// <summary>A beam, one metre long along z, that is stretched by the way flown.</summary>
    public SceneObject? scaleFromStartPt;
    /// <summary>These follow the direction of flight; and these the record's size.</summary>
    public ParticleSystem?[] fixParticleStartRotation = [], fixParticleScale = [];
    /// <summary>Over the flight: offsets upward and along x, and the share of the way. They bend where a body looks.</summary>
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

    /// <summary>Cuts the trails, shortly before the carrier is put away.</summary>
    public virtual void OnLateUpdate(float deltaTime)
    {
        foreach (var trail in Trails) (trail.Time, trail.Enabled, effectData.ResetTrail) = (-1, false, true);
    }

    /// <summary>Makes the template ready for its next use.</summary>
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

    /// <summary>Each variant is hidden and draws one to show, so several may show.</summary>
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
