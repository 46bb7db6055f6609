namespace Mox.Units;

// Being hit: a list of hurt actions, one after the other, while the unit is out of control.
public partial class BaseUnit
{
    const float HurtFadeOut = 0.2f;

    public override void AddKeyEvent()
    {
        if (KeyEvent != null) return;
        KeyEvent = new AnimationKey();
        KeyEvent.OnFinish += play_OnFinish;
        KeyEvent.OnKeyFrame += play_OnKeyFrame;
    }

    protected virtual void play_OnFinish(object sender, AnimationKeyEvent evt)
    {
        State.PauseAnimationNormalTime = 0;
        State.ActionStateId = ActionStates.None;
        if (evt.DataType == ActionStates.HurtData) EndHurt();
        else if (evt is { DataType: ActionStates.SkillData, Data: CastActionStateData cast }) FinishCast(cast);
    }

    public virtual void CastHurtState(BeAttackData beAttack)
    {
        CancelActionState(0, false, false, noclearSelectSkill: true);
        State.EnterBeAttack(beAttack);
        PlayHurt(beAttack, beAttackActionListDelay);
        // The frame clock is started last: it ends a hurt that is shorter than a frame within this call.
        KeyEvent!.Play(ActionStates.HurtChunk, beAttack.ActionTime, beAttack, ActionStates.HurtData);
    }

    void PlayHurt(BeAttackData hurt, TimerSlot next)
    {
        if (hurt.NowActionId == 0) return;
        AnimationControl.FadeIn(hurt.NowActionId, controlSpeed: true);
        if (hurt.ActionIds is { Count: > 0 } && hurt.NowActionTime > 0) next.Start(hurt.NowActionTime, () => checkBeAttackActionList(hurt));
    }

    public void checkBeAttackActionList(object data)
    {
        var hurt = (BeAttackData)data;
        if (State.BeAttack != hurt) return;
        if (hurt.NowActionId != 0) AnimationControl.FadeOrStopAction(hurt.NowActionId, HurtFadeOut, true);
        hurt.GetNowAction();
        PlayHurt(hurt, ActionListDelay);
    }

    internal void EndHurt()
    {
        ClearHurtState();
        if (State.InHurt()) State.ActionStateId = ActionStates.None;
        if (State.BeAttack is { NowActionId: not 0 and var action }) AnimationControl.FadeOrStopAction(action, HurtFadeOut, true);
        State.BeAttack = null;
        LeaveGrip();
    }

    /// <summary>Holds the hurt action for a moment, or slows it.</summary>
    /// <param name="addTime">Whether the hurt ends later because of the pause.</param>
    public void AddHurtPause(float time, bool addTime, float speed)
    {
        if (addTime) KeyEvent?.GetChunk(ActionStates.HurtChunk)?.Prolong(time);
        PauseAction(time, speed);
    }

    void PauseAction(float time, float speed)
    {
        AnimationControl.ClearActionPause();
        State.PauseAnimationTime = time;
        State.PauseAnimationNormalTime = time;
        State.PauseAnimationSpeed = speed;
    }
}
