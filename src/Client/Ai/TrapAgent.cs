namespace Mox.AI;

/// <summary>The checks and actions that the behaviour tree of a trap can use. <see cref="TrapAI"/> has the rules.</summary>
public sealed class TrapAgent : UnitAgent<TrapAgent>
{
    TrapAI? _trapAI;

    public bool InitAgent(BaseUnit self, TrapConfig trapCfg, string agentName)
    {
        _trapAI?.Stop();
        _trapAI = new TrapAI(self, trapCfg);
        return InitPlayer(agentName);
    }

    public bool CheckSelfAlive() => _trapAI?.CheckSelfAlive() == true;
    public bool CheckArriveEndTime() => _trapAI?.CheckArriveEndTime() == true;
    public void DestroySelf() => _trapAI?.DestroySelf();

    public override void OnDestroy() => _trapAI?.Stop();
}
