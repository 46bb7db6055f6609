using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.AI;

/// <summary>
/// An enemy attacks the player's hero when it sees him, a guest who is fighting, and anyone who hits it. While guests are at the player's home, it
/// notices heroes from farther away. It keeps its target until the target dies, sleeps or showers.
/// </summary>
public sealed partial class EnemyAI : PatrolAI
{
    /// <summary>
    /// In seconds: how long an enemy that is shut out tries to break in, and how long it then looks for another way, before it starts again.
    /// </summary>
    const float LookEvery = 8, LookFor = 4;

    readonly EnemyConfig enemyCfg;
    readonly SkillConfig? normalSkillCfg, attackBuildingSkillCfg;
    readonly WayRound waysToBuildings;
    BuildingBase? targetBuilding;
    double breaksUntil;

    public EnemyAI(BaseUnit unit, EnemyConfig enemyCfg) : base(unit, EnemyAIConfig.GetConfig(enemyCfg.BehaviourId), enemyCfg.WalkSpeed)
    {
        this.enemyCfg = enemyCfg;
        waysToBuildings = CollisionManager.Instance.WaysOf(unit);
        normalSkillCfg = SkillConfig.GetConfig(unit.GetCurrentNormalSkill());
        attackBuildingSkillCfg = SkillConfig.GetConfig(enemyCfg.BuildingAttack);
    }

    static BaseUnit? Hero => Data.myPlayerUnit;

    /// <summary>Whether an enemy can attack the unit. A hero who has only just arrived is sheltered.</summary>
    static bool IsValidTarget(Unit? unit) =>
        unit is BaseUnit { IsDead: false, IsDestroy: false, StateMachine: var states }
        && !states.HasState(Row.Shower) && !states.HasState(Row.Sleep) && !(unit == Hero && Manager.LoginOpenPanelsManager.IsSheltered);

    public bool CheckSelfAlive() => IsSelfAlive;

    public bool CheckHasTarget()
    {
        if (IsValidTarget(Target)) return true;
        if (!IsSelfAlive || enemyAICfg == null || NearestHero(Data.HasGuests ? enemyAICfg.FarSight : enemyAICfg.ViewRadius) is not { } hero) return false;
        Target = hero;
        return true;
    }

    /// <summary>The nearest hero within that distance that the enemy notices. Guests count only once they are fighting.</summary>
    BaseUnit? NearestHero(float radius)
    {
        BaseUnit? nearest = null;
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is PlayerUnit { ClientData.Type: EntityType.Player } hero && IsValidTarget(hero) && (hero.State.IsMe || hero.StateMachine.HasState(Row.FightS))
                && (nearest == null || DistanceTo(hero.LocalPosition) < DistanceTo(nearest.LocalPosition)) && Notices(hero, radius)) nearest = hero;
        return nearest;
    }

    public bool CheckTargetAlive()
    {
        if (IsValidTarget(Target)) return true;
        Target = null;
        return false;
    }

    public void SetAttacker(BaseUnit attacker)
    {
        if (!IsValidTarget(Target) && !HasBuildingTarget && IsValidTarget(attacker)) Target = attacker;
    }

    /// <summary>Whether the enemy can attack now. It prefers a hero within reach to the one it was chasing.</summary>
    public bool CheckInAttackRange()
    {
        if (!IsSelfAlive || Target is not { IsDead: false } || normalSkillCfg == null) return false;
        if (ReachesTarget(normalSkillCfg)) return true;
        if (Target is not PlayerUnit { ClientData.Type: EntityType.Player } || NearestHero(normalSkillCfg.Range) is not { } other) return false;
        Target = other;
        return true;
    }

    /// <summary>After an attack, the enemy stands still until it can attack again.</summary>
    public bool CheckCanMove() => IsSelfAlive && !IsCooling(normalSkillCfg) && !IsCooling(attackBuildingSkillCfg);

    /// <summary>
    /// Whether there is no path to the target, for example because the hero has gone indoors. The enemy may then break what shuts it out.
    /// </summary>
    public bool CheckShutOut()
    {
        if (ways.LeadsToGoal) return false;
        if (Clock.Time > breaksUntil + LookFor) breaksUntil = Clock.Time + LookEvery;
        return Clock.Time < breaksUntil;
    }

    public void AttackTarget()
    {
        if (Target is { IsDead: false } target) Strike(normalSkillCfg, target.Pid, target.LocalPosition);
    }

    /// <summary>Whether the enemy is chasing the unit, and can get to it.</summary>
    internal bool Hunts(BaseUnit unit) => Target == unit && FightRule.MayReach(unit.DistanceFrom(Self.LocalPosition), normalSkillCfg?.Range ?? 0, ways);

    public void MoveToTarget()
    {
        if (IsSelfAlive && Target is { IsDead: false } target) MoveTo(target.LocalPosition, enemyCfg.RunSpeed);
    }
}
