namespace JqClient;

// Where the unit stands and where it looks.
public partial class Unit
{
    public virtual Vector3 LocalPosition
    {
        get => PlayerObj.LocalPosition;
        set => PlayerObj.LocalPosition = value;
    }

    public Vector3 Position { get => LocalPosition; set => LocalPosition = value; }
    public Zr.Game.Vector3 ZrPosition { get => LocalPosition; set => LocalPosition = value; }

    /// <summary>The angles in the world, in spite of the name.</summary>
    public Vector3 LocalEulerAngles { get => PlayerObj.EulerAngles; set => PlayerObj.EulerAngles = value; }
    public Vector3 Forward => PlayerObj.Forward;
    public Vector3 Up => PlayerObj.Up;

    public Quaternion LocalRotation
    {
        get => PlayerObj.OrNull()?.LocalRotation ?? Quaternion.Identity;
        set { if (PlayerObj.Alive()) PlayerObj.LocalRotation = value; }
    }

    /// <summary>The heading the unit turns to; writing it does not turn the body at once.</summary>
    public float FacingDirection
    {
        get => Headings.Of(Motor.FacingDirection);
        set => Motor.FacingDirection = Angles.Direction(value);
    }

    public void SetFacing(Vector3 euler)
    {
        Motor.FacingDirection = Angles.Direction(euler.Y);
        PlayerObj.EulerAngles = euler;
    }

    public void SetFacing(float y) => SetFacing(new Vector3(0, y, 0));

    /// <summary>Called after the unit has been turned by a correction; nothing needs it yet.</summary>
    public void checkPlayRotationAction(Vector3 facing) { }
}

/// <summary>Headings in degrees: 0 along +z, 90 along +x.</summary>
static class Headings
{
    public static float Of(Vector3 direction) => MathF.Atan2(direction.X, direction.Z) * Angles.ToDegrees;

    /// <summary>The turn from one direction to another, -180 to 180; 0 where they agree to two decimals or one is zero.</summary>
    public static float Turn(Vector3 from, Vector3 to)
    {
        if (to == Vector3.Zero || Vector3.Round(from * 100) == Vector3.Round(to * 100)) return 0;
        var turn = Of(to) - Of(from);
        return turn > 180 ? turn - 360 : turn < -180 ? turn + 360 : turn;
    }
}
