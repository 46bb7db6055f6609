/*
 * Passes the calls of an enemy's behaviour tree on to its EnemyAI. InitAgent has to come first,
 * since it creates that object. HaveDanger is kept here: a hit can set it, and Escape clears it
 * once the path is used up, while CheckHaveDanger only returns its answer.
 */
namespace Mox.AI;

/// <summary>The checks and actions that the behaviour tree of an enemy can use. <see cref="EnemyAI"/> has the rules.</summary>
public sealed class EnemyAgent : PatrolAgent<EnemyAgent, EnemyAI>
{
    Action<bool>? setHaveDanger;

    [NotData] public bool HaveBuildingTarget { get; set; }
    [NotData] public bool HaveDanger { get; set; }

    public bool InitAgent(BaseUnit self, EnemyConfig enemyCfg, string agentName)
    {
        ai = new EnemyAI(self, enemyCfg);
        return InitPlayer(agentName);
    }

    public void SetAttacker(BaseUnit unit)
    {
        ai.SetAttacker(unit);
        // CheckHaveDanger replaces the escape path, so a further hit during a flight must not get
        // that far. With false, the hero's distance doesn't matter, nor whether he was noticed.
        if (HaveDanger || !ai.CheckHaveDanger(false)) return;
        HaveDanger = true;
        ClearPatrolPoint();
    }

    internal bool Hunts(BaseUnit unit) => ai.Hunts(unit);

    public bool CheckSelfAlive() => ai.CheckSelfAlive();
    public bool CheckHaveDanger() => ai.CheckHaveDanger(true);
    /// <summary>
    /// The delegate is created on the first call and then kept, so that repeated calls don't
    /// allocate more.
    /// </summary>
    public void Escape() => ai.Escape(setHaveDanger ??= value => HaveDanger = value);

    public bool CheckHasTarget() => ai.CheckHasTarget();
    public bool CheckTargetAlive() => ai.CheckTargetAlive();
    public bool CheckShutOut() => ai.CheckShutOut();
    public bool CheckInAttackRange() => ai.CheckInAttackRange();
    public bool CheckCanMove() => ai.CheckCanMove();
    public void AttackTarget() => ai.AttackTarget();
    public void MoveToTarget() => ai.MoveToTarget();

    public bool CheckHasBuildingTarget() => ai.CheckHasBuildingTarget();
    public bool CheckBuildingTargetAlive() => ai.CheckBuildingTargetAlive();
    public bool CheckInAttackBuildingRange() => ai.CheckInAttackBuildingRange();
    public void AttackBuildingTarget() => ai.AttackBuildingTarget();
    public void MoveToBuildingTarget() => ai.MoveToBuildingTarget();
}
