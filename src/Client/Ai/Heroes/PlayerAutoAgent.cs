namespace Mox.AI;

/// <summary>
/// The checks and actions that the behaviour tree of "Auto" can use. <see cref="PlayerAutoAI"/> has the rules. The player's hero has this agent even
/// while "Auto" is off.
/// </summary>
public sealed class PlayerAutoAgent : UnitAgent<PlayerAutoAgent>
{
    PlayerAutoAI _playerAutoAI = null!;

    public bool InitAgent(BaseUnit self, string agentName)
    {
        _playerAutoAI = new PlayerAutoAI(self);
        return InitPlayer(agentName);
    }

    public void SetAttacker(BaseUnit unit) => _playerAutoAI.SetAttacker(unit);

    public bool CheckInAuto() => _playerAutoAI.CheckInAuto();
    public bool CheckSelfAlive() => _playerAutoAI.CheckSelfAlive();
    public bool CanMove() => PlayerAutoAI.CanMove();

    public bool IsInTrap() => HeroWalker.IsInTrap;
    public void LeaveTrap() => HeroWalker.LeaveTrap();

    public bool CheckHaveTarget() => _playerAutoAI.CheckHaveTarget();
    public bool CheckInAttackRange() => _playerAutoAI.CheckInAttackRange();
    public bool CanAttack() => PlayerAutoAI.CanAttack();
    public void AttackTarget() => _playerAutoAI.AttackTarget();
    public void MoveToTarget() => _playerAutoAI.MoveToTarget();

    public bool CheckHaveLoot() => _playerAutoAI.CheckHaveLoot();
    public void MoveToLoot() => _playerAutoAI.MoveToLoot();

    public bool CheckHaveGatherRes() => _playerAutoAI.CheckHaveGatherRes();
    public bool CheckInGatherRange() => _playerAutoAI.CheckInGatherRange();
    public bool CanGather() => PlayerAutoAI.CanGather();
    public bool CheckHaveGrass() => PlayerAutoAI.CheckHaveGrass();
    public void CutGrass() => PlayerAutoAI.CutGrass();
    public void MoveToGrass() => _playerAutoAI.MoveToGrass();
    public void StartGather() => _playerAutoAI.StartGather();
    public void MoveToGatherRes() => _playerAutoAI.MoveToGatherRes();
    public void ClearGatherRes() => _playerAutoAI.ClearGatherRes();
}
