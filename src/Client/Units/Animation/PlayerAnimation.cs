using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Actions;

public class MoveAnimation
{
    /// <summary>The direction in which the clip walks: 0 is forwards, 90 to the right.</summary>
    public float Angle;
    public Clip? Clip;
    public float BaseSpeed, MinSpeedPer, MaxSpeedPer;
    public Vector3 Velocity;
    public string ClipName = "";
    public uint ActionType;

    internal AnimState? State;
}

/// <summary>The animation of players' units and most vehicles: plays the walking clip that fits direction and speed best.</summary>
public partial class PlayerAnimation : BaseUnitAnimation
{
    /// <summary>The clip with the lowest score is played. This factor favours the current clip, so that the choice doesn't flicker.</summary>
    const float PresentClipFactor = 0.9f;
    const float PostureFade = 0.2f;

    readonly List<MoveAnimation> moveAnimations = [];
    MoveAnimation? bestAnimation;
    /// <summary>The idle clip of the posture that the unit has just left. The new one gains the weight that this one loses.</summary>
    AnimState? fadingIdle;
    BaseUnit unit = null!;
    PlayerUnit? player;

    public override void Init(string modle, BaseClientState State)
    {
        moveAnimations.Clear();
        bestAnimation = null;
        fadingIdle = null;
        unit = (BaseUnit)State.BaseUnit;
        player = unit as PlayerUnit;
        base.Init(modle, State);
    }

    public override void InitAnimation(BaseActionConfigData cfg, bool crossFade)
    {
        base.InitAnimation(cfg, crossFade);
        SetMoveAndGroupAni(cfg);
    }

    /// <summary>Switches a clip on if it fits the unit's current posture and weapon, and off if not. Also lists the walking clips that fit.</summary>
    public void SetMoveAndGroupAni(BaseActionConfigData cfg, bool crossFade = false)
    {
        if (state == null || AnimationUtil.StateOf(animationComponent, cfg) is not { } clip) return;
        var (current, idle) = (IsCurrent(cfg), ActionTypes.IsIdle(cfg.Type));
        if (!current || idle && cfg.Type != IdleType) SwitchOff(clip, idle, crossFade);
        else if (cfg.Enable) SwitchOn(clip, idle, cfg.BaseSpeed > 0, crossFade);
        if (cfg.BaseSpeed <= 0 || !current) return;
        moveAnimations.Add(new MoveAnimation
        {
            Angle = Angles.Heading(cfg.Velocity), Clip = clip.Clip, State = clip, ClipName = clip.Name, ActionType = cfg.Type,
            BaseSpeed = cfg.BaseSpeed, MinSpeedPer = cfg.MinSpeedPer, MaxSpeedPer = cfg.MaxSpeedPer, Velocity = cfg.Velocity,
        });
    }

    void SwitchOff(AnimState clip, bool idle, bool crossFade)
    {
        if (!clip.Enabled) return;
        if (!crossFade || clip.Weight == 0)
        {
            clip.Enabled = false;
            return;
        }
        animationComponent!.Blend(clip.Name, 0, PostureFade);
        if (idle) fadingIdle = clip;
    }

    /// <summary>Idle and walking clips get new weights in every frame. Any other clip that always runs gets its full weight here.</summary>
    void SwitchOn(AnimState clip, bool idle, bool walks, bool crossFade)
    {
        if (fadingIdle == clip) fadingIdle = null;
        if (!idle && !walks) animationComponent!.Blend(clip.Name, 1, crossFade ? PostureFade : 0);
        else if (!clip.Enabled)
        {
            clip.Enabled = true;
            if (idle) clip.Weight = crossFade ? 0 : idleWeight;
        }
    }

    public override void ResetAnimationCfg(bool crossFade)
    {
        RunAnimationSpeed = 0;
        moveAnimations.Clear();
        bestAnimation = null;
        // While the clips are frozen, nothing would fade the new ones in.
        foreach (var cfg in Records) SetMoveAndGroupAni(cfg, crossFade && !isPauseIdleAndMove);
    }

