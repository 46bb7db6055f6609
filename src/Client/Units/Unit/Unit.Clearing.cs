namespace JqClient;

// Timers of actions, and how an action's traces are removed.
public partial class Unit
{
    /// <summary>Pauses a skill's action at its time.</summary>
    private protected readonly TimerSlot pauseActionDelay = new();
    /// <summary>Start the next step of a list of actions, and the second step of a hurt.</summary>
    private protected readonly TimerSlot ActionListDelay = new(), beAttackActionListDelay = new();
    private protected readonly TimerSlot updateSkillCdDelayId = new(), serverActionGroupDelay = new(), LoadCompleteDelay = new();

    public ulong BeAttackActionListDelay { get => beAttackActionListDelay.Id; set => beAttackActionListDelay.Id = value; }

    /// <summary>The id of a timer that scripts started.</summary>
    public ulong SkillGroupActionDelay { get; set; }

    /// <summary>Ends what a skill holds back. A completed one keeps the unit standing for its time.</summary>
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

    /// <summary>Back to the model from before a temporary one.</summary>
    public void ResetChangeModel()
    {
        if (NormalModelId == 0) return;
        baseClientData.ModelId = NormalModelId;
        LoadModel(NormalModelId, true);
    }
}
