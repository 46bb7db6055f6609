using Mox.Loot;

namespace Mox.Engine;

/// <summary>An effect or dropped loot that is added while the scene is running, and is hidden while it is far away.</summary>
abstract class LODDataChunk(List<Renderer> renderers)
{
    public bool IsVisible
    {
        get;
        private set
        {
            if (field == value) return;
            field = value;
            ChangeVisibleState();
        }
    } = true;

    public abstract object Data { get; }
    public abstract SceneObject? targetObject { get; }

    public abstract void UpdateVisibility();
    public void ResetVisibility() => IsVisible = true;

    protected void UpdateVisibility(Vector3 point) => IsVisible = LODMgr.Instance.IsNear(point);

    protected virtual void ChangeVisibleState()
    {
        foreach (var renderer in renderers) renderer.OrNull()?.Enabled = IsVisible;
    }

    internal static void Run(ParticleSystem? particles, bool on)
    {
        if (!particles.Alive() || !particles.Object.ActiveInHierarchy) return;
        if (on) particles.Play();
        else particles.Stop();
    }
}

sealed class EffectDataChunk(EffectData data) : LODDataChunk(data.moveTarget!.GetComponentsInChildren<Renderer>())
{
    public override object Data => data;
    public override SceneObject? targetObject => data.moveTarget;

    public override void UpdateVisibility() => UpdateVisibility(data.LocalPosition);

    protected override void ChangeVisibleState()
    {
        base.ChangeVisibleState();
        foreach (var particles in data.ChildParticle ?? []) Run(particles, IsVisible);
    }
}

sealed class LootDataChunk(DroppedItem item) : LODDataChunk(item.Object.GetComponentsInChildren<Renderer>(includeInactive: true))
{
    readonly List<ParticleSystem> particles = item.Object.GetComponentsInChildren<ParticleSystem>(includeInactive: true);
    readonly List<Tweener> tweenerList = item.Object.GetComponentsInChildren<Tweener>(includeInactive: true).FindAll(tween => tween.Style != TweenStyle.Once);

    public override object Data => item;
    public override SceneObject? targetObject => item.OrNull()?.Object;

    public override void UpdateVisibility() => UpdateVisibility(item.loot.Position);

    protected override void ChangeVisibleState()
    {
        base.ChangeVisibleState();
        foreach (var tween in tweenerList) tween.OrNull()?.Enabled = IsVisible;
        foreach (var system in particles) Run(system, IsVisible);
    }
}
