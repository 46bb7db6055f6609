namespace Mox.Effect;

/// <summary>Lets a dead unit's model fall: its bones become connected bodies, which get a push and are frozen after a while.</summary>
public sealed class RagdollController : Component
{
    const float ForceDelay = 0.05f;

    readonly TimerSlot closeRagdoll = new();
    readonly List<Transform> hitTrans = [];
    List<Transform> nodes = [];
    BaseUnitAnimation? playerAnimation;
    Transform? root;
    Vector3 addforce, addtorque;
    bool enabledNow;

    public bool UseBreak { get; set; }
    /// <summary>Whether the death action continues while the body falls.</summary>
    public bool playDeathAction;
    public ModelSlot? ModelSlot;

    public bool Ready() => root.Alive();

    public void Init()
    {
        playerAnimation = GetComponent<BaseUnitAnimation>();
        if (ModelSlot?.body is not { ChildCount: > 0 } body) return;
        root = body;
        nodes = ModelSlot.colliderInfo is { Count: > 0 } known ? known : FindNodes(body);
        CloseRagdoll();
        if (ModelSlot.DeadHitForceItem is { Length: > 0 } hit) hitTrans.AddRange(hit);
        else foreach (var bone in new[] { ModelSlot.root, ModelSlot.upbody }) if (bone != null) hitTrans.Add(bone);
    }

    List<Transform> FindNodes(Transform body)
    {
        var found = new List<Transform>();
        BaseUnitUtils.ForEach(body, node => { if (node != body && ColliderSlotUtils.IsPhysicsBone(node)) found.Add(node); });
        ColliderSlotUtils.Record(found);
        if (found.Count == 0 && Object.GetComponentInChildren<RagdollSlot>(includeInactive: true) is { } limbs)
            found = RagdollBuilder.Build(limbs);
        return found;
    }

    public bool RagdollEnable
    {
        get => enabledNow;
        set
        {
            if (value == enabledNow) return;
            enabledNow = value;
            if (value) OpenRagdoll();
            else CloseRagdoll();
            OpenOrCloseRigidBody(value);
        }
    }

    public void OpenRagdoll()
    {
        if (!Ready()) return;
        if (playerAnimation.Alive()) playerAnimation.Enabled = false;
        if (!playDeathAction && ModelSlot!.action is { } clips) clips.Enabled = false;
        closeRagdoll.Start(GameConfig.CloseRagdollTime, Freeze);
    }

    public void CloseRagdoll()
    {
        if (playerAnimation.Alive()) playerAnimation.Enabled = true;
        if (ModelSlot?.action is { } clips) clips.Enabled = true;
        enabledNow = false;
        closeRagdoll.Cancel();
    }

    public void OpenOrCloseRigidBody(bool enable) => ColliderSlotUtils.Enable(nodes, enable, LayerConstants.Ragdoll);

    void Freeze()
    {
        foreach (var node in nodes)
            if (node.Alive() && node.Object.GetComponent<RigidBody>() is { } body) body.FreezePosition = body.FreezeRotation = true;
    }

    /// <summary>Adds bones that the attack also hits and tears off.</summary>
    public void AddHitTrasforms(Transform?[]? ragdollBreakBones)
    {
        if (!UseBreak) return;
        foreach (var bone in ragdollBreakBones ?? [])
            if (bone != null) hitTrans.Add(bone);
    }

    /// <summary>Throws the body as soon as it has begun to fall.</summary>
    /// <param name="force">The speed given to the bones that were hit.</param>
    public void AddForce(Vector3 force, Vector3 torque)
    {
        (addforce, addtorque) = (force, torque);
        TimerMgr.Instance.Delay(ForceDelay, _ => Throw());
    }

    void Throw()
    {
        if (!Ready()) return;
        foreach (var bone in hitTrans)
        {
            if (!bone.Alive()) { LogUtils.Debug($"{ModelSlot!.Object}: the bone {bone} no longer exists"); continue; }
            // The bone that the model names may have no physics, so the nearest one that does is used.
            if (Nearest(bone) is not { } body)
            {
                LogUtils.Warn($"{ModelSlot!.Object}: the bone {bone} needs a collider and a rigid body to fall");
                continue;
            }
            body.Velocity = addforce;
            body.AddTorqueImpulse(addtorque);
            if (UseBreak && bone != ModelSlot!.root && bone != ModelSlot.upbody) bone.Object.GetComponent<CharacterJoint>()?.DestroyNow();
        }
    }

    RigidBody? Nearest(Transform bone) =>
        bone.Object.GetComponent<RigidBody>() ?? bone.Object.GetComponentInChildren<RigidBody>(includeInactive: true);

    /// <param name="p">The centre of the blast. If it is zero, the model's own point is used or, failing that, the unit's position.</param>
    public void AddExplosionForce(BaseUnit unit, Vector3 p)
    {
        if (p == Vector3.Zero) p = unit.CanUseRes && unit.ModelSlot?.explodePoint is { } point ? point.Position : unit.Position;
        AddExplosionForce(unit.ModelCfg?.DeadExplosionForce ?? 0, p);
        unit.DestroyList.AddRange(nodes);
    }

    public void AddExplosionForce(float force, Vector3 pt)
    {
        foreach (var node in nodes)
        {
            if (!node.Alive()) continue;
            node.SetParent(Data.DestroyLayer.Transform);
            if (node.Object.GetComponent<RigidBody>() is not { } body || node.Position == pt) continue;
            body.AddImpulse(Vector3.Normalize(node.Position - pt) * force, node.Position);
        }
    }

    /// <summary>Does nothing, but scripts of other worlds may call it.</summary>
    public void EnableCollider(bool enable) { }

    public override void OnDestroy() => closeRagdoll.Cancel();
}
