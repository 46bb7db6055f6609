using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// The state in which blows have left a unit that this client plays: it may stagger, limp, or rest from its own blow. A look at the map doesn't change it, since
/// time stands still meanwhile. So all times here are the seconds that are left.
/// </summary>
/// <param name="Helpless">For how many more seconds the unit can't act, since it staggers, or ice or a whirlwind holds it.</param>
/// <param name="IsNext">Whether no stagger comes upon the unit before it has struck, since the last one has cost it a blow.</param>
/// <param name="Buffs">What makes the unit limp, and for how many more seconds. Empty for the own hero, whose buffs the scripts know.</param>
/// <param name="Rests">The unit's cool-downs.</param>
sealed record Poise(float Helpless, bool IsNext, (uint Id, ulong By, float Left)[] Buffs, (uint Skill, float Left)[] Rests)
{
    static CoolDowns RestsOf(BaseUnit unit) => unit.State.IsMe ? Data.skillCdList : unit.Rests;

    public static Poise Of(BaseUnit unit)
    {
        var staggers = unit.StateMachine.HasState(States.StiffS) ? IdleForSeconds.LeftOf(unit.stiffCo) : 0;
        return new(Math.Max(staggers, Math.Max(unit.State.IsFreezeActionTime, unit.State.BuffTriggerFloatTime)), unit.StateMachine.HasLostBlow,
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
        if (IsNext) unit.StateMachine.HasLostBlow = true;
        RestsOf(unit).Running = Rests;
        foreach (var (id, by, left) in Buffs) FightManager.GiveBuff(unit, id, by, left);
    }

    IEnumerator StandUp(BaseUnit unit)
    {
        yield return new IdleForSeconds(Helpless);
        unit.StateMachine.RemoveState(States.StiffS);
    }
}
