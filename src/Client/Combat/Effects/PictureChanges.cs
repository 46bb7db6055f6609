namespace Mox.Effect;

/// <summary>
/// The changes that effects make to the camera, the game's speed and the interface. If several effects change the same thing, it is restored when the
/// last of them ends.
/// </summary>
sealed class PictureChanges
{
    const float ZoomBackSeconds = 0.5f;
    const uint HurtOverlay = 1, TextureBlend = 2, Sharp = 3;

    readonly List<(EffectData Effect, float Scale)> slowing = [];
    int hiding;

    static CameraManager? View => Data.cameraManager.OrNull();

    public void Begin(EffectData data, EffectConfig row)
    {
        if (row.ShakeType.Length > 0) PlayClip(row.ShakeType);
        if (row.CameraShakeId != 0) View?.CameraShake(row.CameraShakeId);
        if (row.SlowFactor.Length > 0) Slow(data, row.SlowFactor);
        if (row.IsAllHide && hiding++ == 0) BlackOut();
        if (!IsOwn(data)) return;
        if (row.CameraBulr.Length > 0) GameMgr.Instance.PlayCameraBulrEffect(row.CameraBulr);
        if (row.CameraEffect == HurtOverlay) GameMgr.Instance.PlayCameraHurtEffect();
        if (row.CameraEffect == TextureBlend) GameMgr.Instance.PlayCameraTextrueBlend();
        if (row.CameraEffect == Sharp) GameMgr.Instance.StopCameraDepthOfField();
    }

    public void End(EffectData data, EffectConfig row)
    {
        if (row.IsAllHide && --hiding == 0) Show(Data.cullingMask, Data.backGroundColor, GuiUtils.UIVisibleMode.ALL);
        if (row.SlowFactor.Length > 0) Resume(data, row.SlowFactor);
        if (row.ShakeType is [var clip, _, var onCamera, "1", ..]) View?.StopCameraAnimation(clip, inCamera: onCamera == "1", stopAll: false);
        if (row.ShakeType.Length > 0) Data.CameraEffectController?.radiaBlue?.Enabled = false;
        if (!IsOwn(data)) return;
        if (row.CameraBulr.Length > 0 || row.CameraEffect == Sharp) GameMgr.Instance.ResetCameraDepthOfField();
        if (row.CameraEffect == HurtOverlay) GameMgr.Instance.StopCameraHurtEffect();
        if (row.CameraEffect == TextureBlend) GameMgr.Instance.StopCameraTextrueBlend();
    }

    /// <param name="cells">The clip, and then what the row may add: the speed, whether it plays on the camera itself, whether it repeats, whether it
    /// is a shake, the seconds to return, whether it turns with the hero.</param>
    static void PlayClip(string[] cells)
    {
        if (View is not { } view) return;
        var back = Cell(5, -1);
        CoroutineMgr.Instance.StartCoroutine(view.PlayCameraAnimation(string.Format(BundleConsts.ANIMATION_BUNDLE_PATH_FORMATTER, cells[0]), cells[0],
            Vector3.Zero, shakeAni: Cell(4, 1) == 1, back > 0 ? CameraResetType.Tween : CameraResetType.Instant, back, speed: Cell(1, 1),
            isLoop: Cell(3, 0) == 1, addCamera: Cell(2, 0) == 1, isHideUI: false, isResetUI: false, usePlayerDirection: Cell(6, 0) == 1));

        float Cell(int at, float otherwise) => at < cells.Length ? UnitLooks.Number(cells[at]) : otherwise;
    }

    static bool IsOwn(EffectData data) => data.BindUnitId != 0 && data.BindUnitId == Data.myId;

    /// <param name="factor">The time scale and, optionally, how much closer the camera gets in the meantime.</param>
    void Slow(EffectData data, float[] factor)
    {
        // An effect that stops the game's time has to run in real time itself, or it would never end.
        if (factor[0] <= 0) data.isSoundUI = true;
        slowing.Add((data, Math.Max(0, factor[0])));
        SetTimeScale();
        if (factor is [var scale, var distance])
            View?.CameraZoom(delay: 0, scale * 0.5f, distance, 0, 0, 0, 0,
                isLinear: false, saveData: true, relativeDistance: true, isResetCameraTween: true, null, false);
    }

    void Resume(EffectData data, float[] factor)
    {
        slowing.RemoveAll(entry => entry.Effect == data);
        SetTimeScale();
        if (factor.Length != 2) return;
        // The camera can't be reset while it is still zooming, so the zoom is stopped first.
        View?.StopCameraTween();
        View?.ResetCameraTween(ZoomBackSeconds, 0);
    }

    void SetTimeScale()
    {
        Data.slowMotion = slowing.Count > 0 ? slowing[^1].Scale : 1;
        Clock.TimeScale = Data.pauseGame ? 0 : Data.slowMotion;
    }

    static void BlackOut()
    {
        // The camera's values are read only now, since the scene's light chooses the background after the hero has arrived.
        if (Data.MainCamera.OrNull() is { } camera) (Data.cullingMask, Data.backGroundColor) = (camera.CullingMask, camera.Background);
        Show(1 << LayerConstants.UltskillEffect, Color.Black, GuiUtils.UIVisibleMode.FRONT);
    }

    static void Show(int layers, Color background, GuiUtils.UIVisibleMode ui)
    {
        if (Data.MainCamera.OrNull() is { } camera) (camera.CullingMask, camera.Background) = (layers, background);
        GuiUtils.SetUIVisibleMode(ui);
    }
}
