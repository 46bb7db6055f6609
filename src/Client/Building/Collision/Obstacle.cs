using ScopeType = Mox.Manager.Collision.CollisionStaticElementBase.ScopeType;

namespace Mox.Manager.Collision;

/// <summary>
/// Scenery that nobody walks through: a circle around its object, or a rectangle that is turned with it.
/// In metres, whatever the object's scale. It stays until the scene is cleared.
/// </summary>
public sealed class Obstacle : Component
{
    /// <summary>Keeps its key apart from those of pieces, furniture and resources.</summary>
    const ulong Scenery = 2UL << 32;

    public float Radius;
    /// <summary>Width and depth; taken when there is no radius.</summary>
    public Vector2 Size;

    bool isCleared;

    public override void Start() => Block(!isCleared);

    /// <summary>For a door, which opens and shuts.</summary>
    public void Block(bool blocks)
    {
        isCleared = !blocks;
        CollisionManager.Instance.RemoveStaticElement(Scenery | (uint)InstanceId);
        if (isCleared) return;
        var (shape, at) = (Radius > 0 ? ScopeType.Circle : ScopeType.Rectangle, Transform.Position);
        CollisionManager.Instance.AddStaticElement(Scenery | (uint)InstanceId, (int)shape, at.X, at.Z, offsetX: 0, offsetZ: 0,
            Size.X, Size.Y, Radius, (int)MathF.Round(Transform.EulerAngles.Y), disL: 0, disR: 0, haveDoor: false);
    }

    /// <summary>It has been broken or carried off.</summary>
    public void Clear() => Block(false);
}
