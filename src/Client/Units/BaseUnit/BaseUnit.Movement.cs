namespace Mox.Units;

// Walking: every unit heads for a target point, at a speed that gets it there a little after the next target is due.
public partial class BaseUnit
{
    /// <summary>The share of the distance to its target that a unit covers before the next target is due.</summary>
    public const float Arrival = 0.8f;
    const float ReportTime = 0.15f, ReportDistance = 0.25f, UsualPushInterval = 0.2f;

    Vector3 serverSyncPosition, m_MoveOffset, lastWordPosition;
    float currentSpeed, _totalTime;

    public Vector3 ServerSyncPosition { get => serverSyncPosition; set => serverSyncPosition = value; }
    /// <summary>How often, in seconds, the server sends a new target point for a walking unit.</summary>
    public float ServerPushInterval { get; } = GameConfig.ServerPushInterval > 0 ? GameConfig.ServerPushInterval : UsualPushInterval;
    readonly float clientPreMoveInterval = GameConfig.ClientPreMoveInterval;
    /// <summary>
    /// When the player's hero began to walk. For a moment after that he ignores the server's corrections, since the server doesn't know yet.
    /// </summary>
    public double ClientPreMoveStartTime { get; set; }
    bool PreMoving => Clock.Time <= ClientPreMoveStartTime + clientPreMoveInterval;

    /// <summary>
    /// Whether the unit is standing still, because it has reached its target point or was stopped. This is the only place that decides it.
    /// </summary>
    public bool Stands => m_MoveOffset == Vector3.Zero;
    internal float CurrentSpeed => Stands ? 0 : currentSpeed;

    /// <summary>
    /// Whether the server controls the unit's position. Where players fight, it does so for all units but the player's own hero; elsewhere only for
    /// other players' heroes.
    /// </summary>
    internal virtual bool IsLedByServer => !State.IsMe && (Data.IsInPvpRaid || ClientData.Type == EntityType.Player);

    void OnPlayerMove(float deltaTime)
    {
        if (IsDead) return;
        fixMoveDirection();
        if (m_MoveOffset == Vector3.Zero)
        {
            StopMoving();
            return;
        }

        var old = LocalPosition;
        var step = currentSpeed * deltaTime;
        if (Vector3.DistanceSquared(old, serverSyncPosition) <= step * step)
        {
            LocalPosition = serverSyncPosition;
            StopMoving();
        }
        else
        {
            LocalPosition = old + m_MoveOffset * deltaTime;
            if (!StateMachine.HasState(UnitStateConfig.TwoDimRow.MoveS)) StateMachine.RaiseEvent(UnitState.Move);
        }
        if (State.IsMe) StayOnField();
        // Obstacles don't stop a unit on an escalator.
        if (!IsLedByServer && !Share.EscalatorMove.Carries(this)) CollisionManager.Instance.CheckPlayerCollision(this, old);
        // If the unit is on an escalator, the escalator reports which rooms it enters.
        if (OnUnitLayer) OnProbe(false, old, LocalPosition);
    }

    void StopMoving() => StateMachine.RemoveState(UnitStateConfig.TwoDimRow.MoveS);

    /// <summary>Sets a new target point on the ground; y is its z. Dead units ignore it, and so does any unit whose state forbids walking.</summary>
    public void UpdateMoveData(bool canMove, float x, float y, float angle)
    {
        if (!Retarget(x, y, angle, ClientData.Type is EntityType.Player or EntityType.Robot)) return;
        if (MountUnit != null) MountUnit.Motor.FacingDirection = Motor.FacingDirection;
    }

    /// <summary>Sets a new target point, but only if the player's hero has just begun to walk.</summary>
    public void UpdatePreMoveData(float x, float y, float angle)
    {
        if (PreMoving) Retarget(x, y, angle, ClientData.Type == EntityType.Player);
    }

    bool Retarget(float x, float z, float angle, bool isHero)
    {
        if (IsDead || StateMachine.IsEventForbidden(UnitState.Move) || !float.IsFinite(x + z + angle)) return false;
        if (isHero)
        {
            (this as PlayerUnit)?.userHeroData?.ResetWeaponMeshRender(Pid, false);
            if (!StateMachine.HasState(UnitStateConfig.TwoDimRow.CastSkill)) ChangeIdleActionAnim(ActionTypes.Idle);
        }
        serverSyncPosition = new Vector3(x, LocalPosition.Y, z);
        calculateSpeed();
        if (IsLedByServer) CatchUp();
        Motor.FacingDirection = Angles.Direction(angle);
        return true;
    }

