namespace JqClient.Move;

/// <summary>Turns a unit's body toward where it should look, and carries out forced moves. Walking is the unit's own business.</summary>
public partial class BaseFreeMovementMotor : Component
{
    [NotData] public Transform tr = null!;
    [NotData] public Unit unit = null!;
    [NotData] public Vector3 FacingDirection { get; set; }
    public float turningSmoothing = 8;
}
