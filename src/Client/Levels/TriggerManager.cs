using Mox.Spawn;

namespace Mox.Share;

/// <summary>Prepares the part of a level that belongs to a raid (its "stage"), and finds the stage's rooms, events, doors and zones by number.</summary>
public sealed class TriggerManager : Singleton<TriggerManager>
{
    const float TeleportPause = 0.1f;

    /// <summary>How many enemies have died in this stage, as counted by scripts.</summary>
    public int deadEnemyCount;
    List<SceneConfigData> sceneConfigList = [];

    public TriggerManager() => PlaceChange.Clears(Forget);

    /// <summary>The records of the current scene. Until the next stage is prepared, the list may still hold some from the last scene.</summary>
    IEnumerable<SceneConfigData> Records => sceneConfigList.Where(record => record.config.Alive());

    /// <param name="stageName">The name of the stage, which is usually the raid's id.</param>
    public void InitCurrentStage(string stageName)
    {
        sceneConfigList = [];
        foreach (var config in Scenes.FindAll<SceneConfigInfo>())
        {
            var record = new SceneConfigData(config);
            record.Load(config.doorList, config.batteryList);
            record.AddStagesDoorsAndTriggers(config.Transform, stageName);
            sceneConfigList.Add(record);
            foreach (var room in record.rooms.Values) RoomMgr.Instance.Add(room);
            foreach (var stage in config.Transform.FindChild(SceneStageInfo.Parent)?.Children.ToArray() ?? [])
                if (stage.Name != stageName) stage.Object.SetActive(false);
        }
        deadEnemyCount = 0;
    }

    /// <summary>
    /// Called when the hero leaves the level. Otherwise, the records would keep the level in memory, and its mist would stay in front of the camera.
    /// </summary>
    void Forget()
    {
        sceneConfigList = [];
        Mist?.Enabled = false;
    }

    public void InitNonAOINpc(string stageName)
    {
        foreach (var stage in Stages(stageName))
            if (stage.npcList.Alive()) NpcHelper.AddNonAOINpc(stage.npcList.Object);
    }

    public void ExecuteClientInitRoom(string stageName)
    {
        foreach (var start in StartEvents(stageName)) start.OnTrigger(Data.myId, true);
    }

    public bool HasDialogInitRoom(string stageName) => StartEvents(stageName).Any(start => start is { enable: true, eventName: nameof(DialogEvent) });

    SceneStageInfo[] Stages(string name) => [.. Records.Select(record => SceneStageInfo.Below(record.config.Transform, name)).OfType<SceneStageInfo>()];

    IEnumerable<SceneEvent> StartEvents(string stageName) =>
        Stages(stageName).SelectMany(stage => stage.clientInitRoom.OrNull()?.events ?? []).Where(start => start.Alive());

    public SceneRoom? GetSceneRoom(int id) => First(record => record.GetRoom(id));
    public SceneEvent? GetSceneEvent(int id) => First(record => record.GetEvent(id));
    public SceneDoorController? GetDoor(int id) => First(record => record.GetDoor(id));
    public BatteryController? GetBattery(int id) => First(record => record.GetBattery(id));

    T? First<T>(Func<SceneConfigData, T?> ask) where T : Component => Records.Select(ask).FirstOrDefault(found => found.Alive());

    /// <summary>Takes the hero to a place. If the facing is zero, he keeps looking in the same direction. The other values have no effect.</summary>
    public void TeleportToPos(Vector3 position, int skillstateId, bool hideUI, bool resetUI, float startFacing, Vector3 facing, string? cameraAni,
        float resetCameraTime)
    {
        if (Data.myPlayerUnit is not { } hero) return;
        var angles = facing == Vector3.Zero ? hero.LocalEulerAngles : facing;
        hero.State.StopAllAction(TeleportPause);
        hero.Motor.FacingDirection = BaseUnitUtils.GetVectorByAngleY(angles.Y);
        hero.LocalEulerAngles = angles;
        hero.Put(position);
        // The hero must not enter the rooms between the two places.
        RoomMgr.Instance.SetStartPosition(position);
    }

    public void PlayCameraAni(string cameraAni, bool isHideUI, bool isResetUI, bool isResetCamera, Vector3 position)
    {
        if (Data.cameraManager is not { } camera) return;
        var path = string.Format(CultureInfo.InvariantCulture, BundleConsts.ANIMATION_BUNDLE_PATH_FORMATTER, cameraAni);
        CoroutineMgr.Instance.StartCoroutine(camera.PlayCameraAnimation(path, cameraAni, position, shakeAni: false,
            isResetCamera ? CameraResetType.Instant : CameraResetType.Clamp, resetCameraTime: -1, speed: 1, isLoop: false, addCamera: false,
            isHideUI, isResetUI, usePlayerDirection: false));
    }

    public void ShowDialog(uint dialogId) => GuiUtils.ShowDialogWhenCalm(dialogId, true);
    public void SetDof(bool isOn) => Data.CameraEffectController?.depthOfFieldDeprecated?.Enabled = isOn;
    public void GameEnd() => EventConstants.GAME_END_SHOW.Send();

    public void SetGlobalfog(float height, float intensity)
    {
        if (Mist is { } mist) (mist.Height, mist.HeightDensity, mist.Enabled) = (height, intensity, intensity > 0);
    }

    static HeightFog? Mist => Data.MainCamera.OrNull()?.GetComponent<HeightFog>();

    // These do nothing: the server creates the enemies, and the client has nothing to show for the rest.
    public void AddEnemy(EnemySpawnPosition[] posArray, float initThreat) { }
    public void StopAI(uint enemyId) { }
    public void PlaySkillState(uint targetId, uint skillStateId, Vector3 position, Vector3 resetpostion, string cameraAni, bool parkourPosition,
        bool needStartAI) { }
    public void ShowQte(int triggerId) { }
    public void ShowParkourQte(int eventId) { }
    public void ShowIconClick(int triggerId) { }
    public void StartRain() { }
    public void StartThunder(float frequency) { }
    public void ShowBossBar(uint id) { }
    public void SetMusicPara(int para) { }
    public void SetWayPointPos(Vector3 pos) { }
}
