using JqClient.Move;

namespace Mox
{
    /// <summary>The game's motor. Units walk in their own step, so the motor only handles forced moves and turning.</summary>
    public partial class FreeMovementMotor : BaseFreeMovementMotor
    {
        [NotData] public BaseUnit baseunit = null!;

        /// <summary>Puts the unit exactly where its forced move should end. A unit that was killed in the air falls dead where it lands.</summary>
        protected override void MoveComplete()
        {
            if (MoveData is not { } move) return;
            unit.LocalPosition = move.EndPos;
            // The unit must not walk back to where it was pushed from.
            baseunit.ForceStopUnitMove();
            // The server doesn't know where the push has taken the player's hero, so the client reports it.
            if (baseunit.State.IsMe && Data.IsInPvpRaid) baseunit.TellPlace();
            unit.OnProbe(false, move.EndPos, move.EndPos);
            MoveData = null;
            AccelerateControl = null;
            if (unit.IsDead && !move.ignoreEnterDeadInComplete) baseunit.State.EnterDead(false);
            unit.clientState.TeleportTrigger = false;
        }

        /// <summary>A unit may begin a blow before it has landed. It strikes from the ground, and is seen falling there.</summary>
        protected override void ComeDown()
        {
            const float Fall = 0.25f;
            if (unit.LocalPosition.Y > 0) baseunit.LeaveModelBehind(Fall);
            base.ComeDown();
        }
    }
}

namespace Mox.Move
{
    public class SkillMoveData(ulong moveEntityId) : BaseSkillMoveData(moveEntityId);
}
