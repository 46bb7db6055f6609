using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// Whether somebody strikes the own hero. Windows, lessons and notices that open by themselves wait until that is over.
public partial class FightManager
{
    /// <summary>Seconds after the last blow.</summary>
    const float Breather = 4;
    /// <summary>Seconds after a blow of his own.</summary>
    const float FollowThrough = 2;
    /// <summary>Seconds after a step: who walks on in a moment hasn't stopped.</summary>
    const float Halt = 0.5f;
    /// <summary>Somebody who comes for the hero is there in a few seconds.</summary>
    const float NearBy = 10;

    sealed class Blows : Singleton<Blows> { public double Last = double.NegativeInfinity, Own = double.NegativeInfinity, Step = double.NegativeInfinity; }

    /// <summary>The own hero has been struck by somebody else.</summary>
    internal static void NoteBlow() => Blows.Instance.Last = Clock.Time;
    internal static void NoteOwnBlow() => Blows.Instance.Own = Clock.Time;
    /// <summary>The player walks him, by stick or key.</summary>
    internal static void NoteOwnStep() => Blows.Instance.Step = Clock.Time;

    /// <summary>Nothing opens by itself under his hands; what is open may stay.</summary>
    public static bool HasJustStruck => Clock.Time - Blows.Instance.Own < FollowThrough;

    public static bool IsHeroThreatened =>
        Data.myPlayerUnit is { IsDead: false } && !Data.pauseGame && Clock.Time - Blows.Instance.Last < Breather;

    /// <summary>The player is taking him somewhere: a window would stop him on the way.</summary>
    public static bool IsOnHisWay => Clock.Time - Blows.Instance.Step < Halt || GUI.Errand.Instance.IsUnderWay || GoesUp;

    /// <summary>Somebody near by has noticed him and means to strike.</summary>
    public static bool IsHunted =>
        Data.myPlayerUnit is { IsDead: false } me && Data.playerUnits.GetUnits().Exists(unit => Foes.IsFoe(unit) && IsComing((BaseUnit)unit, me));

    /// <summary>Of those that the server moves it is only known that they fight.</summary>
    static bool IsComing(BaseUnit foe, BaseUnit me) =>
        Vector3.Distance(foe.LocalPosition, me.LocalPosition) < NearBy
        && (foe.PlayerObj.OrNull()?.Object.GetComponent<AI.EnemyAgent>()?.IsAfter(me) ?? foe.StateMachine.HasState(States.FightS));

    /// <summary>Nobody chats beside a fight, a dialogue or a banner, nor while somebody is at the walls of the hero's home.</summary>
    public static bool IsTimeForSmallTalk =>
        !IsHeroThreatened && !GUI.NoticeUIMsgQueue.IsCelebrating && !PanelManager.IsPanelOpened(GUI.PanelId.DIALOG)
        && !(RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) && Data.playerUnits.GetUnits().Exists(Foes.IsFoe));
}
