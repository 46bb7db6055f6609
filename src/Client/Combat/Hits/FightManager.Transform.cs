namespace Mox.Engine;

// Gives a unit another shape, which it keeps until RestoreTransform is called or the scene ends. Scripts call both methods.
public partial class FightManager
{
    public static void Transform(ulong pid, uint tid)
    {
        if (Data.GetPlayerUnit(pid) is not { } unit) return;
        LogUtils.Debug("transform", pid, tid, "player.ClientData", unit.ClientData.Name);
        if (TransformationConfig.GetConfig(tid) is not { } row)
        {
            LogUtils.Error($"the table Transformation has no row {tid}");
            return;
        }
        if (!unit.IsRideOn) unit.CancelActionState(AnyAction, false, false, false);
        unit.transformationState = true;
        if (row.ModelId != 0)
        {
            unit.TakePosture(ActionGroups.Normal);
            (unit.ClientData.ModelId, unit.ClientData.ModelChanged) = (row.ModelId, true);
            unit.LoadModel(row.ModelId, false);
        }
        if (!unit.State.IsMe) return;

        var template = (TransformUITemplate)row.UITemplate;
        if (unit.ClientData.vehicleConfigId == 0) CheckTransformUI(template, unit, tid);
        else TimerMgr.Instance.Delay(MountingTime(unit.ClientData.vehicleConfigId), _ => CheckTransformUI(template, unit, tid));
        if (row.ChangeCameraDistance == 0) return;
        Data.resetTransformResetCamera = true;
        Data.cameraManager?.CameraZoom(delay: 0, duration: 1, row.ChangeCameraDistance, row.ChangeVerticalAngle, row.ChangeHorizonAngle, 0.8f, 0.8f,
            isLinear: false, saveData: true, relativeDistance: false, isResetCameraTween: false, row.ChangeTargetFixed, targetFixedIsWorld: false);
    }

    static float MountingTime(uint vehicleId)
    {
        const float Refocus = 1.1f, WithoutAction = 0.2f;
        var vehicle = VehicleConfig.GetConfig(vehicleId);
        if (vehicle != null && (Vector3)vehicle.VisionFocusChange != Vector3.Zero) return Refocus;
        return vehicle is { OnAction: not 0 and var action } && SkillConfig.GetConfig(action) is { } mounting ? mounting.ActionTime : WithoutAction;
    }

    public static void CheckTransformUI(TransformUITemplate transformUITemplate, BaseUnit player, uint tid)
    {
        if (!player.State.IsMe) return;
        player.TellHud("OnRefreshHeight");
        if (transformUITemplate == TransformUITemplate.Vehicle) Data.isVehicleState = true;
    }

    public static void RestoreTransform(ulong pid)
    {
        LogUtils.Debug(FormattableString.Invariant($"{pid} RestoreTransform {Clock.Time}"));
        if (Data.GetPlayerUnit(pid) is not { } unit) return;
        unit.transformationState = false;
        if (unit.ClientData.ModelChanged)
        {
            unit.ClientData.ModelChanged = false;
            unit.ResetChangeModel();
            unit.TakePosture(unit.ModelCfg is { ActionGroup: not 0 and var own } ? own : ActionGroups.Normal);
        }
        RestoreTransformUI(unit);
        CheckUpdateSkill();
        if (!unit.State.IsMe || !Data.resetTransformResetCamera) return;
        Data.resetTransformResetCamera = false;
        // The camera can't be reset while it is still zooming, so the zoom is stopped first.
        Data.cameraManager?.StopCameraTween();
        Data.cameraManager?.ResetCameraTween(0.5f, 0);
    }

    public static void RestoreTransformUI(BaseUnit player)
    {
        LogUtils.Debug("RestoreTransformUI", player.Pid);
        if (Data.isAskLeaveRaid || !player.State.IsMe) return;
        player.TellHud("OnRefreshHeight");
        Data.isVehicleState = false;
    }
}

public enum TransformUITemplate { None = 0, Vehicle = 1, MiniVehicle = 2 }
