namespace JqClient.Weapon;

/// <summary>The component on a weapon, a bag or anything else that a model carries. It knows the object's renderers and animations.</summary>
public class ItemSlot : Component
{
    public AnimationPlayer? Action;
    public Transform? ShootPoint;
    /// <summary>
    /// All meshes of the object. They are found automatically, since one that was left out would count as a wall in front of the hero and bring up
    /// his outline.
    /// </summary>
    [NotData] public List<Renderer> RenderList = [];

    public override void Awake() =>
        RenderList = Object.GetComponentsInChildren<Renderer>(includeInactive: true).FindAll(renderer => renderer is MeshRenderer or SkinnedRenderer);

    public void PlayAction(string name) => Action.OrNull()?.CrossFade(name);
    public void StopAction(string name) => Action.OrNull()?.Stop(name);
    public void PreStart() { }
    public void End() { }
}
