namespace JqClient.AI;

/// <summary>What drives a unit: it holds the unit and whom that is after. The unit's agent owns it.</summary>
public abstract class BaseAI
{
    protected BaseAI(Unit self)
    {
        Self = self;
        InitAI();
    }

    public Unit? Target { get; set; }
    public Unit Self { get; }

    /// <summary>Called by the constructor, before that of the derived class.</summary>
    protected virtual void InitAI() { }
}
