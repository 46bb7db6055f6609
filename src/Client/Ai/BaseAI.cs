using System.Diagnostics.CodeAnalysis;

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

    /// <summary>One who has left the scene is gone, though he never died.</summary>
    protected static bool IsLiving([NotNullWhen(true)] Unit? unit) => unit is { IsDead: false, IsDestroy: false };

    /// <summary>A skill's range counts to the edge of what it hits.</summary>
    protected bool ReachesTarget(SkillConfig? skill) =>
        skill != null && Target is BaseUnit target && skill.Range >= target.DistanceFrom(Self.LocalPosition);
}
