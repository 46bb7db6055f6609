using JqClient.Move;

namespace Mox;

/// <summary>The game's motor: walking is the unit's own step, so only forced moves and turning are left to it.</summary>
public partial class FreeMovementMotor : BaseFreeMovementMotor
{
    [NotData] public BaseUnit baseunit = null!;
}
