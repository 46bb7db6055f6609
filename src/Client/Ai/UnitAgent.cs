namespace Mox.AI;

/// <summary>
/// Lives on a unit's root object and lets a behaviour tree drive it. Most members only hand on to the agent's AI object,
/// which knows the rules; the trees know the names.
/// </summary>
public abstract class UnitAgent<T> : BehaviourAgent<T> where T : UnitAgent<T>
{
    const string Trees = "Res/Trees/{0}.xml";

    /// <summary>Nobody strikes while the game is paused.</summary>
    protected sealed override bool Rests => GameDataMgr.Instance.pauseGame;

    /// <summary>False when there is no such tree; the unit then stands around.</summary>
    public bool InitPlayer(string agentName) => Follow(string.Format(Trees, agentName));
}
