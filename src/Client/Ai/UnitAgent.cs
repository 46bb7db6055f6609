namespace Mox.AI;

/// <summary>
/// Sits on a unit's root object and lets a behaviour tree drive the unit. The trees refer to the agent's members by name; most of these only call the
/// agent's AI object, which has the rules.
/// </summary>
public abstract class UnitAgent<T> : BehaviourAgent<T> where T : UnitAgent<T>
{
    const string Trees = "Res/Trees/{0}.xml";

    protected sealed override bool Rests => Data.pauseGame || this is EnemyAgent && (Interruption.IsAway || LoginOpenPanelsManager.HoldsCreatures);

    /// <summary>Starts the behaviour tree with this name. False if there is none: the unit then does nothing.</summary>
    public bool InitPlayer(string agentName) => Follow(string.Format(Trees, agentName));
}
