using JqConfig.TwoDimConfig;
using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

// What the coming and going of a state does, per kind. NPCs, vehicles and traps react to none.

public class PlayerUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    readonly TimerSlot idleVoice = new();
    bool hasSpoken;

    PlayerUnit? Unit => GameDataMgr.Instance.GetPlayerUnit(Pid) as PlayerUnit;
    bool IsMe => Pid == GameDataMgr.Instance.myId;

    public override void RegisterStateChangeEvents()
    {
        AddStateChangeEvents(Row.NormalS, OnNormal);
        AddStateChangeEvents(Row.MoveS, OnMove);
        AddStateChangeEvents(Row.GatherS, ApplyLateEquipment);
        AddStateChangeEvents(Row.CastSkill, OnCastSkill);
        // TODO GatherMgr.OnStopGatherHandler: the end of SingSkill
        AddStateChangeEvents(Row.Sneak, OnSneak);
        AddStateChangeEvents(Row.Shower, on => Tell(EventConstants.MESSAGE_SHOWER_STATE_REFRESH, on));
        AddStateChangeEvents(Row.Sleep, on => Tell(EventConstants.MESSAGE_BED_STATE_REFRESH, on));
        AddStateChangeEvents(Row.StiffS, on => Stiffness.Change(Unit, on));
    }

    // Only the own hero speaks.
    void OnNormal(bool on)
    {
        if (!IsMe) return;
        if (on) Relax(0);
        else idleVoice.Cancel();
    }

    void Relax(float pause) => idleVoice.Start(pause + float.Lerp(GameConfig.IdleVoiceMinTime, GameConfig.IdleVoiceMaxTime, Random.Shared.NextSingle()), () =>
    {
        // While the interface is hidden something is being told.
        var alone = GUI.GuiMgr.Instance.uiTrans.OrNull()?.Object.ActiveInHierarchy == true;
        if (alone) AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.CHARACTER_RELAXATION);
        Relax(alone ? 4 : 0);
    });

    void OnMove(bool on)
    {
        if (!on || !IsMe || hasSpoken) return;
        hasSpoken = true;
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.START_WALK);
        EventConstants.TIME_MOVE_STOP.Listen(OnStopped);
    }

    /// <summary>The scripts tell when a walk is over; the next one is spoken of again.</summary>
    void OnStopped(Message message)
    {
        if (Convert.ToString(message.Body, System.Globalization.CultureInfo.InvariantCulture) != Pid.ToString(System.Globalization.CultureInfo.InvariantCulture)) return;
        hasSpoken = false;
        MessageManager.RemoveMessageListener(EventConstants.TIME_MOVE_STOP, OnStopped);
    }

    /// <summary>Equipment changed during a cast or a gather shows when that ends.</summary>
    void ApplyLateEquipment(bool on)
    {
        if (on || Unit?.userHeroData is not { IsChangeEquip: true } hero) return;
        Unit.AnimationControl.ResetAnimationCfg(false);
        hero.IsChangeEquip = false;
    }

    void OnCastSkill(bool on)
    {
        ApplyLateEquipment(on);
        if (!on || !IsMe || Unit is not { } me) return;
        me.State.MoveTweenRate = 0;
        me.ForceStopUnitMove();
    }

    void OnSneak(bool on)
    {
        if (Unit is not { } unit) return;
        if (on)
        {
            // TODO UserHero.ResetWeaponMeshRender
            unit.ChangeIdleActionAnim(1001);
            unit.LastActionGroupId = unit.State.ActionGroupId;
            unit.State.ActionGroupId = 2;
        }
        else unit.State.ActionGroupId = unit.LastActionGroupId;
        if (unit.userHeroData is { } hero) unit.ClientData.Speed = hero.GetMoveSpeed();
        unit.AnimationControl.ResetAnimationCfg(false);
        if (IsMe) EventConstants.MESSAGE_SNEAK_STATE_REFRESH.Send(on);
    }

    void Tell(EventConstants id, bool on) { if (Unit != null) id.Send(new object[] { on, Pid }); }
}

public class RobotUnitStateMachine(ulong pid) : PlayerUnitStateMachine(pid);

public class EnemyUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    public override void RegisterStateChangeEvents()
    {
        AddStateChangeEvents(Row.MoveS, _ => { });
        AddStateChangeEvents(Row.StiffS, on => Stiffness.Change(GameDataMgr.Instance.GetPlayerUnit(Pid), on));
    }
}

public class PetUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    public override void RegisterStateChangeEvents() => AddStateChangeEvents(Row.MoveS, _ => { });
}

public class NPCUnitStateMachine(ulong pid) : UnitStateMachine(pid);
public class VehicleUnitStateMachine(ulong pid) : UnitStateMachine(pid);

static class Stiffness
{
    /// <summary>A stiffened unit's attack never lands; stiffness that ends early needs no end any more.</summary>
    public static void Change(BaseUnit? unit, bool on)
    {
        if (unit == null) return;
        CoroutineMgr.Instance.CancelCoroutine(on ? unit.delayAttackEffectiveCo : unit.stiffCo);
        if (on) unit.delayAttackEffectiveCo = null;
        else unit.stiffCo = null;
    }
}
