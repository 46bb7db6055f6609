using JqClient.Move;

namespace Mox
{
    /// <summary>The game's motor: walking is the unit's own step, so only forced moves and turning are left to it.</summary>
    public partial class FreeMovementMotor : BaseFreeMovementMotor
    {
        [NotData] public BaseUnit baseunit = null!;

        /// <summary>Puts the unit exactly at the end. One killed in the air falls dead where he lands.</summary>
        protected override void MoveComplete()
        {
            if (MoveData is not { } move) return;
            unit.LocalPosition = move.EndPos;
            // Else he would walk back to where he was pushed from.
            baseunit.ForceStopUnitMove();
            // Only he knows where he has come to rest.
            if (baseunit.State.IsMe && GameDataMgr.Instance.IsInPvpRaid) baseunit.TellPlace();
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
    /// <summary>A forced move as the fight code fills it.</summary>
    public class SkillMoveData(ulong moveEntityId) : BaseSkillMoveData(moveEntityId);
}
