namespace JqClient.Actions;

public partial class UnitAnimation
{
    const float ShortestStep = 0.1f;

    protected Transform? leftFootEffectPoint, rightFootEffectPoint;
    protected double lastFootstepTime;
    bool leftFootPrint, rightFootPrint;

    protected virtual void CheckPlayFootSound() { }

    /// <summary>Called for each footstep, to play its effect and leave a footprint.</summary>
    protected virtual void SetEnableActionEffect(Vector3 position, BaseActionConfigData cfg, bool playMoveDecal) { }

    /// <summary>Shows the steps of both feet in turn: each foot steps once while the clip is in the part where that foot touches the ground.</summary>
    public void PlayFootEffectAndDecal(uint actionType, bool playMoveDecal)
    {
        if (Unit.IsJump || Unit.IsRideOn || state!.JumpAnimationTime > 0 || GetAnimationData(actionType) is not { } cfg) return;
        CheckPlayFootSound();
        if (cfg.FootPlayPer is not [var leftFrom, var leftTo, var rightFrom, var rightTo, ..]) return;
        if (leftFootEffectPoint is not { } left || rightFootEffectPoint is not { } right) return;
        if (AnimationUtil.StateOf(animationComponent, cfg) is not { } clip) return;
        var part = clip.NormalizedTime - Math.Floor(clip.NormalizedTime);
        if (part >= leftFrom && part <= leftTo && !leftFootPrint) Step(left, isLeft: true);
        if (part >= rightFrom && part <= rightTo && !rightFootPrint) Step(right, isLeft: false);

        void Step(Transform foot, bool isLeft)
        {
            leftFootPrint = isLeft;
            rightFootPrint = !isLeft;
            if (Clock.Time > lastFootstepTime + ShortestStep) SetEnableActionEffect(foot.Position, cfg, playMoveDecal);
        }
    }
}
