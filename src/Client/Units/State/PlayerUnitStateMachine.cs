using Row = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Units;

/// <summary>What changes about a hero when he enters or leaves a state. Only the player's own hero comments on it.</summary>
public class PlayerUnitStateMachine(ulong pid) : UnitStateMachine(pid)
{
    /// <summary>How many seconds longer the hero stays silent after he has said something.</summary>
    const float VoicePause = 4;

    readonly TimerSlot idleVoice = new();
    /// <summary>Whether the hero has already commented on this walk.</summary>
    bool isPlayMoveAduio;

    PlayerUnit? Unit => Data.GetPlayerUnit(Pid) as PlayerUnit;
    bool IsMe => Pid == Data.myId;

    public override void RegisterStateChangeEvents()
    {
        AddStateChangeEvents(Row.NormalS, OnChangeNormalStateHandler);
        AddStateChangeEvents(Row.MoveS, OnChangeMoveStateHandler);
        AddStateChangeEvents(Row.GatherS, ApplyLateEquipment);
        AddStateChangeEvents(Row.CastSkill, OnChangeCastSkillStateHandler);
        AddStateChangeEvents(Row.SingSkill, OnChangeSingSkillStateHandler);
        AddStateChangeEvents(Row.Sneak, OnChangeSneakStateHandler);
        AddStateChangeEvents(Row.Shower, isAdd => Announce(EventConstants.MESSAGE_SHOWER_STATE_REFRESH, isAdd));
        AddStateChangeEvents(Row.Sleep, OnChangeSleepStateHandler);
        AddStateChangeEvents(Row.StiffS, OnChangeStiffStateHandler);
    }

    void OnChangeSleepStateHandler(bool isAdd)
    {
        Announce(EventConstants.MESSAGE_BED_STATE_REFRESH, isAdd);
        Unit?.RenewXRay();
    }

    void OnChangeNormalStateHandler(bool isAdd)
    {
        if (!IsMe) return;
        if (isAdd) DelayTimePlayAudio(RandomVoiceDelay());
        else idleVoice.Cancel();
    }

    static float RandomVoiceDelay() => float.Lerp(GameConfig.IdleVoiceMinTime, GameConfig.IdleVoiceMaxTime, Dice.Shared.NextSingle());

    /// <summary>Lets the hero say something now and then, but not while a cutscene hides the interface.</summary>
    void DelayTimePlayAudio(float delayTime) => idleVoice.Start(delayTime, () =>
    {
        var maySpeak = GuiMgr.Instance.uiTrans.OrNull()?.Object.ActiveInHierarchy == true;
        if (maySpeak) AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.CHARACTER_RELAXATION);
        DelayTimePlayAudio(maySpeak ? RandomVoiceDelay() + VoicePause : delayTime);
    });

    void OnChangeMoveStateHandler(bool isAdd)
    {
        if (!isAdd || !IsMe || isPlayMoveAduio) return;
        isPlayMoveAduio = true;
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.START_WALK);
        // The hero starts to listen only on his first walk. A listener stays in memory, so every hero ever seen would stay there if they all listened
        // from the start.
        EventConstants.TIME_MOVE_STOP.Listen(PlayerStopMoveAudio);
    }

    /// <summary>Scripts send this at the end of a walk, with the unit's id as a number or a text.</summary>
    void PlayerStopMoveAudio(Message message)
    {
        if (FormattableString.Invariant($"{message.Body}") != $"{Pid}") return;
        isPlayMoveAduio = false;
        MessageManager.RemoveMessageListener(EventConstants.TIME_MOVE_STOP, PlayerStopMoveAudio);
    }

    void OnChangeCastSkillStateHandler(bool isAdd)
    {
        ApplyLateEquipment(isAdd);
        if (!isAdd || !IsMe || Unit is not { } me) return;
        me.State.MoveTweenRate = 0;
        me.ForceStopUnitMove();
    }

    void OnChangeSingSkillStateHandler(bool isAdd)
    {
        if (!isAdd && IsMe && !Data.IsInPvpRaid) GatherMgr.Instance.EndOpening(Unit);
    }

    /// <summary>If the hero's equipment changed while he was casting or gathering, his animations change only now that he has finished.</summary>
    void ApplyLateEquipment(bool isAdd)
    {
        if (isAdd || Unit?.userHeroData is not { IsChangeEquip: true } hero) return;
        Unit.AnimationControl.ResetAnimationCfg(true);
        hero.IsChangeEquip = false;
    }

    void OnChangeSneakStateHandler(bool isAdd)
    {
        if (Unit is not { } unit) return;
        if (isAdd)
        {
            unit.userHeroData?.ResetWeaponMeshRender(Pid, false);
            unit.ChangeIdleActionAnim(ActionTypes.Idle);
            unit.LastActionGroupId = unit.State.ActionGroupId;
        }
        unit.State.ActionGroupId = isAdd ? ActionGroups.Sneak : unit.LastActionGroupId;
        unit.RenewSpeed();
        unit.AnimationControl.ResetAnimationCfg(true);
        if (IsMe) EventConstants.MESSAGE_SNEAK_STATE_REFRESH.Send(isAdd);
    }

    void Announce(EventConstants id, bool isAdd)
    {
        if (Unit != null) id.Send(new object[] { isAdd, Pid });
    }
}

public class RobotUnitStateMachine(ulong pid) : PlayerUnitStateMachine(pid);
