namespace Nerrin.Engine;

/// <summary>
/// Ties the body on its object to another body at one point, as a shoulder ties an arm. The body can turn about the axis and swing away from it,
/// within limits in degrees.
/// </summary>
public sealed class CharacterJoint : Component
{
    public RigidBody? ConnectedBody;
    /// <summary>The point of the joint on this object, and on the other one.</summary>
    public Vector3 Anchor, ConnectedAnchor;
    public Vector3 Axis = Vector3.UnitX, SwingAxis = Vector3.UnitY;
    public float LowTwistLimit = -20, HighTwistLimit = 70, Swing1Limit = 40, Swing2Limit = 40;

    internal Jitter2.Dynamics.Constraints.Constraint[] Parts = [];

    public override void OnEnable() => Bodies.Joints.Add(this);
    public override void OnDisable() => Bodies.Remove(this);
}
