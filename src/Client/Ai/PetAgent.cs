namespace Mox.AI;

/// <summary>The checks and actions that the behaviour tree of a pet can use. <see cref="PetAI"/> has the rules.</summary>
public sealed class PetAgent : UnitAgent<PetAgent>
{
    PetAI _petAI = null!;

    public bool InitAgent(BaseUnit self, EnemyConfig enemyCfg, string agentName)
    {
        _petAI = new PetAI(self, enemyCfg);
        return InitPlayer(agentName);
    }

    public bool CheckIsFollowMaster() => _petAI.CheckIsFollowMaster();
    public bool CheckOutOfMasterRange() => _petAI.CheckOutOfMasterRange();
    public bool CheckOutOfHouseRange() => _petAI.CheckOutOfHouseRange();
    public void MoveToMaster() => _petAI.MoveToMaster();
    public void MoveToHouse() => _petAI.MoveToHouse();
}
