using JqConfig.TwoDimConfig;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.AI;

// Who sneaks is seen only from the front, unless one can smell him. An enemy that has noticed the hero is on its guard.
partial class EnemyAI
{
    const int Smelly = 99;

    bool Notices(BaseUnit hero, float radius)
    {
        var way = hero.LocalPosition - Self.LocalPosition;
        if (way.Length() >= radius) return false;
        if (hero.StateMachine.HasState(Row.Sneak))
        {
            var isSmelt = hero is PlayerUnit { userHeroData.dirty: > Smelly };
            if (!isSmelt && MathF.Abs(BaseUnitUtils.GetAngle(Angles.Direction(Self.LocalEulerAngles.Y), way)) > enemyAICfg!.SneakRadius) return false;
            GameDataMgr.Instance.pushDelegate.OnReceiveUnitAction(new response.UnitAction { unitId = (long)Self.Pid, actionId = 1 });
        }
        if (Self.ClientData.Type == EntityType.Enemy && !Self.StateMachine.HasState(Row.FightS)) Self.StateMachine.RaiseEvent(UnitState.Fight);
        return true;
    }
}
