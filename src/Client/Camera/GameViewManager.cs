namespace Mox.Manager;

/// <summary>The ways a screen can be held.</summary>
public enum ScreenOrientation { Portrait = 1, PortraitUpsideDown = 2, LandscapeLeft = 3, LandscapeRight = 4, AutoRotation = 5 }

/// <summary>Picks the view settings of a scene and hands them to the camera.</summary>
public partial class GameViewManager : Component
{
    const int Used = 1, ShortestList = 3;

    [NotData] public ScreenOrientation ScreenOrientation { get; set; } = ScreenOrientation.LandscapeLeft;
    bool Portrait => ScreenOrientation is ScreenOrientation.Portrait or ScreenOrientation.PortraitUpsideDown;

    bool isBuilding;

    static GameDataMgr Data => GameDataMgr.Instance;

    public override void Awake()
    {
        Data.gameViewManager = this;
        Object.AddComponent<WalkKeys>();
    }

    /// <summary>A window is held as its shape says, and may change it at any time.</summary>
    public override void FrameStep()
    {
        if (Screen.Height > Screen.Width == Portrait) return;
        ScreenOrientation = Portrait ? ScreenOrientation.LandscapeLeft : ScreenOrientation.Portrait;
        if (Data.CurrentRaidId != 0) ChangeGameView(GameConfig.ScreenSwitchTime, true, false, isBuilding);
    }

    // For devices that can be told how to turn. A window keeps its shape.
    public void UpdateAutoRotationFlag(ScreenOrientation target) { }
    public void ChangeOrientationForSimpleChat() { }
    public void ResetOrientationFromSimpleChat() { }

    /// <summary>The view of the current scene, or of build mode.</summary>
    public void SetGameViewByRaid(float duration, bool buildMode) => ChangeGameView(duration, false, true, isBuilding = buildMode);

    /// <summary>A scene with camera events of its own keeps its view unless forced.</summary>
    public void ChangeGameView(float duration, bool changeOrientation, bool forceChangeCamera, bool buildMode)
    {
        // TODO CameraEvent: HasCameraEvent
        if (GetCameraParamsConfig(buildMode) is { } row) ChangeCameraParameters(row, duration);
    }

    public CameraParameterConfig? GetCameraParamsConfig(bool buildMode)
    {
        if (buildMode) return CameraParameterConfig.GetConfig(GameConfig.BuildingCamera);
        var raid = RaidConfig.GetConfig(Data.CurrentRaidId);
        if (raid == null) LogUtils.Error("RaidConfig not found, ID =", Data.CurrentRaidId);
        else if (raid.CameraParameter != 0)
        {
            if (CameraParameterConfig.GetConfig(raid.CameraParameter) is { } row) return row;
            LogUtils.Error("CameraParameterConfig not found, ID =", raid.CameraParameter, ", please check RaidConfig.CameraParameter");
        }
        return CameraParameterConfig.GetConfig(CameraParameterConfig.Default);
    }

    public bool IsConfigValid(CameraParameterConfig row)
    {
        var faults = "";
        foreach (var (name, list) in new (string, float[]?)[]
        {
            (nameof(row.VsDistance), row.VsDistance), (nameof(row.VsHorizonAngle), row.VsHorizonAngle), (nameof(row.VsVerticalAngle), row.VsVerticalAngle),
            (nameof(row.VsFov), row.VsFov), (nameof(row.VsDefaultTargetMove), row.VsDefaultTargetMove),
            (nameof(row.CsDistance), row.CsDistance), (nameof(row.CsHorizonAngle), row.CsHorizonAngle), (nameof(row.CsVerticalAngle), row.CsVerticalAngle),
            (nameof(row.CsFov), row.CsFov), (nameof(row.CsDefaultTargetMove), row.CsDefaultTargetMove),
        })
            if (list == null || list.Length < ShortestList) faults += $"CameraParameterConfig.{name} ";
        if (faults != "") LogUtils.Error(faults + "Length is invalid, ID =", row.Id);
        return faults == "";
    }

    public void ChangeCameraParameters(CameraParameterConfig row, float duration)
    {
        if (!IsConfigValid(row) || Data.cameraManager is not { } camera) return;
        camera.IsTargetFixedWorldSpace = true;
        var h = row.CsHorizonAngle[Used];
        var (sin, cos) = MathF.SinCos(h * Angles.ToRadians);
        var lookMove = (Portrait ? row.VsDefaultTargetMove : row.CsDefaultTargetMove)[Used];
        // The first view of a scene fixes the distance until the next scene.
        if (Data.devProfile.cameraDistance < 0) Data.devProfile.cameraDistance = row.CsDistance[Used];
        camera.TweenCamera(Data.devProfile.cameraDistance, h, (Portrait ? row.VsVerticalAngle : row.CsVerticalAngle)[Used],
            (Portrait ? row.VsFov : row.CsFov)[Used], duration, new Vector3(lookMove * cos, 0, lookMove * sin), false);
    }

    /// <summary>The view of the own camp's side in a battle.</summary>
    public void ChangeGameViewByCamp()
    {
        if (RaidConfig.GetConfig(Data.CurrentRaidId) is not { } raid) { LogUtils.Error("RaidConfig not found, ID =", Data.CurrentRaidId); return; }
        var camp = Data.myPlayerUnit?.ClientData.Camp ?? 0;
        if (camp == 0 || camp > (raid.BattleCameraParameters?.Length ?? 0)) { LogUtils.Error("RaidCfg.BattleCameraParameters length invalid, ID =", raid.Id); return; }
        var id = raid.BattleCameraParameters![camp - 1];
        if (CameraParameterConfig.GetConfig(id) is { } row) ChangeCameraParameters(row, 0);
        else LogUtils.Error("CameraParameterConfig not found, ID =", id, "RaidConfig ID =", raid.Id);
    }

    /// <summary>The farthest that the scene's view goes.</summary>
    public float GetCameraDistanceByRaid()
    {
        if (Data.devProfile.cameraDistance > 0) return Data.devProfile.cameraDistance;
        var farthest = 0f;
        if (GetCameraParamsConfig(false) is { } row) foreach (var d in (float[])[.. row.VsDistance, .. row.CsDistance]) farthest = Math.Max(farthest, d);
        return farthest;
    }

    public float GetCurrentCameraDistance(int index)
    {
        if (Data.devProfile.cameraDistance > 0) return Data.devProfile.cameraDistance;
        var list = GetCameraParamsConfig(false) is { } row ? Portrait ? row.VsDistance : row.CsDistance : [];
        var at = index == -1 ? Used : index;
        return at >= 0 && at < list.Length ? list[at] : 0;
    }
}
