namespace JqClient.ColliderSlot;

// The slots describe a bone's physics. The real pieces exist only while a body falls or an object breaks.

public sealed class BoxColliderSlot : Component
{
    public Vector3 Center, Size;
}

public sealed class CapsuleColliderSlot : Component
{
    public Vector3 Center;
    public float Radius, Height;
    /// <summary>The capsule's long axis: 0 x, 1 y, 2 z.</summary>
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
    /// <summary>The object that the joint connects this one to.</summary>
    public SceneObject? ConnectedBody;
    public Vector3 ConnectedAnchor, Anchor, Axis, SwingAxis;
    public float LowTwistLimit, HighTwistLimit, Swing1Limit, Swing2Limit;
}

/// <summary>Names the limbs of a model, so that a ragdoll can be made from them.</summary>
public sealed class RagdollSlot : Component
{
    public Transform? root, leftHips, leftKnee, leftFoot, rightHips, rightKnee, rightFoot;
    public Transform? leftArm, leftElbow, rightArm, rightElbow, middleSpine, head;
    /// <summary>Whether parts of the body may come off.</summary>
    public bool useBreak;
    public float totalMass = 20, strength;
}
