namespace JqClient;

// By what hits, taps and effects find the unit.
public partial class Unit
{
    public CapsuleCollider HitCollider;
    /// <summary>For models that ask for a larger shape to interact with.</summary>
    public CapsuleCollider? interactiveCollider;
    /// <summary>The state the unit wants; a skill may switch the colliders for a while without changing it.</summary>
    public bool colliderEnable;

    /// <summary>Automatic aiming passes the unit over. An effect's collider makes a target also of one that has none of its own.</summary>
    public virtual bool IgnoreAutoFire =>
        !colliderEnable || ModelCfg is { IgnoreCollider: true } && !EffectList.Exists(static e => e.UserCollider.Alive());

    /// <summary>Does nothing while the server controls the hit box.</summary>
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

    /// <summary>For a skill: 1 on, 2 off.</summary>
    public void setSkillEnableCollider(uint type)
    {
        if (type is 1 or 2) CheckHitCollider(enable: type == 1, norecord: true);
    }

    public void ResetSkillEnableCollider() => CheckHitCollider(colliderEnable, true);

    /// <summary>Hands the colliders to the server, which leaves them off, or takes them back, which switches them on.</summary>
    public void ServerControlHitCollider(bool enable)
    {
        if (enable) CheckHitCollider(false, true);
        baseClientData.ServerControlHitBox = enable;
        if (!enable) CheckHitCollider(true, true);
    }

    /// <summary>Holds a fallen part where it lies.</summary>
    public void CloseRagdollCollider(object? obj)
    {
        if (!IsDestroy && obj is RigidBody { IsDestroyed: false } body) body.FreezePosition = body.FreezeRotation = true;
    }
}
