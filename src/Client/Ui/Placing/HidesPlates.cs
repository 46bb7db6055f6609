namespace Mox.GUI.HUD;

/// <summary>Marks something that the names and health bars of units mustn't cover, such as the ring over a crate. They hide instead.</summary>
public sealed class HidesPlates : Component
{
    internal static HashSet<HidesPlates> Shown { get; } = [];

    public override void OnEnable() => Shown.Add(this);
    public override void OnDisable() => Shown.Remove(this);
}
