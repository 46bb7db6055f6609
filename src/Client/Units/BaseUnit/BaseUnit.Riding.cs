namespace Mox.Units;

// Riding a vehicle: it goes where its rider goes. The server answers a request by naming rider and mount.
public partial class BaseUnit
{
    /// <summary>Undoes <see cref="SitDownOn"/>; null while the unit doesn't sit on a mount.</summary>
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

    /// <param name="isInit">Whether both come into the scene together: then the mount is put where its rider is, and not he to the mount.</param>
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
            LocalPosition = mount.LocalPosition;
            ForceStopUnitMove();
            Face(mount.PlayerObj.LocalEulerAngles.Y);
        }
        AnnounceRide(rider);
    }

    /// <summary>Called when the action of getting on is over: from now on the mount moves with its rider, and his model with the mount's.</summary>
    internal void SitDownOn(BaseUnit mount)
    {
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

    /// <summary>Makes the action that takes the rider off again. It remembers where the mount and the rider's model hung before he sat down.</summary>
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

    /// <summary>Separates rider and mount. Must run before either is destroyed, since each has a part of the other below it. May be called twice.</summary>
    void Unseat()
    {
        if (MountUnit is VehicleUnit) ClientData.vehicleConfigId = 0;
        unseat?.Invoke();
        unseat = null;
    }

    /// <summary>The rider stands beside the mount, and is seen swinging himself down to that place.</summary>
    internal void GetOff()
    {
        var vehicle = MountUnit is VehicleUnit { ClientData.SubType: var kind } ? VehicleConfig.GetConfig(kind) : null;
        RideOffMount();
        // Where players fight, a hero who doesn't walk on tells nobody where he stands now.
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
        // The mount must stay here, and not move on to the last place that the server gave it.
        if (!mount.IsDestroy) mount.ForceStopUnitMove();
        if (!mount.IsDestroy) CollisionManager.Instance.AddMoveUnit(mount, mount.GetCollisionType());
        StandBeside(mount);
        ForceStopUnitMove();
    }

    /// <summary>The rider gets off to his left. Where a wall leaves him no room there, he first turns towards where there is some.</summary>
    void StandBeside(BaseUnit mount)
    {
        var (from, yaw) = (LocalPosition, LocalEulerAngles.Y);
        // More room than that is no better: whoever stands there would push him away.
        var enough = mount.BodyRadius + BodyRadius - 0.01f;
        var (turn, place) = Enumerable.Range(0, 8).Select(eighth => eighth * -45).Select(turn => (turn, Place: Step(yaw + turn - 90)))
            .MaxBy(way => MathF.Min(BaseUnitUtils.GetXZDistance(from, way.Place), enough));
        LocalPosition = place;
        if (turn != 0) Face(yaw + turn);

        Vector3 Step(float heading)
        {
            LocalPosition = from + Angles.Direction(heading) * (mount.BodyRadius + BodyRadius);
            CollisionManager.Instance.CheckPlayerCollision(this, from);
            return LocalPosition;
        }
    }

    /// <summary>Called when the rider or the mount leaves the scene: the other one goes on alone.</summary>
    void EndRiding()
    {
        (MasterMountUnit as BaseUnit)?.RideOffMount();
        if (MountUnit == null) return;
        MountUnit = MountUnit.MasterMountUnit = null;
        // The own hero goes on in the next scene, and there he walks.
        (this as PlayerUnit)?.RenewSpeed();
    }

    /// <summary>Changes the unit's posture, and the sound of its steps if it is walking.</summary>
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
