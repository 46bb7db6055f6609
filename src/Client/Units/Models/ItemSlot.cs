namespace JqClient.Weapon;

/// <summary>The component on a weapon, a bag or another thing that a model carries. It knows the thing's renderers and animations.</summary>
public class ItemSlot : Component
{
    public AnimationPlayer? Action;
    public Transform? ShootPoint;
    /// <summary>All meshes of the thing, found by itself: one that is left out looks like a wall in front of the hero, so that he shines through it.</summary>
    [NotData] public List<Renderer> RenderList = [];

    public override void Awake() =>
        RenderList = Object.GetComponentsInChildren<Renderer>(includeInactive: true).FindAll(renderer => renderer is MeshRenderer or SkinnedRenderer);

    public void PlayAction(string name) => Action.OrNull()?.CrossFade(name);
    public void StopAction(string name) => Action.OrNull()?.Stop(name);
    public void PreStart() { }
    public void End() { }
}
