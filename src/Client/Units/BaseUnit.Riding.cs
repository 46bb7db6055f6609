/*
 * Binds a rider and a mount to each other and parts them again. RideOffRequest only sends
 * messages; RideOnMount and RideOffMount change the units. The bond is MountUnit and MountPid on
 * the rider and MasterMountUnit on the mount, so links have to be set and cleared on both sides.
 * LastActionGroupId carries the rider's posture across the ride, and EndRiding cuts the bond when
 * either unit goes away.
 */
using JqConfig.TwoDimConfig;
using Mox.Network;

namespace Mox.Units;

// Riding a vehicle: it goes where its rider goes. The server answers a request by naming rider and mount.
public partial class BaseUnit
{
    const uint RidingGroup = 4;

    // TODO VehicleManager.GetUniqueIdByUid: RideOnRequest, IsLackOilToMove

    public void RideOffRequest()
    {
        var at = LocalPosition;
        // Place and angle go out ahead of the request to get off.
        GameDataMgr.Instance.SendData(new map.MoveActionEnd { angle = LocalEulerAngles.Y, x = at.X, z = at.Z }, ClientRequestId.SCENE_MOVE_END);
        var off = new common.IntArrayInfo();
        off.array.Add(0);
        GameDataMgr.Instance.SendData(off, ClientRequestId.RIDE_VEHICLE);
    }

    /// <param name="isInit">They come into the scene together: the mount goes to its rider, not he to it.</param>
    public void RideOnMount(ulong mountPid, bool isInit)
    {
        var game = GameDataMgr.Instance;
        if (game.GetPlayerUnit(mountPid) is not { isMountUnit: true } mount) return;
        (MountPid, MountUnit, mount.MasterMountUnit) = (mountPid, mount, this);
        (mount as VehicleUnit)?.ShowEndGasEffect(true);
        if (!game.IsInPvpRaid) StateMachine.RaiseEvent(UnitState.CanMount);
        // Other riders get only the bond and the state event; posture and place are changed here
        // for a PlayerUnit alone.
        if (this is not PlayerUnit rider) return;

        // TODO UserHero.ResetWeaponMeshRender
        State.ActionIdleType = 1001;
        // A change of mounts must not store the riding group itself: a posture of 2 becomes 4 on
        // the first mount, stays remembered through a second, and comes back on getting off.
        if (State.ActionGroupId != RidingGroup) LastActionGroupId = State.ActionGroupId;
        ChangeGait(RidingGroup);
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
        TellRider(rider);
    }

    /// <summary>He gets off to his left.</summary>
    public void RideOffMount()
    {
        if (!GameDataMgr.Instance.IsInPvpRaid) StateMachine.RemoveState(UnitStateConfig.TwoDimRow.Mount);
        MountPid = 0;
        ChangeGait(LastActionGroupId != 0 ? LastActionGroupId : State.ActionGroupId);
        ShowWeaponBase(true);
        if (MountUnit is BaseUnit mount) StepOff(mount);
        if (this is PlayerUnit rider) TellRider(rider);
    }

    void StepOff(BaseUnit mount)
    {
        (mount as VehicleUnit)?.ShowEndGasEffect(false);
        (mount as VehicleUnit)?.ShowSmokeEffect(false);
        (MountUnit, mount.MasterMountUnit) = (null, null);
        // A destroyed mount must not return to the moving units. A living one is entered again
        // before the rider's new place is checked.
        if (!mount.IsDestroy) CollisionManager.Instance.AddMoveUnit(mount, mount.GetCollisionType());
        // Read after MountUnit is cleared, because LocalPosition gives the world position while it
        // is set.
        var from = LocalPosition;
        // The two radii added leave the bodies just touching: 1.5 and 0.5 put him 2 away.
        LocalPosition = from + Angles.Direction(LocalEulerAngles.Y - 90) * (mount.BodyRadius + BodyRadius);
        CollisionManager.Instance.CheckPlayerCollision(this, from);
        ForceStopUnitMove();
    }

    /// <summary>When one of the two is gone the other goes on alone.</summary>
    void EndRiding()
    {
        (MasterMountUnit as BaseUnit)?.RideOffMount();
        // A rider that goes only lets go of its mount, without stepping off.
        if (MountUnit != null) MountUnit.MasterMountUnit = null;
        MountUnit = null;
    }

    /// <summary>Another posture, with the steps that belong to it.</summary>
    void ChangeGait(uint actionGroup)
    {
        var walks = StateMachine.HasState(UnitStateConfig.TwoDimRow.MoveS);
        if (walks) StateMachine.AddUnitMoveAudio(false);
        // This must change between the two calls, so that the old steps end under the old group
        // and the new ones start under the new.
        State.ActionGroupId = actionGroup;
        if (walks) StateMachine.AddUnitMoveAudio(true);
        AnimationControl.ResetAnimationCfg(false);
    }

    static void TellRider(PlayerUnit rider)
    {
        // The speed is set before the messages, so that whoever answers them reads the new one.
        if (rider.userHeroData is { } hero) rider.ClientData.Speed = hero.GetMoveSpeed();
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send();
        EventConstants.MESSAGE_HERO_EQUIP_DURABILITY_UPDATE.Send();
        EventConstants.PLAYER_OPT_GRASS_SELECT_UPDATE.Send();
        HeroMgr.Instance.UpdateHAndTHUD();
    }
}