    public override void CheckMove()
    {
        if (isPauseIdleAndMove) return;
        if (OnlyView) speed = 0;
        var wanted = WantedIdleWeight(unit.ClientData.Speed * Mox.Units.BaseUnit.Arrival);
        idleWeight = OnlyView ? 1 : Math.Clamp(float.Lerp(idleWeight, wanted, Ease(frameTime)), 0, 1);
        SetWeight(IdleType, idleWeight - state!.MoveTweenRate - (fadingIdle is { Enabled: true } ? fadingIdle.Weight : 0));

        bestAnimation = speed > 0 ? Best() : null;
        if (bestAnimation != null) animationComponent?.CrossFade(bestAnimation.ClipName, QuickFade);
        if (unit.MountUnit is VehicleUnit { CanUseRes: true } vehicle) vehicle.ShowSmokeEffect(speed > 0);
        if (state.IsMe) PlayFootEffectAndDecal(bestAnimation?.ActionType ?? IdleType, bestAnimation != null);
    }

    /// <summary>The walking clip that best matches the measured direction and speed.</summary>
    MoveAnimation? Best()
    {
        var (best, lowest) = (bestAnimation, float.PositiveInfinity);
        foreach (var move in moveAnimations)
        {
            var score = MathF.Abs(Angles.Turn(angle, move.Angle)) + MathF.Abs(speed - move.BaseSpeed);
            if (move == best) score *= PresentClipFactor;
            if (score < lowest) (best, lowest) = (move, score);
        }
        return best;
    }

    public override void CheckMoveAniSpeed()
    {
        if (bestAnimation == null || player == null) return;
        var factor = Math.Clamp(unit.ClientData.Speed / bestAnimation.BaseSpeed, bestAnimation.MinSpeedPer, bestAnimation.MaxSpeedPer);
        if (factor != RunAnimationSpeed) SetMoveAniSpeed(factor);
    }

    public override void SetMoveAniSpeed(float speed)
    {
        if (isPauseIdleAndMove) return;
        RunAnimationSpeed = speed;
        foreach (var move in moveAnimations) move.State!.Speed = speed;
    }

    /// <summary>
    /// While the unit moves, attacks and the like show only on its upper body, and the legs go on walking. Several may be playing: a unit that is hit
    /// flinches in the middle of its own attack.
    /// </summary>
    public override void CheckOnlyBone()
    {
        if (actionDict == null) return;
        var moves = state!.IsMove;
        foreach (var cfg in actionDict.Values) AddOrRemoveOnlyBone(!moves || cfg.Type == ActionTypes.Walk && !Has(State.CastSkill), cfg);
    }

    public override bool CheckCanDoIdleAction() =>
        base.CheckCanDoIdleAction() && !Has(State.GatherS) && !Has(State.Shower) && !Has(State.Sleep) && !Has(State.SingSkill);

    bool Has(State s) => unit.StateMachine.HasState(s);

    public override void EnterSkillGroup()
    {
        if (!HasSkillGroup || !Change(ActionGroups.Skill)) return;
        ResetAnimationCfg(true);
    }

    public override void LeaveSkillGroup(bool noplayAction)
    {
        if (!HasSkillGroup || unit.ClientData.HasState((uint)State.HuzhongwuSit)) return;
        if (!Change(unit.ModelCfg is { ActionGroup: not 0 and var own } ? own : ActionGroups.Normal)) return;
        var stands = !state!.IsMove && !unit.IsJump && !noplayAction;
        if (stands) Play(ActionTypes.LeaveSkillGroup, false);
        ResetAnimationCfg(!stands);
        LowerBodyForwardTarget = lowerBodyForward = unit.Forward;
    }

    /// <returns>False if the hero already has that posture, or if he is riding, sneaking or limping. In that case he takes it up
    /// afterwards.</returns>
    bool Change(uint group)
    {
        if (state!.ActionGroupId == group) return false;
        if (unit.IsRideOn || state.ActionGroupId is ActionGroups.Sneak or ActionGroups.Limping)
        {
            unit.LastActionGroupId = group;
            return false;
        }
        state.ClearSkillGroupActionDelay();
        state.ActionGroupId = group;
        return true;
    }
}
