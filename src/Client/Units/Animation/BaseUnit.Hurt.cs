
namespace Mox.Units;

// Being hit: a list of hurt actions, one after the other, while the unit is out of control.
public partial class BaseUnit
{
    public virtual void CastHurtState(BeAttackData beAttack)
    {
        ClearSkillState(false);
        ClearHurtState();
        // TODO BaseUnit.CancelActionState(0, false, false, false)
        AnimationControl.ClearAllPlayCallBack();
        State.EnterBeAttack(beAttack);
        AddKeyEvent();
        KeyEvent?.Cancel("4");
        KeyEvent?.Cancel("3");
        KeyEvent?.Play("3", beAttack.ActionTime, beAttack, 2);
        PlayHurt(beAttack, BeAttackActionListDelay);
    }

    void PlayHurt(BeAttackData hurt, TimerSlot next)
    {
        if (hurt.NowActionId == 0) return;
        AnimationControl.Play(hurt.NowActionId, true, 0.1f, false, false);
        if (hurt.ActionIds is { Count: > 0 } && hurt.NowActionTime > 0) next.Start(hurt.NowActionTime, () => checkBeAttackActionList(hurt));
    }

    public void checkBeAttackActionList(object data)
    {
        var hurt = (BeAttackData)data;
        if (hurt.NowActionId != 0) AnimationControl.FadeOrStopAction(hurt.NowActionId, 0.2f, true);
        hurt.GetNowAction();
        PlayHurt(hurt, ActionListDelay);
    }

    /// <summary>Holds the hurt action for a moment, or slows it.</summary>
    public void AddHurtPause(float time, bool addTime, float speed)
    {
        if (addTime && KeyEvent?.GetChunk("3") is { } chunk)
        {
            chunk.frameCount = chunk.BaseFrameCount + (int)(chunk.frameRate * time);
            chunk.duration = chunk.frameTime * chunk.frameCount;
        }
        AnimationControl.ClearActionPause();
        State.PauseAnimationTime = time;
        State.PauseAnimationNormalTime = time;
        State.PauseAnimationSpeed = speed;
    }
}
