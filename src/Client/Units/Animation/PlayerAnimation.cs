using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Actions;

/// <summary>One clip that a player's unit may walk or run with.</summary>
public class MoveAnimation
{
    /// <summary>The direction that the clip walks in: 0 ahead, 90 to the right.</summary>
    public float Angle;
    public Clip? Clip;
    public float BaseSpeed, MinSpeedPer, MaxSpeedPer;
    public Vector3 Velocity;
    public string ClipName = "";
    public uint ActionType;

    internal AnimState? State;
}

/// <summary>
/// The animation of players' units and most vehicles: of all move clips it plays the one that fits direction and speed best,
/// at the pace of the unit, and lets the feet follow the body.
/// </summary>
public partial class PlayerAnimation : BaseUnitAnimation
{
    readonly List<MoveAnimation> moveAnimations = [];
    MoveAnimation? bestAnimation;
    BaseUnit unit = null!;
    PlayerUnit? player;

    public override void Init(string modle, BaseClientState State)
    {
        moveAnimations.Clear();
        unit = (BaseUnit)State.BaseUnit;
        player = unit as PlayerUnit;
        base.Init(modle, State);
    }

    public override void InitAnimation(BaseActionConfigData cfg, bool crossFade)
    {
        base.InitAnimation(cfg, crossFade);
        SetMoveAndGroupAni(cfg);
    }

    /// <summary>Switches the record's clip on or off for the posture and the weapon of now, and notes it when it moves the unit.</summary>
    public void SetMoveAndGroupAni(BaseActionConfigData cfg)
    {
        if (state == null || AnimationUtil.StateOf(animationComponent, cfg) is not { } clip) return;
        var current = IsCurrent(cfg);
        if (!current || cfg.Type is 1001 or 1002 or 1003 or 1005 && cfg.Type != state.ActionIdleType) clip.Enabled = false;
        else if (cfg.Enable) clip.Enabled = true;
        if (cfg.BaseSpeed <= 0 || !current) return;
        moveAnimations.Add(new MoveAnimation
        {
            Angle = Angles.Heading(cfg.Velocity), Clip = clip.Clip, State = clip, ClipName = clip.Name, ActionType = cfg.Type,
            BaseSpeed = cfg.BaseSpeed, MinSpeedPer = cfg.MinSpeedPer, MaxSpeedPer = cfg.MaxSpeedPer, Velocity = cfg.Velocity,
        });
    }

    public override void ResetAnimationCfg(bool crossFade)
    {
        RunAnimationSpeed = 0;
        moveAnimations.Clear();
        bestAnimation = null;
        if (actionDict != null) foreach (var cfg in actionDict.Values) SetMoveAndGroupAni(cfg);
    }

    protected override void CheckMove()
    {
        if (isPauseIdleAndMove) return;
        if (OnlyView) (idleWeight, speed) = (1, 0);
        else idleWeight = Math.Clamp(float.Lerp(idleWeight, WantedIdleWeight(unit.ClientData.Speed * 0.8f), Math.Clamp(frameTime * 10, 0, 1)), 0, 1);
        SetWeight(state!.ActionIdleType, idleWeight - state.MoveTweenRate);

        if (speed > 0) bestAnimation = Best();
        else bestAnimation = null;
        if (bestAnimation != null) animationComponent?.CrossFade(bestAnimation.ClipName, 0.1f);
        if (unit.MountUnit is VehicleUnit { CanUseRes: true } vehicle) vehicle.ShowSmokeEffect(speed > 0);
        if (state.IsMe) PlayFootEffectAndDecal(bestAnimation?.ActionType ?? state.ActionIdleType, bestAnimation != null);
    }

    /// <summary>The clip of before has a small advantage, so that the choice doesn't flicker.</summary>
    MoveAnimation? Best()
    {
        var (best, lowest) = (bestAnimation, float.PositiveInfinity);
        foreach (var move in moveAnimations)
        {
            var score = MathF.Abs(Angles.Turn(angle, move.Angle)) + MathF.Abs(speed - move.BaseSpeed);
            if (move == best) score *= 0.9f;
            if (score < lowest) (best, lowest) = (move, score);
        }
        return best;
    }

    protected override void CheckMoveAniSpeed()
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

    /// <summary>Attacks leave the legs of a moving unit to the walk.</summary>
    protected override void CheckOnlyBone()
    {
        // Only the own hero has a stick; others are seen to move.
        var moves = state!.IsMove || speed > 0;
        AddOrRemoveOnlyBone(!moves, 0);
        AddOrRemoveOnlyBone(!moves || !unit.StateMachine.HasState((uint)State.CastSkill), 1101);
    }

    protected override bool CheckCanDoIdleAction() =>
        base.CheckCanDoIdleAction() && !Has(State.GatherS) && !Has(State.Shower) && !Has(State.Sleep) && !Has(State.SingSkill);

    bool Has(State s) => unit.StateMachine.HasState((uint)s);

    public override void EnterSkillGroup()
    {
        if (unit.MountUnit != null || player is { IsRideOn: true } || !HasSkillGroup || state!.ActionGroupId == 3) return;
        state.ClearSkillGroupActionDelay();
        state.ActionGroupId = 3;
        ResetAnimationCfg(true);
    }

    public override void LeaveSkillGroup(bool noplayAction)
    {
        if (unit.MountUnit != null || player is { IsRideOn: true } || Has(State.HuzhongwuSit)) return;
        var group = unit.ModelCfg is { ActionGroup: not 0 and var own } ? own : 1;
        if (!HasSkillGroup || state!.ActionGroupId == group) return;
        state.ClearSkillGroupActionDelay();
        state.ActionGroupId = group;
        var stands = !state.IsMove && !unit.IsJump && !noplayAction;
        if (stands) Play(4002, false);
        ResetAnimationCfg(!stands);
        LowerBodyForwardTarget = lowerBodyForward = unit.Forward;
    }
}
