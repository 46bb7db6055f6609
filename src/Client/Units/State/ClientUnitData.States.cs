using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// What changes about a unit when its data gains or loses a state. The client calls these methods, and scripts may too.
public partial class ClientUnitData
{
    BaseUnit? Unit => Data.GetPlayerUnit(Pid);

    /// <summary>Sets or clears a state that this client decides by itself.</summary>
    public void SetState(uint state, bool on)
    {
        if (HasState(state) == on || Unit == null) return;
        States = on ? [.. states, state] : Without(state);
        if (on) OnStateAdd(state);
        else OnStateRemove(state);
    }

    uint[] Without(uint state) => Array.FindAll(states, other => other != state);

    public void OnStateAdd(uint state) => Change((Row)state, true);
    public void OnStateRemove(uint state) => Change((Row)state, false);

    void Change(Row state, bool on)
    {
        if (Unit is not { } unit) return;
        switch (state)
        {
            case Row.FightS: ChangeFight(unit, on); break;
            case Row.InvisibleS:
                if (on && CurrentTarget.Chosen == Pid) CurrentTarget.Choose(0);
                unit.State.Invisible = on;
                break;
            case Row.InPeaceAreaS: LuaUtils.CallLuaFunction("ChangeBattleUIs", Data.luaDataMgr, on, Data.CurrentRaidId); break;
            case Row.HuzhongwuSit when on: unit.SetActionGroupId(ActionGroups.Sitting, false); break;
            case Row.HuzhongwuSit: unit.ResetActionGroupId(false); break;
            case Row.Observe: Observe(unit, on); break;
            case Row.CastSkill:
                if (GameDataMgr.openAutoGetEnemyModel != 0) FightManager.ChangeSkillAreaEnabled(on, false);
                if (!on) unit.CancelActionState(0, false, false, noclearSelectSkill: true);
                break;
        }
    }

    void ChangeFight(BaseUnit unit, bool on)
    {
        if (!on) LogUtils.Debug("OnStateRemove UnitState.Fight");
        if (on) GuiUtils.ShowMessage(MessageConfig.IntoAttack);
        // A hero who wakes up at home or flees into the house is no longer fighting. But if enemies are still there, a message that the fight is over
        // would be wrong.
        else if (unit.State.IsMe && !FightManager.IsBesieged) GuiUtils.ShowMessage(MessageConfig.OutAttack);
        if (Type == EntityType.Player && on) unit.AnimationControl.EnterSkillGroup();
        else if (Type == EntityType.Player)
        {
            unit.State.ClearSkillGroupActionDelay();
            stopSkillGroupAction(null);
        }
        unit.ShowFight(on);
        ChangeFightRules(unit, on);
    }

    public void stopSkillGroupAction(object? data) => Unit?.AnimationControl.LeaveSkillGroup(false);

    /// <summary>In shared raids, a unit may use skills only during a fight. For the player's hero, the player decides.</summary>
    static void ChangeFightRules(BaseUnit unit, bool on)
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is { Type: RaidTypes.PveShare } && !unit.State.IsMe) unit.State.OpenNormalAttack = on;
        FightManager.InitNormalSkillProjector();
    }

    /// <summary>While the player's hero is only observing, tapping a unit doesn't target it.</summary>
    static void Observe(BaseUnit unit, bool on)
    {
        unit.State.isObserve = on;
        if (unit.State.IsMe) Data.isObserve = on;
    }
}
