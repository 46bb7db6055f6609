namespace JqClient.ColliderSlot;

// What a bone's physics was or will be. The pieces themselves exist only while a body falls or an object breaks.

public sealed class BoxColliderSlot : Component
{
    public Vector3 Center, Size;
}

public sealed class CapsuleColliderSlot : Component
{
    public Vector3 Center;
    public float Radius, Height;
    /// <summary>The long axis: 0 x, 1 y, 2 z.</summary>
    public int Direction;
}

public sealed class SphereColliderSlot : Component
{
    public Vector3 Center;
    public float Radius;
}

public sealed class RigidBodySlot : Component
{
    public float Mass, Drag, AngularDrag;
}

public sealed class CharacterJointSlot : Component
{
    /// <summary>The object whose body the joint ties to.</summary>
    public SceneObject? ConnectedBody;
    public Vector3 ConnectedAnchor, Anchor, Axis, SwingAxis;
    public float LowTwistLimit, HighTwistLimit, Swing1Limit, Swing2Limit;
}

/// <summary>The limbs of a model, for a ragdoll to be made of them.</summary>
public sealed class RagdollSlot : Component
{
    public Transform? root, leftHips, leftKnee, leftFoot, rightHips, rightKnee, rightFoot;
    public Transform? leftArm, leftElbow, rightArm, rightElbow, middleSpine, head;
    /// <summary>Parts may come off.</summary>
    public bool useBreak;
    public float totalMass = 20, strength;
}
