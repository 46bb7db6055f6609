namespace JqClient;

public partial class Unit
{
    public virtual Vector3 LocalPosition
    {
        get => PlayerObj.LocalPosition;
        set => PlayerObj.LocalPosition = value;
    }

    public Vector3 Position { get => LocalPosition; set => LocalPosition = value; }
    public Zr.Game.Vector3 ZrPosition { get => LocalPosition; set => LocalPosition = value; }

    /// <summary>The unit's angles in the world, despite the name.</summary>
    public Vector3 LocalEulerAngles { get => PlayerObj.EulerAngles; set => PlayerObj.EulerAngles = value; }
    public Vector3 Forward => PlayerObj.Forward;
    public Vector3 Up => PlayerObj.Up;

    public Quaternion LocalRotation
    {
        get => PlayerObj.OrNull()?.LocalRotation ?? Quaternion.Identity;
        set { if (PlayerObj.Alive()) PlayerObj.LocalRotation = value; }
    }

    /// <summary>The heading that the unit is turning to. The body gets there over the next frames, not at once.</summary>
    public float FacingDirection
    {
        get => Angles.Heading(Motor.FacingDirection);
        set => Motor.FacingDirection = Angles.Direction(value);
    }

    public void SetFacing(Vector3 euler)
    {
        Motor.FacingDirection = Angles.Direction(euler.Y);
        PlayerObj.EulerAngles = euler;
    }

    public void SetFacing(float y) => SetFacing(new Vector3(0, y, 0));

    public virtual bool SetPositionAndDirection(
        Zr.Game.Vector3 pos, float direction, float moveTime, bool forceSetPos, bool forceSetDirection, int navType) => false;

    public virtual bool SetPositionAndDirection(
        Zr.Game.Vector3 pos, float direction, bool forceSetPos, bool forceSetDirection, int navType) => false;

    /// <summary>Called after a correction has turned the unit; nothing needs it yet.</summary>
    public void checkPlayRotationAction(Vector3 facing) { }
}
