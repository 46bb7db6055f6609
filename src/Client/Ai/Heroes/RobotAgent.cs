namespace Mox.AI;

/// <summary>The checks and actions that the behaviour tree of a stranger can use. <see cref="RobotAI"/> has the rules.</summary>
public sealed class RobotAgent : UnitAgent<RobotAgent>
{
    RobotAI _robotAI = null!;

    public bool InitAgent(BaseUnit self, string agentName)
    {
        _robotAI = new RobotAI(self);
        return InitPlayer(agentName);
    }

    public void SetAttacker(BaseUnit unit) => _robotAI.SetAttacker(unit);
    internal bool Hunts(BaseUnit unit) => _robotAI.Target == unit;

    public bool CheckSelfAlive() => _robotAI.CheckSelfAlive();
    public bool CheckInSkillCD() => _robotAI.CheckInSkillCD();

    public bool CheckBeAttacked() => _robotAI.CheckBeAttacked();
    public bool CheckInAttackRange() => _robotAI.CheckInAttackRange();
    public void AttackTarget() => _robotAI.AttackTarget();
    public void MoveToAttacker() => _robotAI.MoveToAttacker();

    public void BeginPause() => _robotAI.BeginPause();
    public bool CheckInPause() => _robotAI.CheckInPause();
    public void StepAside() => _robotAI.StepAside();
    public bool CheckInKickRange() => _robotAI.CheckInKickRange();
    public void Kick() => _robotAI.Kick();
    public bool CheckHungry() => _robotAI.CheckHungry();
    public void Eat() => _robotAI.Eat();

    public bool CheckHaveGatherRes() => _robotAI.CheckHaveGatherRes();
    public bool CheckInGatherRange() => _robotAI.CheckInGatherRange();
    public void MoveToGatherRes() => _robotAI.MoveToGatherRes();
    public void StartGather() => _robotAI.StartGather();
    public void ClearGatherRes() => _robotAI.ClearGatherRes();
}
