namespace JqClient.Move;

/// <summary>Turns a unit's body to where it should face, and carries out forced moves such as a knock-back.</summary>
public partial class BaseFreeMovementMotor : Component
{
    public const float UsualTurningSmoothing = 8;

    [NotData] public Transform tr = null!;
    [NotData] public Unit unit = null!;
    /// <summary>The direction to turn to while <see cref="FacingDirection"/> is zero.</summary>
    [NotData] public Vector3 movementDirection;
    public float walkingSpeed = 5, walkingSnappyness = 50;
    /// <summary>The share of the remaining angle that is covered per second.</summary>
    public float turningSmoothing = UsualTurningSmoothing;
    [NotData] public float speedX, speedY, speedZ;
    public float vAcc = -20;

    protected Accelerate? AccelerateControl;

    [NotData] public Vector3 FacingDirection { get; set; }
    [NotData] public BaseSkillMoveData? MoveData { get; set; }

    /// <summary>Called in every frame, for types of motors that walk by themselves.</summary>
    protected virtual void BaseMove(float deltaTime) { }
    protected virtual void MoveComplete() { }
    protected virtual void ComeDown() => unit.LocalPosition = unit.LocalPosition with { Y = 0 };

    public void OnUpdate(float deltaTime)
    {
        movePositionForTime(deltaTime);
        if (unit == null) return;
        BaseMove(deltaTime);
        if (ForceRotationSpeed != 0) StepForcedRotation(deltaTime);
        else if (unit.clientState.CanRotation) Turn(deltaTime);
    }

    /// <summary>
    /// Starts a forced move. Null ends the current one, and a unit in the air then comes down where it is. A dead unit is moved only if the move
    /// explicitly allows it.
    /// </summary>
    public void SetMoveData(BaseSkillMoveData? newdata)
    {
        if (unit.IsDead && newdata is not { forceMoveInDead: true }) return;
        if (newdata == null && MoveData != null) ComeDown();
        MoveData = newdata;
        if (newdata == null) unit.ClearAllMoveDelay();
        else AccelerateControl = null;
    }

    void movePositionForTime(float deltaTime)
    {
        if (MoveData is not { Type: BaseSkillMoveData.Arc or BaseSkillMoveData.Straight } move) return;
        move.MoveTime += deltaTime;
        if (move.MoveTime >= move.AllTime)
        {
            MoveComplete();
            return;
        }
        var (old, now) = (unit.LocalPosition, PlaceAt(move, move.MoveTime / move.AllTime));
        unit.LocalPosition = now;
        unit.OnProbe(false, old, now);
    }

    Vector3 PlaceAt(BaseSkillMoveData move, float share)
    {
        if (move.Type == BaseSkillMoveData.Straight) return Vector3.Lerp(move.StartPos, move.EndPos, share);
        AccelerateControl ??= new Accelerate(move.StartPos, move.EndPos, move.HitHeight, Accelerate.PeakAtHeight);
        return AccelerateControl.getPos(share);
    }

    void Turn(float deltaTime)
    {
        var target = FacingDirection != Vector3.Zero ? FacingDirection : movementDirection;
        if (target == Vector3.Zero || BaseUnitUtils.Round(tr.Forward, 2) == BaseUnitUtils.Round(target, 2)) return;
        var left = Angles.Turn(Angles.Heading(tr.Forward), Angles.Heading(target));
        // A long frame must not turn the body past the target.
        tr.Rotation = Angles.FromEuler(0, left * Math.Min(1, turningSmoothing * deltaTime), 0) * tr.Rotation;
    }

    public float GetNextSpeedY(float deltaTime) => speedY + vAcc * deltaTime;

    public Vector3 GetMoveIncremental(float deltaTime) =>
        new Vector3(movementDirection.X * walkingSpeed, vAcc * deltaTime * 0.5f - 10, walkingSpeed * movementDirection.Z) * deltaTime;
}
