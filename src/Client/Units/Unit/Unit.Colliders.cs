namespace JqClient;

// The colliders by which hits, taps and effects find the unit.
public partial class Unit
{
    public CapsuleCollider HitCollider;
    /// <summary>A larger shape to interact with, for models that ask for one.</summary>
    public CapsuleCollider? interactiveCollider;
    /// <summary>Whether the unit's colliders should be on. A skill may switch them for a while without changing this.</summary>
    public bool colliderEnable;

    /// <summary>Whether automatic aiming skips the unit. A unit without colliders of its own can be aimed at while an effect gives it one.</summary>
    public virtual bool IgnoreAutoFire =>
        !colliderEnable || ModelCfg is { IgnoreCollider: true } && !EffectList.Exists(static e => e.UserCollider.Alive());

    /// <summary>Switches the colliders, unless the server controls them.</summary>
    public void CheckHitCollider(bool enable, bool norecord)
    {
        if (baseClientData.ServerControlHitBox) return;
        if (!norecord) colliderEnable = enable;
        var own = enable && ModelCfg is not { IgnoreCollider: true };
        if (HitCollider.Alive()) HitCollider.Enabled = own;
        if (interactiveCollider.Alive()) interactiveCollider.Enabled = own;
        foreach (var effect in EffectList) effect.UserCollider.OrNull()?.Enabled = enable;
    }

    public void EnableCollider(bool enable, bool record) => CheckHitCollider(enable, record);

    /// <summary>Applies the collider setting in a skill's row: 1 switches them on, 2 off.</summary>
    public void setSkillEnableCollider(uint type)
    {
        if (type is 1 or 2) CheckHitCollider(enable: type == 1, norecord: true);
    }

    public void ResetSkillEnableCollider() => CheckHitCollider(colliderEnable, true);

    /// <summary>True hands the colliders to the server and switches them off; false takes them back and switches them on.</summary>
    public void ServerControlHitCollider(bool enable)
    {
        if (enable) CheckHitCollider(false, true);
        baseClientData.ServerControlHitBox = enable;
        if (!enable) CheckHitCollider(true, true);
    }

    /// <summary>Freezes a part of a dead body where it has fallen.</summary>
    public void CloseRagdollCollider(object? obj)
    {
        if (!IsDestroy && obj is RigidBody { IsDestroyed: false } body) body.FreezePosition = body.FreezeRotation = true;
    }
}
