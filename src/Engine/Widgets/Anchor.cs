namespace Nerrin.Engine;

/// <summary>Pins its object to the screen's centre, an edge or a corner when it wakes and when the window changes.</summary>
public sealed class Anchor : Component
{
    public Side Side;
    /// <summary>In UI units, inwards from the right and the top as negative numbers.</summary>
    public Vector2 Offset;

    public override void OnEnable() => UpdateNow();

    /// <summary>Works on inactive objects too; a disabled anchor leaves its object alone.</summary>
    public void UpdateNow()
    {
        if (!Enabled || UIRoot.Of(this) is not { } root) return;
        var at = root.Center + Side.Direction() * new Vector2(root.ActiveWidth, root.ActiveHeight) / 2 + Offset;
        Transform.Position = new Vector3(at, Transform.Position.Z);
    }
}
