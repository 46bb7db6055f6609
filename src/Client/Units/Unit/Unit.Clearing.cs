namespace JqClient;

// The timers of a unit's actions, and how everything that an action has set is cleared.
public partial class Unit
{
    /// <summary>The timer that pauses a skill's action if the skill's row says so.</summary>
    private protected readonly TimerSlot pauseActionDelay = new();
    /// <summary>The timers that start the next step of a list of actions, and the second step of a reaction to a hit.</summary>
    private protected readonly TimerSlot ActionListDelay = new(), beAttackActionListDelay = new();
    private protected readonly TimerSlot updateSkillCdDelayId = new(), serverActionGroupDelay = new(), LoadCompleteDelay = new();

    public ulong BeAttackActionListDelay { get => beAttackActionListDelay.Id; set => beAttackActionListDelay.Id = value; }

    /// <summary>The id of a timer that a script of another world may have started.</summary>
    public ulong SkillGroupActionDelay { get; set; }

    /// <summary>
    /// Clears what a skill has kept the unit from doing. After a completed skill, the unit still can't walk for as long as the skill's row says.
    /// </summary>
    public void ClearSkillState(bool isCompleteAction)
    {
        AddKeyEvent();
        pauseActionDelay.Cancel();
        ActionListDelay.Cancel();
        if (!isCompleteAction) clientState.ClearNoMoveTime();
        clientState.ClearSkillTime();
        clientState.ClearNoRotation();
        Motor.ClearForceRotation();
        clientState.ClearSkillGroupActionDelay();
        clientState.TeleportTrigger = false;
    }

    public void ClearHurtState()
    {
        beAttackActionListDelay.Cancel();
        clientState.PauseAnimationNormalTime = 0;
        KeyEvent?.Cancel(ActionStates.HurtChunk);
    }

    public void ClearUpdateSkillCdDelay() => updateSkillCdDelayId.Cancel();
    public void ClearEnemyActionGroupDelay() => serverActionGroupDelay.Cancel();

    public void ClearIsFreezeAction()
    {
        clientState.ClearIsFreezeAction();
        clientState.ClearPauseAnimationTime();
    }

    public void ResetChangeModel()
    {
        if (NormalModelId == 0) return;
        baseClientData.ModelId = NormalModelId;
        LoadModel(NormalModelId, true);
    }
}
