namespace JqClient.Units;

// Locks that keep the unit from doing something for some seconds. Assigning a value can only prolong a lock; a Set method can also shorten it.
public partial class BaseClientState
{
    TimedLock pauseAnimation, jumpAnimation, noMove, noSkill, noRotation, noBreak, ignorePosition, noChangeFace, noLockFacing,
        noDeadFly, noPlayHurtEffect, buffSendBullet, buffTriggerFloat, isFreezeAction, pauseIdleAction, objectLock, noWasdInNav;

    public float PauseAnimationTime { get => pauseAnimation.Left; set => pauseAnimation.Extend(value); }
    public float JumpAnimationTime { get => jumpAnimation.Left; set => jumpAnimation.Extend(value); }
    public float NoMoveTime { get => noMove.Left; set => noMove.Extend(value); }
    public float NoSkillTime { get => noSkill.Left; set => noSkill.Extend(value); }
    public float NoRotationTime { get => noRotation.Left; set => noRotation.Extend(value); }
    public float NoBreakTime { get => noBreak.Left; set => noBreak.Extend(value); }
    public float IgnorePositionTime { get => ignorePosition.Left; set => ignorePosition.Extend(value, margin: 0.01f); }
    public float NoChangeFaceTime { get => noChangeFace.Left; set => noChangeFace.Extend(value); }
    public float NoLockFacingTime { get => noLockFacing.Left; set => noLockFacing.Extend(value); }
    public float NoDeadFlyTime { get => noDeadFly.Left; set => noDeadFly.Extend(value); }
    public float NoPlayHurtEffectTime { get => noPlayHurtEffect.Left; set => noPlayHurtEffect.Extend(value); }
    public float BuffSendBulletTime { get => buffSendBullet.Left; set => buffSendBullet.Extend(value); }
    public float BuffTriggerFloatTime { get => buffTriggerFloat.Left; set => buffTriggerFloat.Extend(value); }
    public float IsFreezeActionTime { get => isFreezeAction.Left; set => isFreezeAction.Extend(value); }
    public float PauseIdleActionTime { get => pauseIdleAction.Left; set => pauseIdleAction.Extend(value); }
    public float ObjectLockTime { get => objectLock.Left; set => objectLock.Extend(value); }
    public float NoWasdInNavTime { get => noWasdInNav.Left; set => noWasdInNav.Extend(value); }

    public void SetNoMoveTime(float time) => noMove.Set(time);
    public void SetNoSkillTime(float time) => noSkill.Set(time);
    public void SetNoBreakTime(float time) => noBreak.Set(time);

    public void ClearPauseAnimationTime() => pauseAnimation.Clear();
    public void ClearNoMoveTime() => noMove.Clear();
    public void ClearSkillTime() => noSkill.Clear();
    public void ClearNoRotation() => noRotation.Clear();
    public void ClearIgnorePositionTime() => ignorePosition.Clear();
    public void ClearNoChangeFaceTime() => noChangeFace.Clear();
    public void ClearBuffSendBulletTime() => buffSendBullet.Clear();
    public void ClearBuffTriggerFloatTime() => buffTriggerFloat.Clear();
    public void ClearIsFreezeAction() => isFreezeAction.Clear();
}
