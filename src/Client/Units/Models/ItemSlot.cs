namespace JqClient.Weapon;

/// <summary>Sits on the top object of a weapon, a bag or another part that hangs on a model.</summary>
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
