namespace JqClient;

// Timers of actions, and how an action's traces are removed.
public partial class Unit
{
    /// <summary>Pauses the skill's action; starts the next step of an action list, of a hurt list; starts a cool-down; switches an enemy's action group.</summary>
    internal readonly TimerSlot pauseActionDelay = new(), ActionListDelay = new(), BeAttackActionListDelay = new(), updateSkillCdDelay = new(),
        serverActionGroupDelay = new(), LoadCompleteDelay = new();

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
        BeAttackActionListDelay.Cancel();
        clientState.PauseAnimationNormalTime = 0;
        KeyEvent?.Cancel("3");
    }

    public void ClearUpdateSkillCdDelay() => updateSkillCdDelay.Cancel();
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

    // TODO EffectData: EffectList, ActionEffectList, ModelEffectList, LoadCompleteAddEffect, canDestroyEffectList,
    // ClearActionEffect, ClearLoadEffect, CheckCanDestroyEffectList
}
