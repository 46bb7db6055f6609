namespace Mox.Manager;

/// <summary>Who is marching, and whether they run, walk or ride.</summary>
public enum WorldMoveLineType
{
    None = 0,
    WorldMoveLineTypeRun = 1,
    WorldMoveLineTypeWalk = 2,
    OtherWorldMoveLineTypeRun = 3,
    OtherWorldMoveLineTypeWalk = 4,
    WorldMoveLineTypeLoginAct = 5,
    WorldMoveLineTypeZombie = 6,
    WorldMoveLineTypeMotor = 7,
    OtherWorldMoveLineTypeMotor = 8,
}
