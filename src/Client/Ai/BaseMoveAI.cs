using JqClient.AI;

namespace Mox.AI;

/// <summary>Moves a unit as the server would: at regular intervals it gets a point a little way ahead, and walks there.</summary>
public abstract class BaseMoveAI(BaseUnit self) : BaseAI(self)
{
    /// <summary>After slow frames a unit makes up for at most this many missed steps; after a longer delay, for none.</summary>
    const int LongestCatchUp = 10;
    protected const float judgeArriveOffset = 0.1f;

    double m_MoveIntervalTime;
    protected readonly WayRound ways = CollisionManager.Instance.WaysOf(self);

    public new BaseUnit Self => (BaseUnit)base.Self;
    protected bool IsSelfAlive => Self is { IsDead: false, IsDestroy: false };

    public float MaxIntervalTime { get; private set; }
    /// <summary>The length of one step, in seconds of walking.</summary>
    public float ServerPushInterval { get; private set; }

    protected override void InitAI()
    {
        MaxIntervalTime = GameConfig.ClientMaxIntervalTime;
        ServerPushInterval = GameConfig.ServerPushInterval;
    }

    /// <summary>
    /// Walks to a point, and round obstacles on the way. Call this in every frame; the unit takes a step only when one is due. The last step ends
    /// exactly at the point, or a fast unit would keep running past it. A unit that can't get any nearer stands still.
    /// </summary>
    public void MoveTo(Vector3 tarPos, float speed) => MoveTo(tarPos, speed, ways);

    /// <param name="by">Finds and remembers the path. A unit with several goals needs one for each, or each new goal would erase the path to the
    /// last.</param>
    protected void MoveTo(Vector3 tarPos, float speed, WayRound by)
    {
        var waited = Clock.RealNow - m_MoveIntervalTime;
        if (waited <= MaxIntervalTime || Self.IsHeld) return;
        m_MoveIntervalTime = waited > LongestCatchUp * MaxIntervalTime ? Clock.RealNow : m_MoveIntervalTime + MaxIntervalTime;

        if (CollisionManager.Instance.Next(by, Self.LocalPosition, tarPos) is not { } next)
        {
            Self.ForceStopUnitMove();
            return;
        }
        var way = next - Self.LocalPosition;
        if (way == Vector3.Zero) return;
        // The speed of the player's hero already includes his buffs.
        if (!Self.State.IsMe) speed *= Self.BuffedPace;
        var point = Self.LocalPosition + way * Math.Min(1, speed * ServerPushInterval / way.Length());
        Self.UpdateMoveData(true, point.X, point.Z, BaseUnitUtils.Round(BaseUnitUtils.GetAngleYByDirection(way), 1));
    }

    protected bool IsCooling(SkillConfig? skill) => skill != null && Self.IsSkillInCd(skill.Id);

    /// <summary>Casts the skill, if the unit can. A staggering unit has to wait: the attack would never begin, but its cool-down would.</summary>
    protected void Strike(SkillConfig? skill, ulong target, Vector3 place)
    {
        if (!IsSelfAlive || skill == null || IsCooling(skill) || Self.IsHeld || Self.StateMachine.IsEventForbidden(UnitState.Skill)) return;
        Self.lockTargetId = target;
        Self.UpdateSkillCd(skill.Id);
        FightManager.ClientCastSkill(Self.Pid, skill.Id, default, default, true, 0, false);
        if (Self.CanUseRes) Self.ForceChangeFaceDirection(place);
    }

    protected float DistanceTo(Vector3 point) => Vector3.Distance(Self.LocalPosition, point);

    /// <summary>Whether the unit is at the point. Heights don't count, since steps never change a unit's height.</summary>
    protected bool HasArrivedAt(Vector3 point) => BaseUnitUtils.GetXZDistance(Self.LocalPosition, point) < judgeArriveOffset;
}
