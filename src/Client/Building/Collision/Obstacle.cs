using ScopeType = Mox.Manager.Collision.CollisionStaticElementBase.ScopeType;

namespace Mox.Manager.Collision;

/// <summary>
/// Scenery that nobody can walk through: a circle around its object, or a rectangle that is turned with the object.
/// Sizes are in metres, whatever the object's scale. The obstacle stays until the scene is left.
/// </summary>
public sealed class Obstacle : Component
{
    /// <summary>Added to the numbers of scenery, to keep them apart from those of pieces, furniture and resources.</summary>
    const ulong Scenery = 2UL << 32;

    public float Radius;
    /// <summary>Width and depth of the rectangle, which is used when there is no radius.</summary>
    public Vector2 Size;

    bool isCleared;

    internal bool Blocks => !isCleared;

    public override void Start() => Block(!isCleared);

    public void Block(bool blocks)
    {
        isCleared = !blocks;
        CollisionManager.Instance.RemoveStaticElement(Scenery | (uint)InstanceId);
        if (isCleared) return;
        var (shape, at) = (Radius > 0 ? ScopeType.Circle : ScopeType.Rectangle, Transform.Position);
        CollisionManager.Instance.AddStaticElement(Scenery | (uint)InstanceId, (int)shape, at.X, at.Z, offsetX: 0, offsetZ: 0,
            Size.X, Size.Y, Radius, (int)MathF.Round(Transform.EulerAngles.Y), disL: 0, disR: 0, haveDoor: false);
    }

    public void Clear() => Block(false);
}
