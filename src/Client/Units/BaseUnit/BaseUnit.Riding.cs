namespace Mox.Units;

// Riding a vehicle, which then goes where its rider goes. The server's answer to a request names rider and mount.
public partial class BaseUnit
{
    /// <summary>In seconds: how long the rider is seen on his way to the mount, or falling from it.</summary>
    const float WayToSaddle = 0.35f;

    /// <summary>Undoes <see cref="SitDownOn"/>; null while the unit isn't sitting on a mount.</summary>
    Action? unseat;

    bool IsBoarded => MasterMountUnit is BaseUnit { unseat: not null };

    public bool IsLackOilToMove() => VehicleManager.Instance.FuelUnder(this) < 1;

    public void RideOnRequest(ulong mountPid)
    {
        if (IsRideOn || Data.GetPlayerUnit(mountPid) is not { isMountUnit: true }) return;
        var vehicle = VehicleManager.Instance.GetUniqueIdByUid(mountPid);
        if (vehicle > 0 && Data.myPlayerUnit?.StateMachine.IsEventForbidden(UnitState.CanMount) == false)
            Data.SendData(new common.IntArrayInfo { array = { 1, vehicle } }, ClientRequestId.RIDE_VEHICLE);
    }

    public void RideOffRequest()
    {
        TellPlace();
        Data.SendData(new common.IntArrayInfo { array = { 0 } }, ClientRequestId.RIDE_VEHICLE);
    }

    /// <param name="isInit">Whether both are entering the scene together. If so, the mount is moved to its rider; otherwise he is moved to the
    /// mount.</param>
    public void RideOnMount(ulong mountPid, bool isInit)
    {
        if (Data.GetPlayerUnit(mountPid) is not { isMountUnit: true } mount) return;
        MountPid = mountPid;
        MountUnit = mount;
        mount.MasterMountUnit = this;
        (mount as VehicleUnit)?.ShowEndGasEffect(true);
        if (!Data.IsInPvpRaid) StateMachine.RaiseEvent(UnitState.CanMount);
        if (this is not PlayerUnit rider) return;

        rider.userHeroData?.ResetWeaponMeshRender(Pid, false);
        State.ActionIdleType = ActionTypes.Idle;
        if (State.ActionGroupId != ActionGroups.Riding) LastActionGroupId = State.ActionGroupId;
        ChangeGait(ActionGroups.Riding);
        ShowWeaponBase(false);
        CollisionManager.Instance.RemoveMoveUnit(mountPid);
        if (isInit)
        {
            mount.LocalPosition = LocalPosition;
            mount.Motor.FacingDirection = Motor.FacingDirection;
        }
        else
        {
            LeaveModelBehind(WayToSaddle);
            LocalPosition = mount.LocalPosition;
            ForceStopUnitMove();
            Face(mount.PlayerObj.LocalEulerAngles.Y);
        }
        AnnounceRide(rider);
    }

    /// <summary>Called when the rider has finished getting on. From now on the mount moves with him, and his model with the mount's.</summary>
    internal void SitDownOn(BaseUnit mount)
    {
        SetModelDown();
        SetFacing(mount.LocalEulerAngles);
        unseat ??= Unseating(mount);
        Seat(mount.PlayerObj, PlayerObj);
        if (mount.ModelSlot?.MountPoint is { } saddle && ModelBox.Alive()) Seat(ModelBox.Transform, saddle);
        LocalPosition = ClientData.VehicleActionPoint;
        ClientData.VehicleActionPoint = Vector3.Zero;
        State.StopSkillMove();
        if (VehicleConfig.GetConfig(ClientData.vehicleConfigId) is not { } vehicle) return;

        var isInside = vehicle.VehicleMode == 0;
        if (isInside) ModelBox.OrNull()?.SetActive(false);
        if (vehicle.BeforeRideActionGroup != 0) mount.SetActionGroupId(ActionGroups.Normal, false);
        if (SkillConfig.GetConfig(vehicle.VehicleOnAction) is not { } starting) return;
        var cast = FightManager.CastOf(starting, Pid);
        cast.UserEulerAngles = mount.LocalEulerAngles;
        mount.CastActionState(cast, false);
        if (isInside) State.StopAllAction(cast.ActionTime);

        static void Seat(Transform what, Transform on)
        {
            what.SetParent(on);
            (what.LocalPosition, what.LocalRotation) = (Vector3.Zero, Quaternion.Identity);
        }
    }

