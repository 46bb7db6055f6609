using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// In which state blows, its own and those of others, have left a unit that this client plays, so that a look at the map doesn't help it up. It holds what is
/// left of each time, so nobody has to know for how long time has stood still.
/// </summary>
/// <param name="Helpless">For how many more seconds it can't act, since it staggers, or ice or a whirlwind holds it.</param>
/// <param name="IsNext">Whether it strikes next, since a stagger has cost it a blow.</param>
/// <param name="Buffs">What makes it limp, and for how many more seconds. The scripts know what works on the own hero.</param>
/// <param name="Rests">Its cool-downs.</param>
sealed record Poise(float Helpless, bool IsNext, (uint Id, ulong By, float Left)[] Buffs, (uint Skill, float Left)[] Rests)
{
    static CoolDowns RestsOf(BaseUnit unit) => unit.State.IsMe ? Data.skillCdList : unit.Rests;

    public static Poise Of(BaseUnit unit)
    {
        var staggers = unit.StateMachine.HasState(States.StiffS) ? IdleForSeconds.LeftOf(unit.stiffCo) : 0;
        return new(Math.Max(staggers, Math.Max(unit.State.IsFreezeActionTime, unit.State.BuffTriggerFloatTime)), unit.StateMachine.HasState(States.MianYinS),
            unit.State.IsMe ? [] : [.. unit.Buffs.Values.Select(static buff => (buff.Id, buff.ReleaserId, FightManager.TimeLeft(buff)))],
            RestsOf(unit).Running);
    }

    public void GiveBack(BaseUnit unit)
    {
        if (Helpless > 0)
        {
            unit.StateMachine.RaiseEvent(UnitState.Stiff);
            unit.stiffCo = CoroutineMgr.Instance.StartCoroutine(StandUp(unit));
        }
        if (IsNext) unit.StateMachine.AddState((uint)States.MianYinS);
        RestsOf(unit).Running = Rests;
        foreach (var (id, by, left) in Buffs) FightManager.GiveBuff(unit, id, by, left);
    }

    IEnumerator StandUp(BaseUnit unit)
    {
        yield return new IdleForSeconds(Helpless);
        unit.StateMachine.RemoveState(States.StiffS);
    }
}
