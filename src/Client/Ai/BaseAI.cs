namespace JqClient.AI;

/// <summary>What drives a unit: it holds the unit and whom that is after. The unit's agent owns it.</summary>
public abstract class BaseAI(Unit self)
{
    public Unit? Target { get; set; }
    public Unit Self { get; } = self;
}
