namespace Mox.Engine;

/// <summary>Who is the own hero's foe, and who leaves him alone. What kinds of creatures do stands in <see cref="EnemyConfig"/>.</summary>
public static class Foes
{
    static ulong Hero => GameDataMgr.Instance.myId;

    /// <summary>A creature or a stranger that strikes at the hero, or would on sight.</summary>
    public static bool IsFoe(Unit unit) => unit is BaseUnit { IsDead: false, IsDestroy: false } other && WasFoe(other);

    /// <summary>The same of one who may have fallen.</summary>
    internal static bool WasFoe(BaseUnit unit) => unit.ClientData.Type is EntityType.Enemy or EntityType.Robot && !IsHarmless(unit);

    /// <summary>A hare, a passer-by, the hero's own helper. Who strikes at the hero isn't harmless any more, whatever his kind.</summary>
    public static bool IsHarmless(BaseUnit unit) => unit.ClientData.OwnerId == Hero || unit.lockTargetId != Hero && unit.ClientData.Type switch
    {
        EntityType.Enemy => IsHarmlessKind(unit),
        EntityType.Robot => IsHarmlessKind(unit) && unit.AttackedId != Hero,
        EntityType.Player => unit.AttackedId != Hero,
        _ => false,
    };

    /// <summary>People with whom the hero has no quarrel: he begins none unless the player means it.</summary>
    public static bool IsAtPeace(BaseUnit unit) => unit.ClientData.Type is EntityType.Player or EntityType.Robot && IsHarmless(unit);

    /// <summary>Of what isn't in the tables nobody has to fear anything.</summary>
    internal static bool IsHarmlessKind(BaseUnit unit) => EnemyConfig.GetConfig(unit.ClientData.SubType) is not { IsHarmless: false };
}
