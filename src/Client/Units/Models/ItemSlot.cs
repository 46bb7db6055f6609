namespace JqClient.Weapon;

/// <summary>The component on a weapon, a bag or another thing that a model carries. It names the thing's renderers and animations.</summary>
public class ItemSlot : Component
{
    public AnimationPlayer? Action;
    public Transform? ShootPoint;
    public List<Renderer> RenderList = [];

    public void PlayAction(string name) => Action.OrNull()?.CrossFade(name);
    public void StopAction(string name) => Action.OrNull()?.Stop(name);
    public void PreStart() { }
    public void End() { }
}
