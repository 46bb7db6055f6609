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
    internal static bool WasFoe(BaseUnit unit) => unit.ClientData.Type is EntityType.Enemy or EntityType.Robot or EntityType.Player && !IsHarmless(unit);

    /// <summary>
    /// Whether the unit doesn't attack the hero, such as a hare, a passer-by or his own helper. As soon as it attacks him it isn't harmless any
    /// more.
    /// </summary>
    public static bool IsHarmless(BaseUnit unit) => unit.Pid == Hero || unit.ClientData.OwnerId == Hero || IsAtPeace(unit)
        || unit.ClientData.Type == EntityType.Enemy && unit.lockTargetId != Hero && IsHarmlessKind(unit);

    /// <summary>Whether blows have passed between the hero and the unit, or it is a foe who is fighting already. Others may not know of him.</summary>
    internal static bool IsFighting(BaseUnit unit) => Quarrels.IsOpenWith(unit) || unit.lockTargetId == Hero || unit.AttackedId == Hero
        || unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS) && !IsHarmless(unit);

    /// <summary>
    /// Whether the foe is the hero's business from afar, too: it has come to the home where he is, or its last blow was for somebody on his side.
    /// </summary>
    internal static bool IsAssailant(BaseUnit unit) => IsFoe(unit) && (Manager.BuildingManager.Householder != 0
        || unit.lockTargetId != Hero && Data.GetPlayerUnit(unit.lockTargetId) is { IsDead: false } victim && IsPerson(victim) && !MayHurt(victim, isMeant: true));

    /// <summary>Whether the foe is a boss of a higher level than the hero, or stands with one, who would join in.</summary>
    internal static bool IsTooStrong(BaseUnit foe) => IsGuarded(foe.LocalPosition, within: 5);

    /// <summary>Whether a boss of a higher level than the hero stands so near to that place.</summary>
    internal static bool IsGuarded(Vector3 place, float within)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is EnemyUnit { isBoss: true, IsDead: false } boss && boss.ClientData.Level > HeroMgr.Instance.MainHero?.level
                && Vector3.Distance(boss.LocalPosition, place) < within) return true;
        return false;
    }

    /// <summary>Whether a foe who isn't fighting yet would see the hero in that place.</summary>
    internal static bool IsWatched(Vector3 place)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is EnemyUnit foe && IsFoe(foe) && !IsFighting(foe) && EnemyConfig.GetConfig(foe.ClientData.SubType) is { } kind
                && Vector3.Distance(foe.LocalPosition, place) < EnemyAIConfig.GetConfig(kind.BehaviourId)?.ViewRadius) return true;
        return false;
    }

    /// <summary>Whether a blow of that attacker comes upon the unit unawares, and so counts several times.</summary>
    internal static bool IsUnawareOf(BaseUnit unit, BaseUnit attacker) => attacker.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak)
        && unit.ClientData.Type == EntityType.Enemy && !unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS);

    /// <summary>Whether this is another player's hero, or a stranger who goes about his own business.</summary>
    internal static bool IsPerson(BaseUnit unit) => unit.ClientData.Type == EntityType.Player || unit.ClientData.Type == EntityType.Robot && IsHarmlessKind(unit);

    /// <summary>Whether the hero's blows hurt the unit when they reach it.</summary>
    /// <param name="isMeant">Whether the player has chosen it.</param>
    internal static bool MayHurt(BaseUnit unit, bool isMeant) => !IsPerson(unit)
        || BlowRule.Hurts(isMeant, Quarrels.IsOpenWith(unit), FightManager.IsFriend(unit), IsTruceWith(unit));

    /// <summary>In a clan's place, and at anybody's home, players can't harm each other.</summary>
    static bool IsTruceWith(BaseUnit unit) => Data.CurrentRaidId == GameConfig.ClanRaidId
        || unit.ClientData.Type == EntityType.Player && (RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) || WorldMapMgr.Instance.IsInNeighborHome());

    /// <summary>Whether this is a person whom the hero attacks only if the player means it.</summary>
    public static bool IsAtPeace(BaseUnit unit) => !MayHurt(unit, isMeant: false);

    /// <summary>Whether units of that kind are harmless. Kinds that the tables don't know count as harmless.</summary>
    internal static bool IsHarmlessKind(BaseUnit unit) => EnemyConfig.GetConfig(unit.ClientData.SubType) is not { IsHarmless: false };
}
