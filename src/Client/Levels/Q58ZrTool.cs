namespace Mox.ZrTool;

/// <summary>Does what a level asks of the client. It stores nothing, so it always uses the game's current state.</summary>
public sealed partial class Q58ZrTool : IZrTool
{
    const float RoomPause = 0.5f, GuidePause = 0.1f;

    /// <summary>A field for whoever owns this tool. The tool itself doesn't use it.</summary>
    public object? Id { get; set; }

    static PlayerUnit? Hero => Data.myPlayerUnit;
    static TriggerManager Stage => TriggerManager.Instance;

    public bool IsMe(ulong pid) => pid == Data.myId;
    public bool IsMyJob(uint jobId) => Data.myProfile?.mainHeroId is >= 0 and var hero && hero == jobId;

    public void EnterRoom(int roomId)
    {
        LogUtils.Debug("AskEnterSceneRoom", roomId);
        if (Hero is { Motor.MoveData: not null } hero) hero.State.StopAllAction(RoomPause);
    }

    /// <summary>Plays an effect on the hero, and returns how many seconds it lasts; 0 if there is no such effect.</summary>
    public float PlayEffect(uint effectId) => Hero is { } hero ? PlayForHero(effectId, hero.LocalPosition)?.allTime ?? 0 : 0;
    public void PlayEffect(EnvEffect effect) => PlayForHero((uint)effect.effectId, effect.Transform.Position);
    public void PlayEffectsForMe(uint startEffectId, Vector3 angle) => PlayForHero(startEffectId, angle);
    public EffectData? PlayEffect(uint effectID, Vector3 startPos) => EffectMgr.Instance.PlayEffects(effectID, startPos);
    public void StopEffect(EffectData? effectRoot) => EffectMgr.Instance.StopEffectAndSetCache(effectRoot);
    public void ClearOrPlayParticle(SceneObject gameObject, bool play) => BaseEffectMgr.ClearOrPlayParticle(gameObject, play: true, noClear: false);

    static EffectData? PlayForHero(uint effect, Vector3 at) =>
        EffectMgr.Instance.PlayEffectsForUnitId(Data.myId, effect, at, false, 0, 0, Vector3.Zero, Vector3.Zero);

    public void StartTeleport(IZrToolEvent lce, Transform Position, int PlayerSkillState, bool isHideUI, bool isResetUI, float startFacing,
        Vector3 facing, string? cameraAni, float resetCameraTweenTime, float cameraMoveTime, float playerDelayTime) =>
        TeleportTask.Run(((Component)lce).Object,
            Teleport(Position, PlayerSkillState, isHideUI, isResetUI, startFacing, facing, cameraAni, resetCameraTweenTime, cameraMoveTime, playerDelayTime));

    /// <summary>
    /// Takes the hero to another place. If no skill is named for it, he is hidden while the camera travels there. He becomes visible again even if the task is
    /// cancelled halfway.
    /// </summary>
    public IEnumerator Teleport(Transform Position, int PlayerSkillState, bool isHideUI, bool isResetUI, float startFacing,
        Vector3 facing, string? cameraAni, float resetCameraTweenTime, float cameraMoveTime, float playerDelayTime)
    {
        if (PlayerSkillState < 1 && Hero is { } hero)
        {
            CommonTeleportCameraMove(cameraMoveTime, Position.Position);
            hero.HideOrShowAllRender(false, controlShadow: true, force: false);
            try { yield return new WaitSeconds(cameraMoveTime + playerDelayTime); }
            finally { hero.HideOrShowAllRender(true, controlShadow: true, force: false); }
        }
        Stage.TeleportToPos(Position.Position, PlayerSkillState, isHideUI, isResetUI, startFacing, facing, cameraAni, resetCameraTweenTime);
    }

    public void CastSkillAndTeleport(Vector3 position, int skillState)
    {
        LogUtils.Debug("CastSkillAndTeleport", position, skillState);
        Stage.TeleportToPos(position, skillState, false, false, 0, Vector3.Zero, "", -1);
    }

    public void QteSetPlayer(float heroStartFacing)
    {
        if (Hero is not { } hero) return;
        hero.LocalEulerAngles = new Vector3(0, heroStartFacing, 0);
        hero.Motor.FacingDirection = BaseUnitUtils.GetVectorByAngleY(heroStartFacing);
    }

    public void Escalator(bool start, Vector3 v) => Escalator(Data.myId, start, v);

    public void Escalator(ulong pid, bool start, Vector3 v)
    {
        if (Data.GetPlayerUnit(pid) is not { } unit) return;
        if (start) EscalatorMove.Carry(unit, v);
        else EscalatorMove.SetDown(unit);
    }

    public void ShowDialog(uint dialogId) => GuiUtils.ShowDialogWhenCalm(dialogId, true);
    public void ShowAnnouncement(uint id) => LuaUtils.CallLuaFunction("ShowMessage", GuiMgr.Instance.displayMgr, id);
    public void ShowGuideMech(float delayTime, string? content) => Hero?.State.NoMoveTime = GuidePause;
    public void SetWayPoint(Transform Position) => Stage.SetWayPointPos(Position.Position);
    public void StopWayPoint() => Hero?.effectControl.PlayerRouteTipsComplete();
    public void ShowQte(int eventId) => Stage.ShowQte(eventId);
    public void ShowParkourQte(int eventId) => Stage.ShowParkourQte(eventId);
    public void StopAI(uint enemyId) => Stage.StopAI(enemyId);

    public void PlaySkillState(uint enemyId, uint enemyStartStateId, Vector3 zero) =>
        Stage.PlaySkillState(enemyId, enemyStartStateId, Vector3.Zero, Vector3.Zero, "", false, false);

    // These do nothing, since the scripts of a level's events show all this themselves.
    public void EnterRegion(int regionId) { }
    public void LeaveRegion(int regionId) { }
    public void ProcessRegionWithBatteryDate(BatteryData batteryData) { }
    public void DoorChange(DoorState state, int navTag) { }
    public void ShowGuide(GuideType type) { }
    public void ShowGuideTip(GuideTipState state, GuideTipPosition position, float delayTime, uint contentId) { }
    public void ShowUI(UIType uiType, bool isShow) { }
    public void ShowEnemyIntroduction(string? name, string? bounty, string? weakness, Transform? pos, float duration, float height) { }
    public void ShowEnemyWave(int current, int total, bool isShow) { }
}

/// <summary>Runs a teleport on an event's object. If that object is removed or switched off, the teleport is cancelled and cleans up after itself.</summary>
public sealed class TeleportTask : Component
{
    IEnumerator? steps;

    internal static void Run(SceneObject host, IEnumerator steps)
    {
        if (!host.ActiveInHierarchy) return;
        var task = host.AddComponent<TeleportTask>();
        task.steps = steps;
        task.StartRoutine(Steps());

        IEnumerator Steps()
        {
            yield return steps;
            task.Destroy();
        }
    }

    public override void OnDisable()
    {
        (steps as IDisposable)?.Dispose();
        Destroy();
    }
}
