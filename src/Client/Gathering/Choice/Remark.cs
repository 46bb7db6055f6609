using Mox.Manager;

namespace Mox.Gather;

/// <summary>Solid scenery that looks useful but isn't. If the player clicks it, or presses E beside it, a few words say so.</summary>
public sealed class Remark : Component
{
    /// <summary>The number of the text.</summary>
    public string text = "";

    /// <summary>The size comes from its obstacle, since its model may be merged with others for drawing.</summary>
    internal Clickable Look
    {
        get
        {
            var (height, radius) = Size;
            return new(Transform.Position, height, radius, () => GuiUtils.ShowNotice(text), OnlyTells: true)
            {
                // Scenery that is hidden because the hero stands behind it only answers a click right on it.
                Picture = Transform, CanBeMissed = GetComponent<AutoHide.AutoHideGroup>() is not { show: false },
            };
        }
    }

    (float Height, float Radius) Size
    {
        get
        {
            var scale = Transform.LocalScale.Y;
            if (GetComponent<CapsuleCollider>() is { } post) return ((post.Center.Y + post.Height / 2) * scale, post.Radius * scale);
            if (GetComponent<BoxCollider>() is { } box) return (box.Size.Y * scale, MathF.Sqrt(box.Size.X * box.Size.Z / MathF.PI) * scale);
            return (0, GetComponent<Manager.Collision.Obstacle>()?.Radius ?? GetComponent<Share.Sinkhole>()?.radius ?? 0);
        }
    }
}