    /// <summary>Creates the action that takes the rider off again. It remembers the parents that the mount and the rider's model had before.</summary>
    Action Unseating(BaseUnit mount)
    {
        var (ground, model) = (mount.PlayerObj.Parent, ModelBox.OrNull()?.Transform);
        var (holder, place, turn) = (model?.Parent, model?.LocalPosition ?? default, model?.LocalRotation ?? default);
        return () =>
        {
            if (model.Alive() && holder.Alive())
            {
                model.SetParent(holder);
                (model.LocalPosition, model.LocalRotation) = (place, turn);
                model.Object.SetActive(true);
            }
            if (!mount.PlayerObj.Alive()) return;
            var (at, yaw) = (mount.PlayerObj.Position, LocalEulerAngles.Y);
            mount.PlayerObj.SetParent(ground);
            mount.PlayerObj.Position = at;
            mount.Face(yaw);
        };
    }

    /// <summary>
    /// Separates rider and mount. Call this before destroying either, since each contains a part of the other. A second call does no harm.
    /// </summary>
    void Unseat()
    {
        if (MountUnit is VehicleUnit) ClientData.vehicleConfigId = 0;
        unseat?.Invoke();
        unseat = null;
    }

    /// <summary>Puts the rider next to the mount, and shows him getting off.</summary>
    internal void GetOff()
    {
        var vehicle = MountUnit is VehicleUnit { ClientData.SubType: var kind } ? VehicleConfig.GetConfig(kind) : null;
        RideOffMount();
        // Where players fight, the server learns the hero's position only from his steps, and he may not take another one.
        if (State.IsMe && !IsDead) TellPlace();
        if (vehicle != null && !IsDead) PlayNextActionState(vehicle.OffAction != 0 ? vehicle.OffAction : SkillConfig.VehicleOff, Pid, 0, true);
    }

    public void RideOffMount()
    {
        if (!Data.IsInPvpRaid) StateMachine.RemoveState(UnitStateConfig.TwoDimRow.Mount);
        MountPid = 0;
        ChangeGait(LastActionGroupId != 0 ? LastActionGroupId : State.ActionGroupId);
        ShowWeaponBase(true);
        if (MountUnit is BaseUnit mount) StepOff(mount);
        if (this is PlayerUnit rider) AnnounceRide(rider);
    }

    void StepOff(BaseUnit mount)
    {
        (mount as VehicleUnit)?.ShowEndGasEffect(false);
        (mount as VehicleUnit)?.ShowSmokeEffect(false);
        Unseat();
        MountUnit = mount.MasterMountUnit = null;
        // The mount must stay here instead of moving on to the last position that the server gave it.
        if (!mount.IsDestroy) mount.ForceStopUnitMove();
        if (!mount.IsDestroy) CollisionManager.Instance.AddMoveUnit(mount, mount.GetCollisionType());
        // The dead don't get off: they fall from the saddle.
        if (IsDead) LeaveModelBehind(WayToSaddle);
        StandBeside(mount);
    }

    /// <summary>The rider gets off to his left. If a wall leaves no room there, he turns to where there is some.</summary>
    void StandBeside(BaseUnit mount)
    {
        var (from, yaw) = (LocalPosition, LocalEulerAngles.Y);
        // More room than this is no use: a unit standing there would push him away.
        var enough = mount.BodyRadius + BodyRadius - 0.01f;
        var (turn, place) = Enumerable.Range(0, 8).Select(eighth => eighth * -45).Select(turn => (turn, Place: Step(yaw + turn - 90)))
            .MaxBy(way => MathF.Min(BaseUnitUtils.GetXZDistance(from, way.Place), enough));
        Put(place);
        if (turn != 0) Face(yaw + turn);

        Vector3 Step(float heading) => CollisionManager.Instance.RoomAt(this, from + Angles.Direction(heading) * (mount.BodyRadius + BodyRadius));
    }

    /// <summary>Called when the rider or the mount leaves the scene. The other one carries on alone.</summary>
    void EndRiding()
    {
        (MasterMountUnit as BaseUnit)?.RideOffMount();
        if (MountUnit == null) return;
        MountUnit = MountUnit.MasterMountUnit = null;
        // The player's hero continues in the next scene, and there he walks.
        (this as PlayerUnit)?.RenewSpeed();
    }

    /// <summary>Changes the unit's posture and, if it is walking, the sound of its steps.</summary>
    void ChangeGait(uint actionGroup)
    {
        var walks = StateMachine.HasState(UnitStateConfig.TwoDimRow.MoveS);
        if (walks) StateMachine.AddUnitMoveAudio(false);
        State.ActionGroupId = actionGroup;
        if (walks) StateMachine.AddUnitMoveAudio(true);
        AnimationControl.ResetAnimationCfg(false);
    }

    static void AnnounceRide(PlayerUnit rider)
    {
        rider.RenewSpeed();
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send();
        EventConstants.MESSAGE_HERO_EQUIP_DURABILITY_UPDATE.Send();
        EventConstants.PLAYER_OPT_GRASS_SELECT_UPDATE.Send();
        HeroMgr.Instance.UpdateHAndTHUD();
        if (rider.State.IsMe) GatherMgr.Instance.LookAround();
    }
}
