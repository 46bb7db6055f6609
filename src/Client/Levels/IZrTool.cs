namespace Mox.Share;

/// <summary>Everything that the objects and scripts of a level can do to the camera, the hero and the effects. All angles are in degrees.</summary>
public interface IZrTool
{
    bool IsMe(ulong pid);
    void EnterRoom(int roomId);
    void EnterRegion(int regionId);
    void LeaveRegion(int regionId);
    void CameraPointSetPosition(Vector3 newVal);
    void CameraPointSetEulerAngles(Vector3 newVal);
    void ProcessRegionWithBatteryDate(BatteryData batteryData);
    void PlayCameraAni(string cameraAni, bool isHideUI, bool isResetUI, bool isResetCamera, Vector3 position);
    void CameraPointComplete(float resetTime);
    void CameraFocus(float focusInTime, float focusStayTime, float foxusOutTime, bool moveToTarget, SceneObject target, int hideUIType,
        bool moveBack, bool finalPath);
    bool NeedTweenCamera(bool RemainDistance, float TargetDistance, Vector3 deltaFixed, float TargetHorizonAngle, float TargetVerticalAngle,
        bool RemainHorizonAngle, bool RemainVerticalAngle);
    void TweenCamera(IZrToolEvent ce, float TargetHorizonAngle, float TargetVerticalAngle, bool RemainHorizonAngle, bool RemainVerticalAngle,
        bool RemainDistance, float ChangeDuration, Vector3 deltaFixed, int easeType, float TargetDistance);
    float PlayEffect(uint effectId);
    void CommonTeleportCameraMove(float time, Vector3 position);
    void PlayEffect(EnvEffect effect);
    void CameraTargetOffset(float cameraSmoothingTime, float cameraSmoothingSpeed, float cameraTargetOffset);
    void DynamicCameraLock(float fixedCameraDistance, float maxOnScreenDistance, float minOnScreenDistence, float dynamicCameraLockIndex,
        float dynamicCameraLockConstant, uint enemyId, float cameraSmoothingSpeed, Transform? scenePoint);
    void ClearOrPlayParticle(SceneObject gameObject, bool play);
    void PlayEffectsForMe(uint startEffectId, Vector3 angle);
    void StartTeleport(IZrToolEvent lce, Transform Position, int PlayerSkillState, bool isHideUI, bool isResetUI, float startFacing,
        Vector3 facing, string? cameraAni, float resetCameraTweenTime, float cameraMoveTime, float playerDelayTime);
    IEnumerator Teleport(Transform Position, int PlayerSkillState, bool isHideUI, bool isResetUI, float startFacing,
        Vector3 facing, string? cameraAni, float resetCameraTweenTime, float cameraMoveTime, float playerDelayTime);
    void TweenCameraPoint(Transform position, float changeDuration, EaseKind easeType, IZrToolEvent cpe);
    void SetWayPoint(Transform Position);
    void StopWayPoint();
    void DoorChange(DoorState state, int navTag);
    void SetVal(Vector3 newVal);
    void SetFixed(Vector3 newVal);
    void ShowParkourQte(int eventId);
    void CameraTweenComplete(IZrToolEvent ce);
    void ShowGuide(GuideType type);
    void ShowGuideTip(GuideTipState state, GuideTipPosition position, float delayTime, uint contentId);
    void StopAI(uint enemyId);
    void ShowGuideMech(float delayTime, string? content);
    void QteSetPlayer(float heroStartFacing);
    EffectData? PlayEffect(uint effectID, Vector3 startPos);
    void StopEffect(EffectData? effectRoot);
    void ShowDialog(uint dialogId);
    bool IsMyJob(uint jobId);
    void ShowUI(UIType uiType, bool isShow);
    void CastSkillAndTeleport(Vector3 position, int skillState);
    void PlaySkillState(uint enemyId, uint enemyStartStateId, Vector3 zero);
    void ShowQte(int eventId);
    void ShowEnemyIntroduction(string? name, string? bounty, string? weakness, Transform? pos, float duration, float height);
    void ShowEnemyWave(int current, int total, bool isShow);
    void ShowAnnouncement(uint id);
    void Escalator(ulong pid, bool start, Vector3 v);
    void Escalator(bool start, Vector3 v);
    void CameraFixTargetChange(Transform? target, float focusInSpeed, bool isMoveBackToMe);
}

/// <summary>
/// What the level's tool calls on an event, for example while it moves the camera for it. Such movements run on the event's object, so the event has to be a
/// component.
/// </summary>
public interface IZrToolEvent
{
    /// <summary>Receives the camera's distance, heading and pitch.</summary>
    void SetVal(Vector3 newVal);
    /// <summary>Receives the offset between the camera's target and the point it looks at.</summary>
    void SetFixed(Vector3 newVal);
    void SetTargetDistance(float TargetDistance);
    void SetIsInProcessing(bool isInProcessing);
    void CameraTweenComplete();
    void SetCameraPosition(Vector3 newVal);
    void SetCameraEulerAngles(Vector3 newVal);
    void OnTriggerEnter(Collider other);
    void OnTriggerStay(Collider other);
    void OnTriggerExit(Collider other);
    EffectData? GetEffect();
    Vector3 GetEffectPosition();
    void PlayAni();
}
