namespace Mox.Effect;

/// <summary>A glowing copy of the player's hero that acts out being hurt, while the hero himself carries on.</summary>
public class HurtAnimationeEffect
{
    internal const uint HurtAction = 6006;
    const string ShinePath = "Res/Material/EffectMaterial/hurtShineMat.mat";

    /// <summary>The copy, with the game times at which it appears and disappears.</summary>
    public record struct EffectTarget(double startTime, double endTime, float totalTime, SceneObject? target);

    public EffectTarget eft;
    public bool initComplete;
    Material? hurtMat;
    BaseUnit? unit;
    AnimationPlayer? ani;
    TimedLock spacing;
    bool destroyed;

    /// <summary>Seconds until a glowing copy may appear again. Setting a value can only prolong this wait.</summary>
    public float hurtAnimationEffectTime { get => spacing.Left; set => spacing.Extend(value); }

    public IEnumerator Init(BaseUnit unit)
    {
        var load = ResourceMgr.Instance.Load<Material>(ShinePath);
        yield return load;
        if (destroyed) yield break;
        hurtMat = load.Resource as Material;
        if (hurtMat == null) LogUtils.Error($"there is no material '{ShinePath}'");
        this.unit = unit;
        initComplete = true;
    }

    public void StartEffect(float time, float interval)
    {
        if (!initComplete || hurtMat == null || spacing.Running || unit?.ModelBox.OrNull() is not { } model) return;
        hurtAnimationEffectTime = interval;
        var copy = eft.target.OrNull() ?? Copy(model, unit.MainRenderers, hurtMat);
        (copy.Transform.Position, copy.Transform.Rotation) = (model.Transform.Position, model.Transform.Rotation);
        copy.SetActive(true);
        if (ani != null && unit.AnimationControl.GetAnimationData(HurtAction)?.GetAnimClipName() is { Length: > 0 } clip)
        {
            ani.StopAll();
            ani.Play(clip);
        }
        var now = Clock.Time;
        eft = new EffectTarget(now, now + time, time, copy);
    }

    /// <summary>
    /// Copies only the model, and keeps the copy inactive until everything but its looks has been removed. A copy of the whole unit would start to
    /// walk and think.
    /// </summary>
    SceneObject Copy(SceneObject model, List<Renderer> body, Material shine)
    {
        var copy = model.CloneAsleep();
        copy.Name = "hurt afterimage";
        ani = copy.GetComponent<Mox.Share.ModelSlot>()?.action;
        ani?.PlayAutomatically = false;
        foreach (var part in copy.GetComponentsInChildren<Component>(includeInactive: true))
        {
            if (part is Renderer skin && body.Exists(own => own.Alive() && own.Name == skin.Name))
            {
                skin.Materials = [shine.Clone()];
                skin.CastsShadow = false;
            }
            else if (part != ani) part.Enabled = false;
        }
        return copy;
    }

    public void OnUpdate()
    {
        if (eft.endTime <= Clock.Time) eft.target.OrNull()?.SetActive(false);
    }

    public void Destroy()
    {
        (unit, hurtMat, destroyed) = (null, null, true);
        eft.target.OrNull()?.Destroy();
    }
}
