namespace Mox.Share;

public enum BreakableType { Normal = 0, Explosion = 1 }

/// <summary>An object in the scene that can be broken. Its pieces fall, lie on the ground for a while, and fade.</summary>
public sealed class BreakableObjects : Component
{
    public int Life = 3;
    public int[]? brokenEffects, hitEffects;
    public bool broken;
    /// <summary>How the object breaks. If it explodes, it throws its own pieces with the force ExpPower.</summary>
    public BreakableType Type;
    public float ExpPower = 300;
    public string shakeCamrea = "";
    [NotData] public ModelSlot? slot;
    public AnimationPlayer? bAnimation;
    /// <summary>For testing the object: setting this breaks it in the next frame.</summary>
    public bool TestBreakInArtProject;
    public ZrTool.BreakableObjectsEvent? breakableEvent;
    /// <summary>
    /// In seconds: the time from the break until the object is removed, the time until its pieces stop moving, and how long they take to fade at the
    /// end.
    /// </summary>
    public float remainLife = 20, stopTime = 4, disappear = 3;

    /// <summary>Whether the pieces already have their physics, and only have to be released.</summary>
    public bool TestInArtProject { get; set; }

    static readonly List<BreakableObjects> all = [];
    bool switchShader, frozen;

    /// <summary>The objects that can still be broken.</summary>
    internal static IEnumerable<BreakableObjects> Whole => all.Where(static thing => !thing.broken);

    public override void OnEnable() => all.Add(this);
    public override void OnDisable() => all.Remove(this);

    public override void Start()
    {
        Object.Tag = "HitBox";
        slot = GetComponent<ModelSlot>();
        // Until the object breaks, its pieces have no physics, only a record from which the physics is restored.
        if (!TestInArtProject) ColliderSlotUtils.ColliderSlotInitRootForResProject(Transform);
        SetChildColliderEnable(false);
        if (slot is not { rendererList.Count: > 0 }) LogUtils.Error($"{this} needs a ModelSlot that lists its renderers");
    }

    public void Damage(uint damage)
    {
        Life = (int)Math.Max(int.MinValue, Life - damage);
        if (Life >= 1)
        {
            Play(hitEffects);
            return;
        }
        BrokenObj();
        GetComponent<Collider>()?.Enabled = false;
    }

    public void BrokenObj()
    {
        if (broken) return;
        broken = true;
        Renderer.HideAllBehind(Object);
        LuaUtils.CallLuaClient("NoteBroken", Object.Path);
        bAnimation.OrNull()?.StopAll();
        if (TestInArtProject) OpenChildRigibody();
        else ColliderSlotUtils.OpenColliderSlotForDestroyable(Transform);
        GetComponent<Obstacle>()?.Clear();
        Play(brokenEffects);
        if (Type == BreakableType.Explosion) Explosion();
        if (breakableEvent.Alive()) LogUtils.Debug("AskDestroyBreakableObjects", breakableEvent.BreakableObjectsId);
    }

    /// <summary>Call this when the place has been reloaded, if the object had already been broken.</summary>
    public void Remove()
    {
        broken = true;
        GetComponent<Obstacle>()?.Clear();
        Object.Destroy();
    }

    void Play(int[]? effects)
    {
        foreach (var id in effects ?? []) EffectMgr.Instance.PlayEffects((uint)id, Vector3.Zero, Transform);
    }

    public void OpenChildRigibody()
    {
        SetChildColliderEnable(true);
        foreach (var piece in Object.GetComponentsInChildren<RigidBody>()) (piece.IsKinematic, piece.UseGravity) = (false, true);
    }

    public void Explosion()
    {
        var size = GetComponent<Collider>()?.Bounds.Size ?? Vector3.One;
        var center = slot?.explodePoint.OrNull()?.Position;
        foreach (var piece in Object.GetComponentsInChildren<RigidBody>())
        {
            var shape = piece.GetComponent<Collider>();
            if (shape is { Enabled: false }) continue;
            center ??= shape?.Bounds.Center ?? piece.Transform.Position;
            piece.AddExplosion(ExpPower * Clock.FixedDelta, center.Value, Math.Max(size.X, Math.Max(size.Y, size.Z)));
        }
    }

    public override void FrameStep()
    {
        if (TestBreakInArtProject) BrokenObj();
        if (!broken || slot == null) return;
        remainLife -= Clock.Delta;
        stopTime -= Clock.Delta;
        if (remainLife < disappear)
        {
            if (!switchShader) SwitchToAlphaShader();
            foreach (var renderer in slot.rendererList) SetAlpha(renderer, disappear > 0 ? Math.Max(0, remainLife / disappear) : 0);
        }
        if (stopTime <= 0 && !frozen)
        {
            frozen = true;
            foreach (var piece in Object.GetComponentsInChildren<RigidBody>()) (piece.IsKinematic, piece.UseGravity) = (true, false);
        }
        if (remainLife <= 0) Object.Destroy();
    }

    List<Renderer> Renderers => slot?.rendererList.FindAll(renderer => renderer.Alive()) ?? [];

    public void SwitchToAlphaShader()
    {
        switchShader = true;
        foreach (var renderer in Renderers)
        {
            renderer.CastsShadow = false;
            renderer.Materials = Array.ConvertAll(renderer.SharedMaterials, material => TransparentMaterials.Make(material.Clone()));
        }
    }

    public void SetAlpha(Renderer? renderer, float alpha)
    {
        if (!renderer.Alive() || renderer.Materials is not [var first, ..]) return;
        first.Color = first.Color.WithAlpha(alpha);
        renderer.CastsShadow = renderer.ReceivesShadow = false;
    }

    /// <summary>Switches the colliders of the pieces. The collider of the whole object stays as it is.</summary>
    public void SetChildColliderEnable(bool enable)
    {
        foreach (var shape in Object.GetComponentsInChildren<Collider>())
            if (shape.Object != Object) shape.Enabled = enable;
    }

    public void DestroyCollider()
    {
        foreach (var renderer in Renderers)
        {
            renderer.GetComponent<RigidBody>()?.Destroy();
            renderer.GetComponent<Collider>()?.Destroy();
        }
    }

    public void SwitchShader(string shader)
    {
        foreach (var renderer in Renderers)
            if (renderer.Materials is [var first, ..]) first.Shader = shader;
    }
}
