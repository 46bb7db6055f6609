using Mox.Manager;

namespace Mox.Gather;

/// <summary>Solid scenery that looks as if it were of use. Whoever clicks it, or presses E beside it, reads in a few words that it isn't.</summary>
public sealed class Remark : Component
{
    /// <summary>The number of the text.</summary>
    public string text = "";

    /// <summary>Its collider says how large it is, since its model may be drawn as one with others.</summary>
    internal Clickable Look
    {
        get
        {
            var (height, radius) = GetComponent<CapsuleCollider>() is { } post ? (post.Center.Y + post.Height / 2, post.Radius) : (0, 0);
            var scale = Transform.LocalScale.Y;
            return new(Transform.Position, height * scale, radius * scale, () => GuiUtils.ShowNotice(text), OnlyTells: true);
        }
    }
}
