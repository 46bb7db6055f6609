using JqClient.AI;
using JqConfig.TwoDimConfig;
using Mox.Manager.Collision;

namespace Mox.AI;

/// <summary>Moves its unit in steps, as the server would: each is a point a little ahead, to which the unit walks by itself.</summary>
public abstract class BaseMoveAI(BaseUnit self) : BaseAI(self)
{
    /// <summary>How many steps it makes up for after slow frames. A longer break is forgotten.</summary>
    const int LongestCatchUp = 10;
    /// <summary>How near a point counts as reached.</summary>
    protected const float judgeArriveOffset = 0.1f;

    /// <summary>When the last step was due, in real time.</summary>
    double m_MoveIntervalTime;
    readonly WayRound ways = CollisionManager.Instance.WaysOf(self);

    public new BaseUnit Self => (BaseUnit)base.Self;
    protected bool IsSelfAlive => Self is { IsDead: false, IsDestroy: false };

    /// <summary>Seconds between two steps.</summary>
    public float MaxIntervalTime { get; private set; }
    /// <summary>How far a step reaches, in seconds of travel.</summary>
    public float ServerPushInterval { get; private set; }

    protected override void InitAI()
    {
        MaxIntervalTime = GameConfig.ClientMaxIntervalTime;
        ServerPushInterval = GameConfig.ServerPushInterval;
    }

    /// <summary>
    /// Call it in every frame; it acts at its own pace, and goes round what lies in the way. It never goes beyond the point, or a fast unit would
    /// never arrive. Where it can't get any nearer it stands.
    /// </summary>
    public void MoveTo(Vector3 tarPos, float speed)
    {
        var waited = Clock.RealNow - m_MoveIntervalTime;
        if (waited <= MaxIntervalTime || IsHeld) return;
        m_MoveIntervalTime = waited > LongestCatchUp * MaxIntervalTime ? Clock.RealNow : m_MoveIntervalTime + MaxIntervalTime;

        if (CollisionManager.Instance.Next(ways, Self.LocalPosition, tarPos) is not { } next)
        {
            Self.ForceStopUnitMove();
            return;
        }
        var way = next - Self.LocalPosition;
        if (way == Vector3.Zero) return;
        var point = Self.LocalPosition + way * Math.Min(1, speed * ServerPushInterval / way.Length());
        Self.UpdateMoveData(true, point.X, point.Z, BaseUnitUtils.Round(BaseUnitUtils.GetAngleYByDirection(way), 1));
    }

    /// <summary>A buff has frozen it, or lifted it off the ground; or a plate carries it, and the hero beside it can't defend himself.</summary>
    bool IsHeld => Self.State.IsFreezeActionTime > 0 || Self.hasFloatingBuff() || Share.EscalatorMove.Carries(Self);

    protected bool IsCooling(SkillConfig? skill) => skill != null && Self.IsSkillInCd(skill.Id);

    /// <summary>One who staggers waits for his feet: a blow that never begins must not cost him the cool-down.</summary>
    protected void Strike(SkillConfig? skill, ulong target, Vector3 place)
    {
        if (!IsSelfAlive || skill == null || IsCooling(skill) || IsHeld || Self.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        Self.lockTargetId = target;
        Self.UpdateSkillCd(skill.Id);
        FightManager.ClientCastSkill(Self.Pid, skill.Id, default, default, true, true, 0, false, false);
        if (Self.CanUseRes) Self.ForceChangeFaceDirection(place);
    }

    protected float DistanceTo(Vector3 point) => Vector3.Distance(Self.LocalPosition, point);

    /// <summary>On the ground: steps never change a unit's height, so that must not keep it from arriving.</summary>
    protected bool HasArrivedAt(Vector3 point) => BaseUnitUtils.GetXZDistance(Self.LocalPosition, point) < judgeArriveOffset;
}
