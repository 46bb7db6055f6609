using System.Diagnostics.CodeAnalysis;

namespace JqClient.AI;

/// <summary>Decides what a unit, such as an enemy or a pet, does. The unit's behaviour tree asks this object through the unit's agent.</summary>
public abstract class BaseAI
{
    protected BaseAI(Unit self)
    {
        Self = self;
        InitAI();
    }

    public Unit? Target { get; set; }
    public Unit Self { get; }

    protected virtual void InitAI() { }

    /// <summary>Whether the unit is alive and still in the scene. A unit that has left isn't necessarily dead.</summary>
    protected static bool IsLiving([NotNullWhen(true)] Unit? unit) => unit is { IsDead: false, IsDestroy: false };

    protected bool ReachesTarget(SkillConfig? skill) =>
        skill != null && Target is BaseUnit target && skill.Range >= target.DistanceFrom(Self.LocalPosition);
}
