namespace JqClient.Actions;

// Starts and ends actions. Nothing happens if the model lacks the action.
public partial class UnitAnimation
{
    /// <param name="controlSpeed">Whether the action stops while the unit is paused.</param>
    public BaseActionConfigData? Play(uint actionId, bool controlSpeed) => Begin(actionId, controlSpeed, AnimationUtil.PlayMode, 0);

    public void CrossFade(uint actionId, float fadeTime, bool controlSpeed) =>
        Begin(actionId, controlSpeed, AnimationUtil.CrossFadeMode, fadeTime);

    BaseActionConfigData? Begin(uint actionId, bool controlSpeed, int mode, float fadeTime)
    {
        if (controlSpeed) nowAnimationId = actionId;
        playNowActionId = actionId;
        Pause(actionId, false, 0);
        isPause = false;
        var cfg = AnimationUtil.Play(actionId, animationComponent, modelId, Group, Equip, actionDict, mode, fadeTime, 1);
        PlayActionEffect(cfg);
        return cfg;
    }

    protected void PlayActionEffect(BaseActionConfigData? cfg)
    {
        for (var i = 0; i < cfg?.ActionEffect?.Length; i++)
        {
            var delay = i < cfg.ActionEffectFrames?.Length ? cfg.ActionEffectFrames[i] : 0;
            var effect = EffectMgr.Instance.PlayEffectsForUnit(Unit, cfg.ActionEffect[i], Unit.LocalPosition, true, 0, delay);
            BaseFightManager.InsertActionEffect(cfg.Type, Unit.Id, effect);
        }
    }

    /// <summary>Changes the weight of the action's clip over some time, without touching any other clip.</summary>
    public void Blend(uint actionId, float targetWeight, float time) =>
        AnimationUtil.Play(actionId, animationComponent, modelId, Group, Equip, actionDict, AnimationUtil.BlendMode, time, targetWeight);

    /// <param name="timeOver">True when the action ran its full time; otherwise the effects that it has created end with it.</param>
    public BaseActionConfigData? Stop(uint actionId, bool timeOver)
    {
        if (actionId == nowAnimationId)
        {
            Pause(actionId, false, 0);
            nowAnimationId = 0;
            // The paused action is over, and so is its pause. A change of posture or weapon may have been waiting for this.
            isPause = false;
        }
        if (actionId == playNowActionId) playNowActionId = 0;
        if (state != null) BaseFightManager.RemoveActionEffect(Unit.Id, actionId, timeOver);
        return AnimationUtil.Stop(actionId, animationComponent, modelId, actionDict, Group, Equip);
    }

    /// <summary>Fades the action's layer out; only layers 4, 5 and 6 can.</summary>
    public void FadeOut(uint actionType, float time, bool timeOver)
    {
        if (state != null) BaseFightManager.RemoveActionEffect(Unit.Id, actionType, timeOver);
        AnimationUtil.FadeOut(actionType, animationComponent, modelId, Group, Equip, actionDict, time);
    }

    public void Pause(uint actionId, bool pause, float speed)
    {
        if (actionId != 0) AnimationUtil.Pause(actionId, modelId, pause, speed, animationComponent, actionDict, Group, Equip);
    }

    public BaseActionConfigData? SetSpeed(uint actionId, float speed) =>
        AnimationUtil.SetSpeed(actionId, modelId, speed, animationComponent, actionDict, Group, Equip);

    public BaseActionConfigData? SetWeight(uint actionId, float weight) =>
        AnimationUtil.SetWeight(actionId, weight, animationComponent, modelId, Group, Equip, actionDict);

    public BaseActionConfigData? SetTime(uint actionId, float time) =>
        AnimationUtil.SetTime(actionId, modelId, time, animationComponent, actionDict, Group, Equip);

    public bool CheckIsPlay(uint actionType) =>
        AnimationUtil.CheckIsPlay(actionType, modelId, animationComponent, actionDict, Group, Equip);

    public bool CheckCrossFade(uint actionType, bool fadeIn) =>
        AnimationUtil.CheckCrossFade(actionType, modelId, actionDict, Group, Equip, fadeIn);

    public float GetAnimationTime(uint actionType) =>
        AnimationUtil.GetAnimationTime(actionType, modelId, Group, GetAnimationData(actionType), animationComponent);

    public BaseActionConfigData? GetAnimationData(uint actionType) =>
        AnimationUtil.Find(actionType, modelId, Group, Equip, actionDict);

    public virtual void PlayShootAction(uint actionId, int actionIndex) => Play(actionId, false);
}
