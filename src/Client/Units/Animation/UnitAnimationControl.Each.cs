/*
 * Keeps a unit's animation players in step: a call loops over the shared unitAnimations list, and
 * each player changes its own clips, timers and flags. In a frame, OnUpdate has to run before
 * OnLateUpdate, which turns the legs by the speed and velocity measured there. Destroy empties the
 * list, after which these calls do nothing.
 */
namespace Mox.Actions;

// Calls that are simply passed on to every animation player of the unit.
public partial class UnitAnimationControl
{
    public void ResetAnimationCfg(bool crossFade)
    {
        foreach (var a in unitAnimations)
        {
            // A reset gives clips their starting weights, so -1 makes the next frame weigh them
            // again even if idleWeight has not changed.
            a.LastIdleWeight = -1;
            a.ResetAnimationCfg(crossFade);
        }
    }

    public void SetEnable(bool enable)
    {
        foreach (var a in unitAnimations)
        {
            // Enabled halts the frame updates, while disable keeps a reset from setting the clips
            // up.
            a.Enabled = enable;
            a.disable = !enable;
        }
    }

    public void StopAll() { foreach (var a in unitAnimations) a.animationComponent.OrNull()?.StopAll(); }
    internal void Blend(uint actionId, float weight, float time) { foreach (var a in unitAnimations) a.Blend(actionId, weight, time); }
    public void SetTime(uint actionId, float time) { foreach (var a in unitAnimations) a.SetTime(actionId, time); }
    public void SetOnlyUpBodyRotation(bool enable) { foreach (var a in unitAnimations) a.OnlyUpBodyRotation = enable; }
    public void SetNoUpbodyRotation(bool noUpbodyRotation) { foreach (var a in unitAnimations) a.NoUpbodyRotation = noUpbodyRotation; }
    public void CheckClientIdleHurtAction(bool play) { foreach (var a in unitAnimations) a.CheckClientIdleHurtAction(play); }
    public void CheckPause() { foreach (var a in unitAnimations) a.CheckPause(); }
    public void StopSound() { foreach (var a in unitAnimations) a.StopSound(); }
    public void StopPlayCallBack(uint actionId, bool cancel) { foreach (var a in unitAnimations) a.StopPlayCallBack(actionId, cancel); }

    public void PlayShootAction(uint actionId, int actionIndex)
    {
        foreach (var a in unitAnimations) a.PlayShootAction(actionId, actionIndex);
    }

    public void AddPlayCallBack(uint actionId, float actionTime)
    {
        foreach (var a in unitAnimations) a.AddPlayCallBack(actionId, actionTime);
    }

    /// <summary>
    /// With 2, 0.3 and 0, the weight starts to fall after 2 seconds and takes 0.3 more to reach 0,
    /// unless the unit is then dead or in a skill.
    /// </summary>
    public void AddBlendCallBack(uint actionId, float actionTime, float fadeOutTime, float fadeOutValue)
    {
        foreach (var a in unitAnimations) a.AddBlendCallBack(actionId, actionTime, fadeOutTime, fadeOutValue);
    }

    public void ClearAllPlayCallBack()
    {
        foreach (var a in unitAnimations)
        {
            a.ClearAllPlayCallBack();
            a.ClearAllBlendCallBack();
        }
    }

    /// <summary>
    /// Clears only the flag, not the clip's speed. While the pause time still runs, the next
    /// CheckPause pauses the current action again.
    /// </summary>
    public void ClearActionPause() { foreach (var a in unitAnimations) a.isPause = false; }

    /// <summary>Keeps the unit from random idle and walking actions for a while. This never shortens a wait.</summary>
    public void SetClientIdleAndMoveActionTime(float time)
    {
        // With 5 seconds left of the idle wait and 1 of the walking wait, a time of 3 leaves 5 and
        // 3.
        foreach (var a in unitAnimations) a.CheckClientIdleActionTime = a.CheckClientMoveActionTime = time;
    }

    public void InitAnimation(BaseActionConfigData data) { foreach (var a in unitAnimations) a.InitAnimation(data, false); }
    public void EnterSkillGroup() { foreach (var a in unitAnimations) a.EnterSkillGroup(); }
    public void LeaveSkillGroup(bool noplayAction) { foreach (var a in unitAnimations) a.LeaveSkillGroup(noplayAction); }
    public void OnUpdate(float deltaTime) { foreach (var a in unitAnimations) a.OnUpdate(deltaTime); }
    public void OnLateUpdate(float deltaTime) { foreach (var a in unitAnimations) a.OnLateUpdate(deltaTime); }

    public void Destroy()
    {
        foreach (var a in unitAnimations)
        {
            // Ends timers and sound but leaves the component, so DestroyNow has to follow.
            a.Destroy();
            a.DestroyNow();
        }
        unitAnimations.Clear();
        MainAnimation = null;
    }
}
