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
    internal static bool IsTimeForSmallTalk =>
        !IsHeroThreatened && !(RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) && Data.myPlayerUnit is { } me && Data.playerUnits.GetUnits().Exists(unit => IsFoe(unit, me)));

    /// <summary>The camps 3 and 4 leave him alone. What runs from him is ready to fight, but doesn't.</summary>
    static bool IsFoe(Unit unit, BaseUnit me) =>
        unit is EnemyUnit { IsDead: false, IsDestroy: false, enemyConfig: { Camp: not (3 or 4) } row } enemy && enemy.ClientData.OwnerId != me.Pid
        && EnemyAIConfig.GetConfig(row.BehaviourId) is not { RunAwayRadius: > 0 };
}
