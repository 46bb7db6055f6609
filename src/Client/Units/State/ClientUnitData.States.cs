using Mox.GUI;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// What changes on a unit when its data gets a state or loses one. The client calls these methods, and scripts may too.
public partial class ClientUnitData
{
    BaseUnit? Unit => Data.GetPlayerUnit(Pid);

    /// <summary>Gives or takes a state that this client decides by itself.</summary>
    public void SetState(uint state, bool on)
    {
        if (HasState(state) == on || Unit == null) return;
        States = on ? [.. states, state] : Array.FindAll(states, other => other != state);
        if (on) OnStateAdd(state);
        else OnStateRemove(state);
    }

    public void OnStateAdd(uint state)
    {
        if (Unit is not { } unit) return;
        switch ((Row)state)
        {
            case Row.FightS:
                GuiUtils.ShowMessage(MessageConfig.IntoAttack);
                if (Type == EntityType.Player) unit.AnimationControl.EnterSkillGroup();
                ChangeFightRules(unit, true);
                break;
            case Row.InvisibleS:
                if (Data.mouseClickTargetId == Pid) Data.mouseClickTargetId = 0;
                unit.State.Invisible = true;
                break;
            case Row.InPeaceAreaS: ChangeBattleUIs(true); break;
            case Row.HuzhongwuSit: unit.SetActionGroupId(ActionGroups.Sitting, false); break;
            case Row.Observe: Observe(unit, true); break;
            case Row.CastSkill: HideReach(true); break;
        }
    }

    public void OnStateRemove(uint state)
    {
        if (Unit is not { } unit) return;
        switch ((Row)state)
        {
            case Row.FightS:
                LogUtils.Debug("OnStateRemove UnitState.Fight");
                if (unit.State.IsMe) GuiUtils.ShowMessage(MessageConfig.OutAttack);
                if (Type == EntityType.Player)
                {
                    unit.State.ClearSkillGroupActionDelay();
                    stopSkillGroupAction(null);
                }
                ChangeFightRules(unit, false);
                break;
            case Row.InvisibleS: unit.State.Invisible = false; break;
            case Row.InPeaceAreaS: ChangeBattleUIs(false); break;
            case Row.HuzhongwuSit: unit.ResetActionGroupId(false); break;
            case Row.Observe: Observe(unit, false); break;
            case Row.CastSkill:
                HideReach(false);
                unit.CancelActionState(0, false, false, noclearSelectSkill: true);
                break;
        }
    }

    /// <summary>Leaves the fighting posture.</summary>
    public void stopSkillGroupAction(object? data) => Unit?.AnimationControl.LeaveSkillGroup(false);

    /// <summary>In shared raids a unit may use skills only during a fight. For the own hero the player decides that.</summary>
    static void ChangeFightRules(BaseUnit unit, bool on)
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is { Type: RaidTypes.PveShare } && !unit.State.IsMe) unit.State.OpenNormalAttack = on;
        FightManager.InitNormalSkillProjector();
    }

    /// <summary>While the own hero only watches, a tap on a unit doesn't lock it.</summary>
    static void Observe(BaseUnit unit, bool on)
    {
        unit.State.isObserve = on;
        if (unit.State.IsMe) Data.isObserve = on;
    }

    static void HideReach(bool hide)
    {
        if (GameDataMgr.openAutoGetEnemyModel != 0) FightManager.ChangeSkillAreaEnabled(hide, false);
    }

    static void ChangeBattleUIs(bool inPeace) =>
        LuaUtils.CallLuaFunction("ChangeBattleUIs", Data.luaDataMgr, inPeace, Data.CurrentRaidId);
}
