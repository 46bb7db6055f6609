using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

// Whether the own hero is in a fight, and who means to strike him.
public partial class FightManager
{
    /// <summary>Somebody who comes for the hero is there in a few seconds.</summary>
    const float NearBy = 10;

    sealed class Blows : Singleton<Blows> { public double Last = double.NegativeInfinity; }

    /// <summary>A fight begins with the first blow between the own hero and a foe; <see cref="FightRule"/> says when it is over.</summary>
    public static bool IsInFight => Clock.Time - Blows.Instance.Last < FightRule.Quiet;

    /// <summary>A foe has struck the own hero.</summary>
    internal static void NoteBlow() => Blows.Instance.Last = Clock.Time;

    /// <summary>The own hero has struck: a foe who falls at the first blow makes no fight, nor does an animal that he hunts.</summary>
    internal static void NoteOwnBlow(BaseUnit target)
    {
        if (IsInFight || target.ClientData.Hp > 0 && (target is PlayerUnit || Foes.IsFoe(target))) NoteBlow();
    }

    /// <summary>In every frame: the hero raises his weapon, or lowers it. His death and a change of place end a fight at once.</summary>
    internal static void TellOfFight()
    {
        if (Data.IsLeaveScene || Data.myPlayerUnit is { IsDead: true }) Blows.Instance.Last = double.NegativeInfinity;
        else if (Data.myPlayerUnit is { CanUseRes: true } me) me.ClientData.SetState((uint)States.FightS, IsInFight);
    }

    /// <summary>Somebody near by has noticed him and means to strike.</summary>
    internal static bool IsHunted =>
        Data.myPlayerUnit is { IsDead: false } me && Data.playerUnits.GetUnits().Exists(unit => Foes.IsFoe(unit) && IsComing((BaseUnit)unit, me));

    /// <summary>Somebody is at the walls of the hero's home.</summary>
    internal static bool IsBesieged => RaidUtils.CheckInHomeRaid(Data.CurrentRaidId) && Data.playerUnits.GetUnits().Exists(Foes.IsFoe);

    /// <summary>Of those that the server moves it is only known that they fight.</summary>
    static bool IsComing(BaseUnit foe, BaseUnit me) =>
        Vector3.Distance(foe.LocalPosition, me.LocalPosition) < NearBy
        && (foe.PlayerObj.OrNull()?.Object.GetComponent<AI.EnemyAgent>()?.IsAfter(me) ?? foe.StateMachine.HasState(States.FightS));
}
