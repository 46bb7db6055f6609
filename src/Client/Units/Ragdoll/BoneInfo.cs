namespace JqClient.ColliderSlot;

/// <summary>An artist's notes on one bone of a ragdoll. Model files may contain such notes, but the client doesn't use them.</summary>
public sealed class BoneInfo
{
    public string? name;
    public Transform? anchor;
    public CharacterJoint? joint;
    public BoneInfo? parent;
    public float minLimit, maxLimit, swingLimit;
    public Vector3 axis, normalAxis;
    public float radiusScale;
    public Type? colliderType;
    public List<object> children = [];
    public float density, summedMass;
}

/// <summary>What <see cref="BoneInfo"/> describes, as a component of the bone.</summary>
public sealed class BoneInfoItem : Component
{
    public new string? Name;
    public Transform? Anchor;
    public CharacterJoint? Joint;
    public BoneInfo? Parent;
    public float MinLimit, MaxLimit, SwingLimit;
    public Vector3 Axis, NormalAxis;
    public float RadiusScale;
    public Type? ColliderType;
    public List<object> Children = [];
    public float Density, SummedMass;
}
