namespace JqClient.Actions;

/// <summary>
/// Plays a unit's actions on its model. Actions are named by type; posture and weapon decide which clip is played. The idle and walking clips follow
/// the measured speed.
/// </summary>
public partial class UnitAnimation : Component
{
    /// <summary>How many seconds a fade takes. The quick one starts an action; the usual one ends it or changes the posture.</summary>
    internal const float QuickFade = 0.1f, UsualFade = 0.3f;
    /// <summary>How many seconds an action that plays once takes to fade out after its end.</summary>
    const float EndFade = 0.2f;
    /// <summary>How fast weights and angles approach their targets: the share of the gap that closes per second.</summary>
    const float EaseRate = 10;

    /// <summary>In every frame, lists the clips that are playing in <see cref="aniTest"/>.</summary>
    public bool debugAnimation;
    public List<string>? aniTest;
    /// <summary>The model's clips; set before <see cref="Init"/>.</summary>
    public AnimationPlayer? animationComponent;

    protected Transform? tr;
    protected BaseClientState? state;
    protected string? modelId;
    protected Dictionary<uint, BaseActionConfigData>? actionDict;
    protected uint nowAnimationId, playNowActionId;
    protected BaseActionConfigData? RunCfg, WalkCfg, WalkOrRun;
    protected bool HasSkillGroup, needCheckPauseActionGroup;

    /// <summary>Whether re-initialising is switched off.</summary>
    public bool disable;
    public bool hasCommonHurtAction, OnlyView;
    /// <summary>Whether the playing action is slowed or held, and whether the idle and move clips are frozen.</summary>
    public bool isPause, isPauseIdleAndMove;

    /// <summary>For each action, by its key: whether its clip may currently move all bones, not only its own.</summary>
    protected readonly Dictionary<uint, bool> OnlyBoneDict = [];
    /// <summary>The clips of the unit's previous posture, which are fading out.</summary>
    readonly List<string> blendAniList = [];
    readonly TimerSlot stopBlendAniList = new();

    /// <summary>The action that pauses when the unit does.</summary>
    public uint NowAnimationId { get => nowAnimationId; set => nowAnimationId = value; }

    Unit Unit => state!.BaseUnit;
    uint Group => state?.ActionGroupId ?? 0;
    uint Equip => state?.ActionEquipId ?? 0;
    protected IEnumerable<BaseActionConfigData> Records => actionDict?.Values ?? (IEnumerable<BaseActionConfigData>)[];

    /// <summary>How much of the distance to its target an eased value covers in one frame, from 0 to 1.</summary>
    protected static float Ease(float deltaTime) => Math.Clamp(deltaTime * EaseRate, 0, 1);

    protected virtual void BeforeInit(string modle, BaseClientState State) { }

    public virtual void Init(string modle, BaseClientState State)
    {
        state = State;
        tr = Transform;
        lastPosition = laterLastPosition = tr.Position;
        modelId = modle;
        RunCfg = WalkCfg = WalkOrRun = null;
        nowAnimationId = playNowActionId = 0;
        isPause = isPauseIdleAndMove = needCheckPauseActionGroup = HasSkillGroup = false;
        RunAnimationSpeed = 0;
        OnlyBoneDict.Clear();
        BeforeInit(modle, State);
        foreach (var cfg in Records) InitAnimation(cfg, false);
        if (!animationComponent.Alive()) return;
        for (var layer = 4u; AnimationUtil.EmptyClipOf(layer) is { } name; layer++)
            AnimationUtil.AddEmptyAnimationClip(animationComponent, name, (int)layer);
    }

    /// <summary>The unit's idle pose: the one from its last attack, if its weapon and posture have one, or else the usual one.</summary>
    protected uint IdleType => GetAnimationData(state!.ActionIdleType) == null ? ActionTypes.Idle : state.ActionIdleType;

    /// <summary>Whether this record is the one that fits the unit's posture and weapon, among all those of its type.</summary>
    protected bool IsCurrent(BaseActionConfigData cfg) => GetAnimationData(cfg.Type) == cfg;

