using JqClient.Move;

namespace Mox
{
    /// <summary>The game's motor. Units walk in their own step, so only forced moves and turning are left to it.</summary>
    public partial class FreeMovementMotor : BaseFreeMovementMotor
    {
        [NotData] public BaseUnit baseunit = null!;

        /// <summary>Puts the unit exactly at the end of its forced move. A unit that was killed in the air falls dead where it lands.</summary>
        protected override void MoveComplete()
        {
            if (MoveData is not { } move) return;
            unit.LocalPosition = move.EndPos;
            // The unit must not walk back to the place from which it was pushed.
            baseunit.ForceStopUnitMove();
            // The server doesn't know where the push has left the own hero, so he tells it.
            if (baseunit.State.IsMe && Data.IsInPvpRaid) baseunit.TellPlace();
            unit.OnProbe(false, move.EndPos, move.EndPos);
            MoveData = null;
            AccelerateControl = null;
            if (unit.IsDead && !move.ignoreEnterDeadInComplete) baseunit.State.EnterDead(false);
            unit.clientState.TeleportTrigger = false;
        }
    }
}

namespace Mox.Move
{
    public class SkillMoveData(ulong moveEntityId) : BaseSkillMoveData(moveEntityId);
}
