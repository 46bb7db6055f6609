namespace Mox.Engine;

// Whether somebody strikes the own hero. Windows, lessons and notices that open by themselves wait until that is over.
public partial class FightManager
{
    /// <summary>Seconds after the last blow.</summary>
    const float Breather = 4;
    /// <summary>Seconds after a blow of his own.</summary>
    const float FollowThrough = 2;

    sealed class Blows : Singleton<Blows> { public double Last = double.NegativeInfinity, Own = double.NegativeInfinity; }

    /// <summary>The own hero has been struck by somebody else.</summary>
    internal static void NoteBlow() => Blows.Instance.Last = Clock.Time;
    internal static void NoteOwnBlow() => Blows.Instance.Own = Clock.Time;

    /// <summary>Nothing opens by itself under his hands; what is open may stay.</summary>
    public static bool HasJustStruck => Clock.Time - Blows.Instance.Own < FollowThrough;

    public static bool IsHeroThreatened =>
        Data.myPlayerUnit is { IsDead: false } && !Data.pauseGame && Clock.Time - Blows.Instance.Last < Breather;

    /// <summary>Nobody chats beside a fight, nor while somebody is at the walls of the hero's home.</summary>
    public static bool IsTimeForSmallTalk =>
        !IsHeroThreatened && !(RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) && Data.myPlayerUnit is { } me && Data.playerUnits.GetUnits().Exists(unit => IsFoe(unit, me)));

    static bool IsFoe(Unit unit, BaseUnit me) =>
        unit is EnemyUnit { IsDead: false, IsDestroy: false, enemyConfig: { } row } enemy && !IsHarmless(row) && enemy.ClientData.OwnerId != me.Pid;

    /// <summary>The camps 3 and 4 leave the hero alone. What runs from him is ready to fight, but doesn't.</summary>
    static bool IsHarmless(EnemyConfig row) => row.Camp is 3 or 4 || EnemyAIConfig.GetConfig(row.BehaviourId) is { RunAwayRadius: > 0 };

    /// <summary>Such as a hare; not who has been struck and strikes back.</summary>
    static bool IsGame(BaseUnit unit) => unit is EnemyUnit { enemyConfig: { } row } && IsHarmless(row) && unit.lockTargetId != Data.myId;

    /// <summary>The hunt waits while the lock can take a foe.</summary>
    internal static void LeaveOutGame(List<BaseUnit> units)
    {
        if (units.Exists(static unit => Data.myPlayerUnit is { } me && IsFoe(unit, me))) units.RemoveAll(IsGame);
    }
}
