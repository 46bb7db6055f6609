using States = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Engine;

/// <summary>
/// The effects of recent hits on a unit that this client controls: it may be staggering, limping, or resting after its own attack. Looking at the map
/// doesn't change this, since time stands still in the meantime. So all times here are in seconds left.
/// </summary>
/// <param name="Helpless">How many more seconds the unit can't act, because it is staggering, frozen or caught in a whirlwind.</param>
/// <param name="IsNext">Whether the unit can't be staggered until it has attacked, because the last stagger cost it an attack.</param>
/// <param name="Buffs">What makes the unit limp, and for how many more seconds. Empty for the player's hero, whose buffs the scripts know.</param>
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
