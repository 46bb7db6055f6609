namespace Mox.Units;

// Being hit: hurt actions play one after the other, and the unit can do nothing else in the meantime.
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
        // The frame clock is started last, since it may end the reaction within this call, if that is shorter than a frame.
        KeyEvent!.Play(ActionStates.HurtChunk, beAttack.ActionTime, beAttack, ActionStates.HurtData);
    }

    void PlayHurt(BeAttackData hurt, TimerSlot next)
    {
        if (hurt.NowActionId != 0) AnimationControl.FadeIn(hurt.NowActionId, controlSpeed: true);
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

    /// <summary>Pauses the hurt action for a moment, or slows it down.</summary>
    /// <param name="addTime">Whether the pause makes the reaction end later.</param>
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
