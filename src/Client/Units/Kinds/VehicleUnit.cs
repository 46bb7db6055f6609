namespace Mox.Units;

public partial class VehicleUnit : BaseUnit
{
    public VehicleConfig? vehicleConfig;
    public Transform? moveSmokeTrans, moveEndGasTrans;

    /// <summary>The id of the vehicle's owner, whoever is riding it.</summary>
    internal ulong Owner { get; init; }

    public VehicleUnit(ClientUnitData c, UnitStateMachine usm) : base(c, usm)
    {
        isMountUnit = true;
        Identify(ColliderType.ENEMY, LayerConstants.Enemy);
        c.vehicleConfigId = c.SubType;
        vehicleConfig = VehicleConfig.GetConfig(c.SubType);
        CapEffects();
        CanBeLocked = false;
    }

    public override void ShowClickEffect(bool isShow) => ShowPlainRing(isShow, 2);

    public override void OnHit() => GatherMgr.Instance.UseFromAfar((long)Pid);
    public override float GetBodyRadius() => Row() is { } row ? FromModel(row.ModelId, m => m.BodyRadius) : 0;
    public override uint GetCollisionType() => Row() is { } row ? FromModel(row.ModelId, m => m.CollideGroup) : 0;

    VehicleConfig? Row() => Expect(vehicleConfig, "vehicleConfig");

    public override void AfterLoadComplete()
    {
        base.AfterLoadComplete();
        moveSmokeTrans = ModelSlot?.Transform.FindChild("Prb_Effect_MotorSmoke");
        moveEndGasTrans = ModelSlot?.Transform.FindChild("Prb_MotorcycleEffect");
        ShowSmokeEffect(false);
        ShowEndGasEffect(false);
        if (Data.GetPlayerUnit(MasterMountPid) is { CanUseRes: true } rider) rider.RideOnMount(Pid, true);
        if (vehicleConfig is { } row && VehicleManager.Instance.IsMine(Pid))
            GatherMgr.Instance.AddSceneEntityTransform((long)Pid, PlayerObj, Usable.Vehicle, row.VehicleRange);
    }

    public void ShowSmokeEffect(bool isShow) => moveSmokeTrans.OrNull()?.Object.SetActive(isShow);
    public void ShowEndGasEffect(bool isShow) => moveEndGasTrans.OrNull()?.Object.SetActive(isShow);
}
