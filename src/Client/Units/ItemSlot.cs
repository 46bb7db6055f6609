namespace JqClient.Weapon;

/// <summary>On top of a weapon, a bag or another part that hangs on a model.</summary>
public class ItemSlot : Component
{
    public AnimationPlayer? Action;
    public Transform? ShootPoint;
    public List<Renderer> RenderList = [];

    public void PlayAction(string name) { if (Action.Alive() && Action[name] != null) Action.CrossFade(name); }
    public void StopAction(string name) { if (Action.Alive() && Action[name] != null) Action.Stop(name); }
    public void PreStart() { }
    public void End() { }
}
