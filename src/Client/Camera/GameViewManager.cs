namespace Mox.Manager;

/// <summary>Picks the view settings of a scene from the tables and hands them to the camera.</summary>
public partial class GameViewManager : Component
{
    /// <summary>The number of values in each column of a row, and the index of the middle one, which is used.</summary>
    const int CAMERA_CONFIG_LEN = 3, currentIndex = 1;

    bool isBuilding;
    /// <summary>In a battle, the view from the side of the hero's camp; null while the scene's usual view is used.</summary>
    CameraParameterConfig? battle;

    CameraParameterConfig? InUse => battle ?? GetCameraParamsConfig(isBuilding);

    public override void Awake()
    {
        Data.gameViewManager = this;
        Object.AddComponent<WalkKeys>();
    }

    public void SetGameViewByRaid(float duration, bool buildMode)
    {
        (isBuilding, battle) = (buildMode && Data.gameProfile.shouldChangeGameView, null);
        ChangeGameView(duration, changeOrientation: false, forceChangeCamera: true, isBuilding);
    }

    public void ChangeGameView(float duration, bool changeOrientation, bool forceChangeCamera, bool buildMode)
    {
        if ((forceChangeCamera || !HasCameraEvent()) && (battle ?? GetCameraParamsConfig(buildMode)) is { } row) ChangeCameraParameters(row, duration);
    }

    /// <summary>Whether the level turns the camera itself. If so, its view isn't changed.</summary>
    static bool HasCameraEvent()
    {
        var events = Scenes.Find("NewSceneConfig/Stages")?.GetComponentsInChildren<Share.SceneEvent>() ?? [];
        var has = events.Exists(happening => happening.eventName == nameof(Share.CameraEvent));
        LogUtils.Debug("HasCameraEvent", has);
        return has;
    }

    public void ChangeGameViewByCamp()
    {
        if (CurrentRaid() is not { } raid) return;
        var camp = Data.myPlayerUnit?.ClientData.Camp ?? 0;
        if (camp == 0 || camp > raid.BattleCameraParameters.Length)
        {
            LogUtils.Error("RaidCfg.BattleCameraParameters length invalid, ID =", raid.Id);
            return;
        }
        var id = raid.BattleCameraParameters[camp - 1];
        battle = CameraParameterConfig.GetConfig(id);
        if (battle != null) ChangeCameraParameters(battle, 0);
        else LogUtils.Error("CameraParameterConfig not found, ID =", id, "RaidConfig ID =", raid.Id);
    }

    /// <summary>The greatest distance that the camera can have in this scene.</summary>
    public float GetCameraDistanceByRaid()
    {
        if (GetCameraParamsConfig(false) is not { } row) return 0;
        var farthest = 0f;
        foreach (var distance in (float[])[.. row.VsDistance, .. row.CsDistance]) farthest = Math.Max(farthest, distance);
        return farthest;
    }

    /// <summary>The distance that the player has chosen, or else one from the row.</summary>
    /// <param name="index">Which one of the row's distances; -1 for the one in use.</param>
    public float GetCurrentCameraDistance(int index)
    {
        if (InUse is not { } row) return 0;
        if (index == -1 || Liked > 0) return Chosen(row);
        var distances = IsPortrait ? row.VsDistance : row.CsDistance;
        return index >= 0 && index < distances.Length ? distances[index] : 0;
    }

    /// <summary>The row of the hero's place; none once the player has logged out.</summary>
    static RaidConfig? CurrentRaid() => Data.CurrentRaidId == 0 ? null : Rows.Found(RaidConfig.GetConfig(Data.CurrentRaidId), Data.CurrentRaidId);

    static CameraParameterConfig? GetCameraParamsConfig(bool buildMode)
    {
        if (buildMode) return CameraParameterConfig.GetConfig(GameConfig.BuildingCamera);
        if (CurrentRaid() is { CameraParameter: not 0 and var id })
        {
            if (CameraParameterConfig.GetConfig(id) is { } row) return row;
            LogUtils.Error("CameraParameterConfig not found, ID =", id, ", please check RaidConfig.CameraParameter");
        }
        return CameraParameterConfig.GetConfig(CameraParameterConfig.Default);
    }

    static bool IsConfigValid(CameraParameterConfig row)
    {
        (string Name, float[] Values)[] columns =
        [
            (nameof(row.VsDistance), row.VsDistance), (nameof(row.VsHorizonAngle), row.VsHorizonAngle),
            (nameof(row.VsVerticalAngle), row.VsVerticalAngle), (nameof(row.VsFov), row.VsFov),
            (nameof(row.VsDefaultTargetMove), row.VsDefaultTargetMove),
            (nameof(row.CsDistance), row.CsDistance), (nameof(row.CsHorizonAngle), row.CsHorizonAngle),
            (nameof(row.CsVerticalAngle), row.CsVerticalAngle), (nameof(row.CsFov), row.CsFov),
            (nameof(row.CsDefaultTargetMove), row.CsDefaultTargetMove),
        ];
        var tooShort = "";
        foreach (var (name, values) in columns)
            if (values is not { Length: >= CAMERA_CONFIG_LEN }) tooShort += $"CameraParameterConfig.{name} ";
        if (tooShort != "") LogUtils.Error(tooShort + "Length is invalid, ID =", row.Id);
        return tooShort == "";
    }

    /// <summary>
    /// Changes the view to that of a row. The columns "Vs…" are for upright windows, "Cs…" for wide ones. Heading and distance are the same for both.
    /// </summary>
    void ChangeCameraParameters(CameraParameterConfig row, float duration)
    {
        if (!IsConfigValid(row) || Data.cameraManager is not { } camera) return;
        var heading = row.CsHorizonAngle[currentIndex];
        var pitch = (IsPortrait ? row.VsVerticalAngle : row.CsVerticalAngle)[currentIndex];
        var fov = (IsPortrait ? row.VsFov : row.CsFov)[currentIndex];
        var towardCamera = (IsPortrait ? row.VsDefaultTargetMove : row.CsDefaultTargetMove)[currentIndex];
        camera.IsTargetFixedWorldSpace = true;
        // A buff or the hero's change into an animal may have zoomed the old view. That zoom ends here, or it would change the new view when it ends.
        camera.StopCameraTween();
        Data.resetTransformResetCamera = false;
        camera.TweenCamera(Chosen(row), heading, pitch, fov, duration, CameraOrbit.Offset(towardCamera, 0, heading), false);
    }
}
