namespace Mox.AI;

/// <summary>Drives an NPC that the server controls and that wanders about and notices the hero because of a quest or the guide.</summary>
public sealed class NpcAgent : PatrolAgent<NpcAgent, NpcAI>
{
    public bool InitAgent(BaseUnit self, NormalNpcConfig npcCfg, string agentName, float[]? actionZone)
    {
        ai = new NpcAI(self, npcCfg, actionZone);
        return InitPlayer(agentName);
    }

    public void SetTarget(BaseUnit? unit) => ai.SetTarget(unit);
    public void ClearTarget() => ai.ClearTarget();
    public bool CheckHaveTarget() => ai.CheckHaveTarget();
    public void TurnToTarget() => ai.TurnToTarget();
}
