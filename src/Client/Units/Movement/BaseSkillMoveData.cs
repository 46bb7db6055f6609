namespace JqClient.Move;

/// <summary>A forced move of a unit: a push, a pull, a fall.</summary>
public class BaseSkillMoveData(ulong moveEntityId)
{
    public const uint Arc = 2, Straight = 3, Staged = 5;

    public ulong MoveEntityId = moveEntityId;
    public Vector3 StartPos, EndPos;
    /// <summary>In seconds: the delay before the move starts, how long it takes, and how long it has been running.</summary>
    public float DelayTime, AllTime, MoveTime, MoveEndTime;
    /// <summary>How far an arc rises above the straight line.</summary>
    public float HitHeight;
    /// <summary>
    /// How the unit moves: 2 in an arc, 3 in a straight line, 5 in stages. With any other number, the unit stands still and the move never ends.
    /// </summary>
    public uint Type;
    public float ConfigSpeed;
    public Vector3 Speed;
    public float FloatMoveTime, FloatMoveX, FloatMovey;
    public Vector3 moveDirection;
    public ulong imprisonUnitId;
    public bool ignoreEnterDeadInComplete, forceMoveInDead;
    public float[]? moveOtherData;

    public override string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"moveEntityId {MoveEntityId} EndPos x {EndPos.X} y {EndPos.Y} z {EndPos.Z} StartPos x {StartPos.X} y {StartPos.Y} z {StartPos.Z}"
        + $" HitHeight {HitHeight} Type {Type} AllTime {AllTime} DelayTime {DelayTime} MoveDirection {moveDirection} MoveTime {MoveTime}"
        + $" isImprison={imprisonUnitId} ignoreEnterDeadInComplete={ignoreEnterDeadInComplete} forceMoveInDead={forceMoveInDead}"
        + $" time {Clock.Time}");
}
