namespace Nerrin.Engine;

/// <summary>Pins its object to the screen's centre, an edge or a corner when the object wakes and when the window changes.</summary>
public sealed class Anchor : Component
{
    public Side Side;
    /// <summary>The object's offset from that point, in UI units. At the right and the top, negative numbers point inwards.</summary>
    public Vector2 Offset;

    public override void OnEnable() => UpdateNow();

    /// <summary>Moves the object into place, even if it is inactive. A disabled anchor does nothing.</summary>
    public void UpdateNow()
    {
        if (!Enabled || UIRoot.Of(this) is not { } root) return;
        var at = root.Center + Side.Direction() * new Vector2(root.ActiveWidth, root.ActiveHeight) / 2 + Offset;
        Transform.Position = new Vector3(at, Transform.Position.Z);
    }
}
