namespace Mox.Engine;

/// <summary>
/// Says who is the own hero's foe, and who leaves him alone. Which kinds of creatures attack is a matter of <see cref="EnemyConfig"/>.
/// </summary>
public static class Foes
{
    static ulong Hero => Data.myId;

    /// <summary>Whether the unit is a creature or a stranger that attacks the hero, or would when it sees him.</summary>
    public static bool IsFoe(Unit unit) => unit is BaseUnit { IsDead: false, IsDestroy: false } other && WasFoe(other);

    /// <summary>Like <see cref="IsFoe"/>, but for a unit that may be dead by now.</summary>
    internal static bool WasFoe(BaseUnit unit) => unit.ClientData.Type is EntityType.Enemy or EntityType.Robot && !IsHarmless(unit);

    /// <summary>
    /// Whether the unit doesn't attack the hero, such as a hare, a passer-by or his own helper. As soon as it attacks him it isn't harmless any
    /// more.
    /// </summary>
    public static bool IsHarmless(BaseUnit unit) => unit.ClientData.OwnerId == Hero || unit.lockTargetId != Hero && unit.ClientData.Type switch
    {
        EntityType.Enemy => IsHarmlessKind(unit),
        EntityType.Robot => IsHarmlessKind(unit) && unit.AttackedId != Hero,
        EntityType.Player => unit.AttackedId != Hero,
        _ => false,
    };

    /// <summary>Whether blows have passed between the hero and the unit, or it is a foe who is fighting already. Others may not know of him.</summary>
    internal static bool IsFighting(BaseUnit unit) => unit.lockTargetId == Hero || unit.AttackedId == Hero
        || unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS) && !IsHarmless(unit);

    /// <summary>Whether this is a person with whom the hero has no quarrel. He attacks such people only if the player means it.</summary>
    public static bool IsAtPeace(BaseUnit unit) => unit.ClientData.Type is EntityType.Player or EntityType.Robot && IsHarmless(unit);

    /// <summary>Whether units of that kind are harmless. Kinds that the tables don't know count as harmless.</summary>
    internal static bool IsHarmlessKind(BaseUnit unit) => EnemyConfig.GetConfig(unit.ClientData.SubType) is not { IsHarmless: false };
}
