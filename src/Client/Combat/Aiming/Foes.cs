namespace Mox.Engine;

/// <summary>
/// Decides which units are enemies of the player's hero, and which leave him alone. <see cref="EnemyConfig"/> says which kinds of creatures attack.
/// </summary>
public static class Foes
{
    static ulong Hero => Data.myId;

    /// <summary>Whether the unit attacks the hero, or would if it saw him.</summary>
    public static bool IsFoe(Unit unit) => unit is BaseUnit { IsDead: false, IsDestroy: false } other && WasFoe(other);

    /// <summary>Like <see cref="IsFoe"/>, but for a unit that may have died in the meantime.</summary>
    internal static bool WasFoe(BaseUnit unit) => unit.ClientData.Type is EntityType.Enemy or EntityType.Robot or EntityType.Player && !IsHarmless(unit);

    /// <summary>
    /// Whether the unit leaves the hero alone, such as a hare, a passer-by or his own helper. Once it attacks him, it no longer counts as harmless.
    /// </summary>
    public static bool IsHarmless(BaseUnit unit) => unit.Pid == Hero || unit.ClientData.OwnerId == Hero || IsAtPeace(unit)
        || unit.ClientData.Type == EntityType.Enemy && unit.lockTargetId != Hero && IsHarmlessKind(unit);

    /// <summary>
    /// Whether the unit and the hero have attacked each other, or the unit is an enemy that is already fighting. Other enemies may not have noticed
    /// him.
    /// </summary>
    internal static bool IsFighting(BaseUnit unit) => Quarrels.IsOpenWith(unit) || unit.lockTargetId == Hero || unit.AttackedId == Hero
        || unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS) && !IsHarmless(unit);

    /// <summary>
    /// Whether the enemy concerns the hero even from far away, because it has come to the home where he is, or because its last attack was on a
    /// friend of his.
    /// </summary>
    internal static bool IsAssailant(BaseUnit unit) => IsFoe(unit) && (Manager.BuildingManager.Householder != 0
        || unit.lockTargetId != Hero && Data.GetPlayerUnit(unit.lockTargetId) is { IsDead: false } victim && IsPerson(victim) && !MayHurt(victim, isMeant: true));

    /// <summary>Whether the enemy is a boss of a higher level than the hero, or is so close to one that the boss would join in.</summary>
    internal static bool IsTooStrong(BaseUnit foe) => IsGuarded(foe.LocalPosition, within: 5);

    /// <summary>Whether a boss of a higher level than the hero is within this distance of the place.</summary>
    internal static bool IsGuarded(Vector3 place, float within)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is EnemyUnit { isBoss: true, IsDead: false } boss && boss.ClientData.Level > HeroMgr.Instance.MainHero?.level
                && Vector3.Distance(boss.LocalPosition, place) < within) return true;
        return false;
    }

    /// <summary>Whether an enemy that isn't fighting yet would see the hero at that place.</summary>
    internal static bool IsWatched(Vector3 place)
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is EnemyUnit foe && IsFoe(foe) && !IsFighting(foe) && EnemyConfig.GetConfig(foe.ClientData.SubType) is { } kind
                && Vector3.Distance(foe.LocalPosition, place) < EnemyAIConfig.GetConfig(kind.BehaviourId)?.ViewRadius) return true;
        return false;
    }

    /// <summary>Whether the attack would take the unit by surprise, which multiplies the damage.</summary>
    internal static bool IsUnawareOf(BaseUnit unit, BaseUnit attacker) => attacker.StateMachine.HasState(UnitStateConfig.TwoDimRow.Sneak)
        && unit.ClientData.Type == EntityType.Enemy && !unit.StateMachine.HasState(UnitStateConfig.TwoDimRow.FightS);

    /// <summary>Whether this is another player's hero, or a stranger who minds his own business.</summary>
    internal static bool IsPerson(BaseUnit unit) => unit.ClientData.Type == EntityType.Player || unit.ClientData.Type == EntityType.Robot && IsHarmlessKind(unit);

    /// <summary>Whether the hero's attacks hurt the unit if they reach it.</summary>
    /// <param name="isMeant">Whether the player has picked it.</param>
    internal static bool MayHurt(BaseUnit unit, bool isMeant) => !IsPerson(unit)
        || BlowRule.Hurts(isMeant, Quarrels.IsOpenWith(unit), FightManager.IsFriend(unit), IsTruceWith(unit));

    /// <summary>Players can't harm each other in a clan's place, or at any player's home.</summary>
    static bool IsTruceWith(BaseUnit unit) => Data.CurrentRaidId == GameConfig.ClanRaidId
        || unit.ClientData.Type == EntityType.Player && (RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) || WorldMapMgr.Instance.IsInNeighborHome());

    /// <summary>Whether this is a person whom the hero attacks only if the player picks him.</summary>
    public static bool IsAtPeace(BaseUnit unit) => !MayHurt(unit, isMeant: false);

    /// <summary>Whether units of that kind are harmless. Kinds that the tables don't know count as harmless.</summary>
    internal static bool IsHarmlessKind(BaseUnit unit) => EnemyConfig.GetConfig(unit.ClientData.SubType) is not { IsHarmless: false };
}