    public virtual void InitAnimation(BaseActionConfigData cfg, bool crossFade)
    {
        if (string.IsNullOrEmpty(cfg.AniName)) return;
        var current = IsCurrent(cfg);
        if (current && cfg.Type == ActionTypes.Run) RunCfg = cfg;
        if (current && cfg.Type == ActionTypes.Walk) WalkCfg = cfg;
        if (AnimationUtil.StateOf(animationComponent, cfg) is not { } clip) return;
        clip.Layer = (int)cfg.Layer;
        var moves = cfg == RunCfg || cfg == WalkCfg;
        if (crossFade) FadeTo(clip, cfg, current && cfg.Enable, moves);
        else if (current && cfg.Enable)
        {
            clip.Enabled = true;
            clip.Weight = moves ? 0 : 1;
        }
        else if (BelongsToAPosture(cfg)) clip.Enabled = false;
        clip.Speed = cfg.Speed;
        clip.Wrap = (WrapMode)cfg.WrapMode;
        clip.FadeOut = cfg.NoFolCrossfade ? 0 : EndFade;
        if (cfg.BlendMode == "additive") clip.Blend = BlendMode.Additive;
        HasSkillGroup |= cfg.Group == ActionGroups.Skill;
        AfterInitAnimation(cfg, clip.Name, crossFade);
    }

    /// <summary>Whether the clip has to end with the posture, because it was made only for that one, or because the new posture has its own clip.</summary>
    bool BelongsToAPosture(BaseActionConfigData cfg) =>
        cfg.Group != 0 || cfg.Enable && GetAnimationData(cfg.Type)?.GetAnimClipName() != cfg.GetAnimClipName();

    void FadeTo(AnimState clip, BaseActionConfigData cfg, bool show, bool moves)
    {
        if (show)
        {
            if (!clip.Enabled) clip.Weight = 0;
            clip.Enabled = true;
            if (!moves) animationComponent!.Blend(clip.Name, 1, UsualFade);
        }
        else if (BelongsToAPosture(cfg) && clip.Enabled)
        {
            animationComponent!.Blend(clip.Name, 0, UsualFade);
            blendAniList.Add(clip.Name);
        }
    }

    protected virtual void AfterInitAnimation(BaseActionConfigData cfg, string aniName, bool crossFade) { }

    /// <summary>Sets the clips up again for another posture or weapon. If the unit is paused, this waits until the pause is over.</summary>
    public virtual void ResetAnimationCfg(bool crossFade)
    {
        RunAnimationSpeed = 0;
        blendAniList.Clear();
        stopBlendAniList.Cancel();
        RunCfg = WalkCfg = null;
        if (disable) return;
        if ((isPause || isPauseIdleAndMove) && !needCheckPauseActionGroup)
        {
            needCheckPauseActionGroup = true;
            return;
        }
        needCheckPauseActionGroup = false;
        foreach (var cfg in Records) InitAnimation(cfg, crossFade);
        if (blendAniList.Count > 0) stopBlendAniList.Start(UsualFade, StopBlendAniListCallBack);
    }

    protected void StopBlendAniListCallBack()
    {
        foreach (var clip in blendAniList) animationComponent.OrNull()?.Stop(clip);
    }

    public virtual void EnterSkillGroup() { }
    public virtual void LeaveSkillGroup(bool noplayAction) { }
    public virtual void AddOrRemoveOnlyBone(bool remove, uint action) { }
    public virtual void StopSound() { }

    /// <summary>Ends all pending timers when the unit leaves. The component itself stays.</summary>
    public new void Destroy()
    {
        ClearAllPlayCallBack();
        ClearAllBlendCallBack();
        ClearCheckClientIdleActionTime();
        OnlyBoneDict.Clear();
        stopBlendAniList.Cancel();
        idleHurtTimer.Cancel();
        StopSound();
    }
}
