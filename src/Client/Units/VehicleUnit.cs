using JqClient.ColliderSlot;
using JqClient.Constants;

namespace Mox.Units;

public partial class VehicleUnit : BaseUnit
{
    public VehicleConfig? vehicleConfig;
    public Transform? moveSmokeTrans, moveEndGasTrans;

    public VehicleUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        isMountUnit = true;
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        vehicleConfig = VehicleConfig.GetConfig(c.SubType);
        CapEffects();
        CanBeLocked = false;
    }

    public override float GetBodyRadius() => Row() is { } row ? FromModel(row.ModelId, m => m.BodyRadius) : 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.ModelId, m => m.CollideGroup) : 0;

    VehicleConfig? Row()
    {
        if (vehicleConfig == null) LogUtils.Error("vehicleConfig not found, ID =", ClientData.SubType);
        return vehicleConfig;
    }

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        moveSmokeTrans = ModelSlot?.Transform.FindChild("Prb_Effect_MotorSmoke");
        moveEndGasTrans = ModelSlot?.Transform.FindChild("Prb_MotorcycleEffect");
        ShowSmokeEffect(false);
        ShowEndGasEffect(false);
        if (GameDataMgr.Instance.GetPlayerUnit(MasterMountPid) is { CanUseRes: true } rider) rider.RideOnMount(Pid, true);
        // TODO VehicleManager: the own vehicle can be mounted
    }

    public void ShowSmokeEffect(bool isShow) => moveSmokeTrans?.Object.SetActive(isShow);
    public void ShowEndGasEffect(bool isShow) => moveEndGasTrans?.Object.SetActive(isShow);
}
