namespace Mox.Actions;

/// <summary>The animation of ordinary units: knows the model's bones, feet and sounds.</summary>
public partial class BaseUnitAnimation : UnitAnimation
{
    protected BaseUnit? baseUnit;
    public BaseUnit? BaseUnit => baseUnit;

    protected SoundInstance? footSoundEvt, idleSoundEvt;

    public override void StopSound()
    {
        footSoundEvt?.Stop(fade: true);
        idleSoundEvt?.Stop(fade: true);
        footSoundEvt = idleSoundEvt = null;
    }

    protected override void BeforeInit(string modle, BaseClientState State)
    {
        randomActionDelay = GameConfig.RandomActionDelay;
        baseUnit = (BaseUnit)State.BaseUnit;
        actionDict = GameDataMgr.GetActionDicForModleId(modle);
        if (baseUnit.ClientData.Type == EntityType.Enemy) AddNormalAttack();

        var slot = baseUnit.ModelSlot;
        leftFootEffectPoint = slot?.LeftFootEffectPoint ?? slot?.LEFT_FOOT;
        rightFootEffectPoint = slot?.RightFootEffectPoint ?? slot?.RIGHT_FOOT;
        if (animationComponent.Alive()) PrepareClips(animationComponent);
    }

    /// <summary>Every enemy can attack. If a model has no attack action, it gets a standard one, which all units of the model share.</summary>
    void AddNormalAttack()
    {
        if (actionDict == null || actionDict.ContainsKey(ActionTypes.NormalAttack)) return;
        if (ActionConfig.GetConfig(ActionConfig.NormalAttack) is not { } attack) return;
        actionDict.TryAdd(AnimationUtil.GetActionType(ActionTypes.NormalAttack, attack.Group, 0), new ActionConfigData(attack));
    }

    /// <summary>Actions that share a clip each get a copy, so that each has its own layer, weight and speed.</summary>
    void PrepareClips(AnimationPlayer player)
    {
        foreach (var cfg in UnitUtils.GetRepeats(baseUnit!.GeneralModelId) ?? [])
        {
            var copy = cfg.GetAnimClipName();
            if (player[cfg.OriginalAniName!] is { } original && player[copy] == null) player.AddClip(original.Clip, copy);
        }
        foreach (var clip in player.States) clip.Enabled = false;
    }

    protected override void AfterInitAnimation(BaseActionConfigData cfg, string aniName, bool crossFade)
    {
        foreach (var name in cfg.OnlyBone ?? [])
            if (UnitUtils.NameToBone(name, baseUnit) is { } bone) animationComponent![aniName]?.AddMixing(bone);
        OnlyBoneDict.Remove(cfg.Key);
        if (cfg.OnlyBreakBone is { Length: > 0 } bones) baseUnit!.RagdollBreakBones = bones;
    }

    /// <param name="remove">True lets the action move the whole body; false limits it to the bones of its record again.</param>
    /// <param name="action">The action's type; 0 for the action that was started last.</param>
    public override void AddOrRemoveOnlyBone(bool remove, uint action) =>
        AddOrRemoveOnlyBone(remove, GetAnimationData(action == 0 ? playNowActionId : action));

    protected void AddOrRemoveOnlyBone(bool remove, BaseActionConfigData? cfg)
    {
        if (cfg is not { OnlyBone.Length: > 0, OnlyBoneWhenMove: true }) return;
        if (remove == OnlyBoneDict.GetValueOrDefault(cfg.Key) || AnimationUtil.StateOf(animationComponent, cfg) is not { } clip) return;
        OnlyBoneDict[cfg.Key] = remove;
        foreach (var name in cfg.OnlyBone)
        {
            if (UnitUtils.NameToBone(name, baseUnit) is not { } bone) continue;
            if (remove) clip.RemoveMixing(bone);
            else clip.AddMixing(bone);
        }
    }

    protected override void AfterOnLateUpdate(Quaternion q)
    {
        if (baseUnit?.ModelSlot is not { } slot || !animationComponent.Alive()) return;
        if (slot.root.Alive()) animationComponent.SetTurn(slot.root, q);
        if (slot.upbody.Alive()) animationComponent.SetTurn(slot.upbody, Quaternion.Conjugate(q));
    }

    protected override void SetEnableActionEffect(Vector3 position, BaseActionConfigData cfg, bool playMoveDecal)
    {
        lastFootstepTime = Clock.Time;
        foreach (var id in cfg.FootEffectIds ?? []) EffectMgr.Instance.PlayEffectsForUnit(baseUnit, id, position, true, 0, 0);
    }
}
