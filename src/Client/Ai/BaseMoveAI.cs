namespace Mox.AI;

/// <summary>Moves its unit in steps, as the server would: each is a point a little ahead, to which the unit walks by itself.</summary>
public abstract class BaseMoveAI(BaseUnit self) : JqClient.AI.BaseAI(self)
{
    const int LongestCatchUp = 10;
    /// <summary>How near a point counts as reached.</summary>
    protected const float judgeArriveOffset = 0.1f;

    double nextStep;

    public new BaseUnit Self => (BaseUnit)base.Self;
    protected bool IsSelfAlive => Self is { IsDead: false, IsDestroy: false };

    /// <summary>Seconds between two steps, and how far a step reaches in seconds of travel.</summary>
    public float MaxIntervalTime { get; } = GameConfig.ClientMaxIntervalTime;
    public float ServerPushInterval { get; } = GameConfig.ServerPushInterval;

    /// <summary>Call it in every frame; it acts at its own pace, and catches up after slow frames. It never goes beyond the point.</summary>
    public void MoveTo(Vector3 tarPos, float speed)
    {
        var now = Clock.RealNow;
        if (now - nextStep > (LongestCatchUp - 1) * MaxIntervalTime) nextStep = now;
        if (now < nextStep) return;
        nextStep += MaxIntervalTime;

        var at = Self.LocalPosition;
        var way = tarPos - at;
        if (way == Vector3.Zero) return;
        var point = at + way * Math.Min(1, speed * ServerPushInterval / way.Length());
        Self.UpdateMoveData(true, point.X, point.Z, BaseUnitUtils.Round(BaseUnitUtils.GetAngleYByDirection(way), 1));
    }

    /// <summary>On the ground: points have no height, and hills must not keep a unit from arriving.</summary>
    protected bool HasArrivedAt(Vector3 point) => BaseUnitUtils.GetXZDistance(Self.LocalPosition, point) < judgeArriveOffset;
}
