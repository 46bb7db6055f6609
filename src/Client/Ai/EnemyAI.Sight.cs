using JqConfig.TwoDimConfig;
using response;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.AI;

// Who sneaks is seen only from the front, unless one can smell him.
partial class EnemyAI
{
    /// <summary>A hero with more dirt than this can be smelt.</summary>
    const int MostDirt = 99;
    const int FindTipAction = 1;

    /// <summary>An enemy that notices the hero also gets ready to fight.</summary>
    bool Notices(BaseUnit hero, float radius)
    {
        if (DistanceTo(hero.LocalPosition) >= radius) return false;
        if (hero.StateMachine.HasState(Row.Sneak) || hero.IsShaded)
        {
            if (!IsInFront(hero) && hero is not PlayerUnit { userHeroData.dirty: > MostDirt }) return false;
            GameDataMgr.Instance.pushDelegate.OnReceiveUnitAction(new UnitAction { unitId = (long)Self.Pid, actionId = FindTipAction });
        }
        if (Self.ClientData.Type != EntityType.Enemy || Self.StateMachine.HasState(Row.FightS)) return true;
        Self.StateMachine.RaiseEvent(UnitState.Fight);
        Self.effectControl.enterFightTips.OnEnemyEnterFight(new Message(EventConstants.BC_NONE, Self));
        return true;
    }

    /// <summary>The table's "SneakRadius" is an angle, to either side.</summary>
    bool IsInFront(BaseUnit hero)
    {
        var angle = BaseUnitUtils.GetAngle(Angles.Direction(Self.LocalEulerAngles.Y), hero.LocalPosition - Self.LocalPosition);
        return MathF.Abs(angle) <= enemyAICfg!.SneakRadius;
    }
}
