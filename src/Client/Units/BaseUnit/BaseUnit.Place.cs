namespace Mox.Units;

public partial class BaseUnit
{
    public int FieldEdgeHalf;

    bool OnUnitLayer => PlayerObj.Parent == Data.UnitLayer.Transform;

    public override Vector3 LocalPosition
    {
        get
        {
            if (!PlayerObj.Alive())
            {
                LogUtils.Warn($"{this} no longer exists, so it has no position");
                return Vector3.Zero;
            }
            return MountUnit != null || !OnUnitLayer ? PlayerObj.Position : PlayerObj.LocalPosition;
        }
        set
        {
            // A mount with a rider is attached to him, and moves with him.
            if (!PlayerObj.Alive() || IsBoarded) return;
            if (PlayerObj.Parent is { Name: Share.EscalatorMove.Carrier } carrier) value = carrier.ToLocal(value);
            else if (!OnUnitLayer && !isMountUnit)
            {
                LogUtils.Warn($"{this} can't be moved: it must be attached to {Data.UnitLayer.Name}, not to {PlayerObj.Parent?.Name ?? "nothing"}");
                return;
            }
            if (value == PlayerObj.LocalPosition) return;
            if (value == Vector3.Zero) LogUtils.Warn($"{this} has been put at 0, 0, 0, which is probably a mistake");
            PlayerObj.LocalPosition = value;
            MountUnit?.LocalPosition = LocalPosition;
        }
    }

    /// <summary>
    /// The frame in which the unit was last put somewhere. Like <see cref="Settle"/>, it only serves the plays, which fail when somebody jumps in any other frame.
    /// </summary>
    internal long PutAt { get; private set; } = -1;
    bool hasSettled;

    /// <summary>
    /// Puts the unit somewhere at once and stops it there: when it arrives, leaves a bed or a mount, or would be stuck. Everything else has to move step by step, since
    /// players see a jump.
    /// </summary>
    public void Put(Vector3 place)
    {
        PutAt = Clock.Frame;
        hasSettled = false;
        LocalPosition = place;
        ForceStopUnitMove();
    }

    /// <summary>
    /// To be called after each step. The first one may move the unit out of what was in its place already when it was put there, so plays don't take it for a jump.
    /// </summary>
    internal void Settle()
    {
        if (!hasSettled) PutAt = Clock.Frame;
        hasSettled = true;
    }

    /// <summary>Puts the unit on something that carries it until <see cref="StandFree"/>.</summary>
    internal void PutOn(Transform carrier, Vector3 offset)
    {
        PutAt = Clock.Frame;
        PlayerObj.SetParent(carrier);
        PlayerObj.LocalPosition = offset;
    }

    /// <summary>Detaches the unit from whatever carried it. It stays where it is, upright and in its own size.</summary>
    internal void StandFree()
    {
        if (OnUnitLayer) return;
        PlayerObj.SetParent(Data.UnitLayer.Transform);
        PlayerObj.LocalScale = Vector3.One;
        PlayerObj.LocalRotation = Quaternion.Identity;
    }

    /// <summary>The point of the body that attackers aim at.</summary>
    public Vector3 UpBodyPosition =>
        !CanUseRes ? LocalPosition
        : ModelSlot?.upbody.OrNull() is { } bone ? bone.Position
        : LocalPosition + new Vector3(0, HitCollider.Height * 0.5f, 0);

    /// <summary>
    /// Applies the server's correction of position and direction. False if it is ignored, because the player's hero has only just begun to walk.
    /// </summary>
    public override bool SetPositionAndDirection(
        Zr.Game.Vector3 nextPos, float dir, float moveTime, bool forceSetPos, bool forceSetDirection, int navType)
    {
        if (!forceSetPos && forceSetDirection)
        {
            TurnAtOnce(dir);
            return true;
        }
        if (!forceSetPos && State.IsMe && PreMoving)
        {
            State.PlayerEnterIdle();
            return false;
        }
        if (float.IsNaN(nextPos.X + nextPos.Y + nextPos.Z)) return true;

        var from = LocalPosition + Vector3.UnitY;
        var place = new Vector3(nextPos.X, LocalPosition.Y, nextPos.Z);
        if (IsJump) LocalPosition = place;
        else if (forceSetPos) Put(place);
        OnProbe(forceSetPos, from, LocalPosition + Vector3.UnitY);

        if (FacingDirection == dir || !MayBeTurned) return true;
        FacingDirection = dir;
        if (State.IsMe) State.KeyDownDirection = Angles.Direction(dir);
        return true;
    }

    bool MayBeTurned =>
        !IsDead && State.NoChangeFaceTime <= 0 && State.CanChangeDirectionInNav() && !StateMachine.IsEventForbidden(UnitState.Move);

    void TurnAtOnce(float yaw)
    {
        if (!CanUseRes)
        {
            State.KeyDownDirection = Angles.Direction(yaw);
            return;
        }
        Face(yaw);
        checkPlayRotationAction(Motor.FacingDirection);
    }

    /// <summary>Tells the rooms where the player's hero is going, since he may enter or leave one.</summary>
    public override void OnProbe(bool forceSetPos, Vector3 from, Vector3 to)
    {
        if (!State.IsMe || Data.IsRaidCompleted) return;
        var rooms = Share.RoomMgr.Instance;
        // A hero who was moved there at once hasn't passed through the rooms on the way.
        if (forceSetPos) rooms.SetStartPosition(to);
        else if (rooms.HitRoom(from, to, out var room) == Share.HitRoomType.Leave) room?.LeaveRoom();
        else room?.EnterRoom();
    }

    public override void SetJumpY(float jumpY)
    {
        if (IsJump) LocalPosition = LocalPosition with { Y = jumpY };
    }

    public float GetLandY(Vector3 pos) => pos.Y;
    public uint GetNavTags() => 0;
    public uint NavTags => 0;

    /// <summary>Half the side of the scene's field; 0 while no scene is known.</summary>
    public int GetFieldEdgeHalf()
    {
        if (FieldEdgeHalf == 0) FieldEdgeHalf = (int)(Field.Scene?.FieldEdge ?? 0) / 2;
        return FieldEdgeHalf;
    }

    /// <summary>If the scene has an edge, keeps the unit from going more than one step beyond it.</summary>
    void StayOnField()
    {
        if (GetFieldEdgeHalf() == 0) return;
        var (at, limit) = (LocalPosition, FieldEdgeHalf + 1);
        LocalPosition = at with { X = Math.Clamp(at.X, -limit, limit), Z = Math.Clamp(at.Z, -limit, limit) };
    }
}
