namespace Mox.Actions;

/// <summary>All animation players of a unit. Commands go to each of them, questions to the main one.</summary>
public partial class UnitAnimationControl
{
    readonly List<BaseUnitAnimation> unitAnimations = [];

    public string modelId = "";
    /// <summary>The sound of the unit's weapon when it attacks.</summary>
    public string weaponAudioName = "";

    public List<BaseUnitAnimation> UnitAnimations => unitAnimations;
    public BaseUnitAnimation? MainAnimation { get; set; }

    public void AddUnitAnimation(BaseUnitAnimation unitAnimation, bool mainAnimation)
    {
        unitAnimations.Add(unitAnimation);
        if (mainAnimation) MainAnimation = unitAnimation;
    }

    public void RemoveUnitAnimation(BaseUnitAnimation unitanimation)
    {
        if (unitAnimations.RemoveAll(a => a == unitanimation) > 0) unitanimation.DestroyNow();
        if (MainAnimation == unitanimation) MainAnimation = null;
    }

    internal void FadeIn(uint actionId, bool controlSpeed = false) =>
        Play(actionId, controlSpeed, UnitAnimation.QuickFade, noCrossFade: false, isAttackTarget: false);

    /// <summary>Plays an action without ending any other one. It shows only as far as no action of a higher layer moves the same bones.</summary>
    internal void PlayAlong(uint actionId) => Blend(actionId, 1, UnitAnimation.QuickFade);

    /// <param name="controlSpeed">Whether the action stops while the unit is paused.</param>
    /// <param name="isAttackTarget">Whether the attack will hit, which may sound different.</param>
    public void Play(uint actionId, bool controlSpeed, float fadeTime, bool noCrossFade, bool isAttackTarget)
    {
        if (MainAnimation == null)
        {
            LogUtils.Warn($"the model '{modelId}' has no animations, so it can't play the action {actionId}: is 'IsEmptyAction' set by mistake in the table GeneralModel?");
            return;
        }
        var fades = !noCrossFade && MainAnimation.CheckCrossFade(actionId, true);
        foreach (var animation in unitAnimations)
        {
            if (fades) animation.CrossFade(actionId, fadeTime, controlSpeed);
            else animation.Play(actionId, controlSpeed);
            if (!JudgeDistance() || animation.GetAnimationData(actionId) is not ActionConfigData cfg) continue;
            var sound = ActionTypes.IsWeaponAttack(actionId) ? weaponAudioName : cfg.ActionAudioName;
            AudioManager.Instance.PlayActionAudio(sound, MainAnimation.BaseUnit?.SoundKey ?? "", isAttackTarget, Body);
        }
    }

    public void PlayAnimationAudio(uint animationName, string unitID)
    {
        if (!JudgeDistance()) return;
        foreach (var animation in unitAnimations)
        {
            if (animation.GetAnimationData(animationName) is not ActionConfigData cfg) continue;
            if (animationName == ActionTypes.Flinch) AudioManager.Instance.PlayPlayerAudio(cfg.ActionAudioName, Body);
            else AudioManager.Instance.PlayActionAudio(cfg.ActionAudioName, unitID, false, Body);
        }
    }

    Transform? Body => MainAnimation?.BaseUnit?.PlayerObj;

    /// <summary>Whether the unit is near enough for the player's hero to hear it.</summary>
    public bool JudgeDistance() =>
        MainAnimation?.BaseUnit is { } unit && Data.myPlayerUnit is { } me
        && Vector3.Distance(unit.LocalPosition, me.LocalPosition) <= GameConfig.AudioRadius;

    public void Stop(uint actionId, bool timeOver) { foreach (var a in unitAnimations) a.Stop(actionId, timeOver); }
    public void StopActionForce(uint actionId) => Stop(actionId, true);

    /// <param name="layer">An action type. The layer that it plays in is faded out.</param>
    public void FadeOut(uint layer, float time, bool timeOver) { foreach (var a in unitAnimations) a.FadeOut(layer, time, timeOver); }

    /// <summary>Fades the action out if its record and its layer allow that; otherwise stops it.</summary>
    /// <param name="time">Seconds; 0 for the usual fade.</param>
    public void FadeOrStopAction(uint actionId, float time, bool timeOver)
    {
        var canFade = CheckCrossFade(actionId, false) && AnimationUtil.EmptyClipOf(GetAnimationData(actionId)!.Layer) != null;
        if (canFade) FadeOut(actionId, time > 0 ? time : UnitAnimation.UsualFade, timeOver);
        else Stop(actionId, timeOver);
    }

    public bool CheckCrossFade(uint actionType, bool fadeIn) => MainAnimation?.CheckCrossFade(actionType, fadeIn) ?? false;
    internal bool IsPlaying(uint actionType) => MainAnimation?.CheckIsPlay(actionType) ?? false;
    public float GetAnimationTime(uint actionType) => MainAnimation?.GetAnimationTime(actionType) ?? 0;
    public BaseActionConfigData? GetAnimationData(uint actionType) => MainAnimation?.GetAnimationData(actionType);
}
