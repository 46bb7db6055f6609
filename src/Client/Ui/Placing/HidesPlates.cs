namespace Mox.GUI.HUD;

/// <summary>Marks something that the names and health bars of units mustn't cover, such as the ring over a crate. They hide instead.</summary>
public sealed class HidesPlates : Component
{
    static readonly HashSet<HidesPlates> shown = [];

    public override void OnEnable() => shown.Add(this);
    public override void OnDisable() => shown.Remove(this);

    internal static bool IsCoveredBy(ScreenArea plate)
    {
        foreach (var thing in shown) if (ScreenArea.OfVisible(thing.Object) is { } area && plate.Meets(area)) return true;
        return false;
    }
}