    /// <summary>Lets a unit catch up if its messages came late: it runs as fast as it can or, if it is too far behind, jumps to its place.</summary>
    void CatchUp()
    {
        const float FastestRun = 8, FarthestRun = 3;
        var haste = Math.Max(1, ClientData.Speed * 1.5f / FastestRun);
        if (Vector3.Distance(LocalPosition, serverSyncPosition) > FarthestRun * haste) LocalPosition = serverSyncPosition;
        currentSpeed = Math.Min(currentSpeed, FastestRun * haste);
        fixMoveDirection();
    }

    public void calculateSpeed()
    {
        currentSpeed = Vector3.Distance(serverSyncPosition, LocalPosition) / ServerPushInterval * Arrival;
        fixMoveDirection();
    }

    /// <summary>Points the movement at the target. A distance below 0.005 counts as none, or the unit would tremble on the spot.</summary>
    public void fixMoveDirection()
    {
        var way = BaseUnitUtils.Round(serverSyncPosition - LocalPosition, 2);
        m_MoveOffset = way == Vector3.Zero ? Vector3.Zero : Vector3.Normalize(way) * currentSpeed;
    }

    public void ForceStopUnitMove()
    {
        serverSyncPosition = LocalPosition;
        calculateSpeed();
    }

    public void ForceStopChangeDirection()
    {
        ForceStopUnitMove();
        Motor.FacingDirection = Angles.Direction(PlayerObj.LocalEulerAngles.Y);
    }

    /// <summary>
    /// Stops the unit and turns it. A unit that the server controls turns at once, but still finishes its last step, or it would stop short of the
    /// place where the server lets it be hit. An enemy that turns with its victim anyway isn't turned at once.
    /// </summary>
    public void ForceChangeFaceDirection(Vector3 targetPos)
    {
        if (!PlayerObj.Alive()) return;
        if (!IsLedByServer) ForceStopUnitMove();
        if (FacedVictim == null) Face(BaseUnitUtils.GetAngleYByDirection(targetPos - LocalPosition));
    }

    void Face(float yaw)
    {
        PlayerObj.LocalEulerAngles = new Vector3(0, yaw, 0);
        Motor.FacingDirection = Angles.Direction(yaw);
    }

    /// <summary>
    /// Tells the server where the player's hero is. The server lets him use only what is near, and returns him there after a lost connection.
    /// </summary>
    public void TellPlace()
    {
        // In bed the hero's position isn't sent. The server still has the place where he stood before, so it allows the step back there when he gets up.
        if (Doing.Now is Resting) return;
        var place = new map.MoveActionEnd { x = LocalPosition.X, z = LocalPosition.Z, angle = LocalEulerAngles.Y };
        Data.SendData(place, Network.ClientRequestId.SCENE_MOVE_END);
    }

    /// <summary>Raises the events for a unit's movement, but only a few times a second, and only if the unit has really moved.</summary>
    void ReportMove(float deltaTime)
    {
        _totalTime += deltaTime;
        var at = LocalPosition;
        if (_totalTime < ReportTime || Vector3.DistanceSquared(at, lastWordPosition) <= ReportDistance * ReportDistance) return;
        _totalTime = 0;
        lastWordPosition = at;
        if (IsDead) return;
        EventConstants.ON_PLAYER_MOVE.Send(at);
        if (Pid == Data.myId)
        {
            EventConstants.ON_MY_PLAYER_MOVE.Send(at);
            // Where players fight, and on a vehicle, the hero's steps have already been sent. In bed he has no position of his own on the ground.
            if (!Data.IsInPvpRaid && !IsRideOn && OnUnitLayer) TellPlace();
        }
        else if (Pid == Data.myId + GameConfig.PetIdMinusUserId && Data.myPlayerUnit is { } hero)
            EventConstants.ON_MY_PLAYER_MOVE.Send(hero.LocalPosition);
    }
}
