using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.AI;

// Whether an enemy notices the hero. While he sneaks, it sees him only from the front, but it smells him from anywhere if he is dirty enough.
partial class EnemyAI
{
    const int MostDirt = 99;
    const int FindTipAction = 1;

    /// <summary>Whether the enemy notices the hero. If it does, it also gets ready to fight.</summary>
    bool Notices(BaseUnit hero, float radius)
    {
        if (DistanceTo(hero.LocalPosition) >= radius) return false;
        if (hero.StateMachine.HasState(Row.Sneak) || hero.IsHardToSee)
        {
            if (!IsInFront(hero) && hero is not PlayerUnit { userHeroData.dirty: > MostDirt }) return false;
            Data.pushDelegate.OnReceiveUnitAction(new UnitAction { unitId = (long)Self.Pid, actionId = FindTipAction });
        }
        if (Self.ClientData.Type != EntityType.Enemy || Self.StateMachine.HasState(Row.FightS)) return true;
        Self.StateMachine.RaiseEvent(UnitState.Fight);
        Self.effectControl.enterFightTips.OnEnemyEnterFight(new Message(EventConstants.BC_NONE, Self));
        return true;
    }

    /// <summary>Whether the hero is in the enemy's view. The table's "SneakRadius" is the angle of that view to either side.</summary>
    bool IsInFront(BaseUnit hero)
    {
        var angle = BaseUnitUtils.GetAngle(Angles.Direction(Self.LocalEulerAngles.Y), hero.LocalPosition - Self.LocalPosition);
        return MathF.Abs(angle) <= enemyAICfg!.SneakRadius;
    }
}
