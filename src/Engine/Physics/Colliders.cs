namespace Nerrin.Engine;

/// <summary>A shape by which others find an object. Its size follows the object's scale.</summary>
public abstract class Collider : Component
{
    /// <summary>Reports touches and stops nobody.</summary>
    public bool IsTrigger;
    public Vector3 Center;
}

public sealed class CapsuleCollider : Collider
{
    public float Radius = 0.5f, Height = 2;
    /// <summary>The long axis: 0 x, 1 y, 2 z.</summary>
    public int Direction = 1;
}

public sealed class BoxCollider : Collider
{
    public Vector3 Size = Vector3.One;
}

public sealed class SphereCollider : Collider
{
    public float Radius = 0.5f;
}
