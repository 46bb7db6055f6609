namespace Mox.Manager;

/// <summary>A zoom: its target, its speed, and whether it comes back by itself.</summary>
/// <param name="distance">The new distance. 0 keeps the current one; the same goes for both angles.</param>
/// <param name="zoomIn">How many seconds the zoom takes; 0 for the usual time. <paramref name="zoomOut"/> is the same for the way back.</param>
/// <param name="isResetCameraTween">Whether the view returns after <paramref name="duration"/>.</param>
public readonly record struct CameraTweenParam(
    float delay, float duration, float distance, float vAngle, float hAngle, float zoomIn, float zoomOut, bool isLinear, bool saveData,
    bool relativeDistance, bool isResetCameraTween, Vector3? targetFixed, bool targetFixedIsWorld);

// Skills, buffs and effects move the camera closer or farther away for a while. There is only one such zoom at a time.
public partial class CameraManager
{
    const float ZoomTime = 0.2f;

    Routine? cameraZoomCoroutine;
    /// <summary>The view before a zoom that comes back by itself.</summary>
    Vector3 viewBeforeZoom;

    // The view before a zoom that lasts until ResetCameraTween is called.
    [NotData] public float tempCameraDistance = 23.25f, tempCameraVerticalAngle, tempCameraHorizontalAngle;
    [NotData] public Vector3 tempTargetFixed;
    /// <summary>Whether the view before a lasting zoom has been saved. The next zoom then mustn't replace it.</summary>
    bool noSaveCameraTween;
    /// <summary>Whether the last zoom was the one back to the usual view.</summary>
    bool comesBack;

    public bool parasChanging => cameraZoomCoroutine is { IsDone: false };

    /// <summary>Starts a zoom, unless another one is running. The values are those of <see cref="CameraTweenParam"/>.</summary>
    public void CameraZoom(float delay, float duration, float distance, float vAngle, float hAngle, float zoomIn, float zoomOut,
        bool isLinear, bool saveData, bool relativeDistance, bool isResetCameraTween, Vector3? targetFixed, bool targetFixedIsWorld)
    {
        if (parasChanging || (distance == 0 && vAngle == 0 && targetFixed == null)) return;
        comesBack = false;
        if (saveData)
        {
            if (!noSaveCameraTween) SaveCameraTween();
            noSaveCameraTween = !isResetCameraTween;
        }
        var zoom = new CameraTweenParam(delay, duration, distance, vAngle, hAngle, zoomIn, zoomOut, isLinear, saveData: false,
            relativeDistance, isResetCameraTween, targetFixed, targetFixedIsWorld);
        cameraZoomCoroutine = StartRoutine(CameraZoomInAndOut(zoom));
    }

    public IEnumerator CameraZoomInAndOut(CameraTweenParam param)
    {
        if (param.delay > 0) yield return new WaitSeconds(param.delay);
        viewBeforeZoom = View;
        var oldFixed = targetFixed;
        var wasInWorld = isTargetFixedWorldSpace;
        var distance = param.relativeDistance ? cameraDistance + param.distance : GivenOr(param.distance, cameraDistance);
        var view = new Vector3(distance, GivenOr(param.vAngle, cameraVerticalAngle), GivenOr(param.hAngle, cameraHorizonAngle));

        var zoomIn = GivenOr(param.zoomIn, ZoomTime);
        Tweens.Value(Object, View, view, zoomIn, SetCameraDistanceAndvAngle, param.isLinear ? Ease.Linear : Ease.OutQuart);
        if (param.targetFixed is { } newFixed)
        {
            isTargetFixedWorldSpace |= param.targetFixedIsWorld;
            Tweens.Value(Object, oldFixed, newFixed, zoomIn, SetTargetFixedVal, Ease.Linear);
        }
        yield return new WaitSeconds(param.duration + ZoomTime);
        if (!param.isResetCameraTween) yield break;

        var zoomOut = GivenOr(param.zoomOut, ZoomTime);
        Tweens.Value(Object, View, viewBeforeZoom, zoomOut, SetCameraDistanceAndvAngle, param.isLinear ? Ease.Linear : Ease.InQuart);
        if (param.targetFixed is { } reached) Tweens.Value(Object, reached, oldFixed, zoomOut, SetTargetFixedVal, Ease.Linear);
        yield return new WaitSeconds(ZoomTime);
        // The look offset goes back to its own space. If it was in world space before the zoom, it stays there, or it would turn with the hero.
        if (param.targetFixedIsWorld) isTargetFixedWorldSpace = wasInWorld;
    }

    /// <summary>Changes the view that zooms return to, since the usual view has changed, for example in build mode or in an upright window.</summary>
    void ComeBackTo(float distance, Vector2 angles, Vector2 anglesNow)
    {
        if (distance != cameraDistance) tempCameraDistance = viewBeforeZoom.X = distance;
        if (angles.Y != anglesNow.Y) tempCameraVerticalAngle = viewBeforeZoom.Y = angles.Y;
        if (angles.X != anglesNow.X) tempCameraHorizontalAngle = viewBeforeZoom.Z = angles.X;
    }

    /// <summary>
    /// Changes the distance of the usual view. If the camera is zoomed, its distance changes by the same amount, and it returns to the new one afterwards.
    /// </summary>
    internal void ChangeDistance(float distance)
    {
        var isAway = noSaveCameraTween || parasChanging && !comesBack;
        var wanted = isAway ? cameraDistance + distance - tempCameraDistance : distance;
        tempCameraDistance = viewBeforeZoom.X = distance;
        Tweens.Value(Object, cameraDistance, wanted, ZoomTime, SetCameraDistance, Ease.OutQuart);
    }

    public void SaveCameraTween()
    {
        tempCameraDistance = cameraDistance;
        tempCameraVerticalAngle = cameraVerticalAngle;
        tempCameraHorizontalAngle = cameraHorizonAngle;
        tempTargetFixed = targetFixed;
    }

    /// <summary>Ends the zoom and every other camera movement.</summary>
    public void StopCameraTween()
    {
        noSaveCameraTween = false;
        StopTweens();
        cameraZoomCoroutine?.Stop();
        cameraZoomCoroutine = null;
    }

    /// <summary>Zooms back to the saved distance and angles, and removes the look offset.</summary>
    public void ResetCameraTween(float fadeTime, float nomovetime)
    {
        if (parasChanging) return;
        noSaveCameraTween = false;
        CameraZoom(delay: 0, fadeTime, tempCameraDistance, tempCameraVerticalAngle, tempCameraHorizontalAngle, zoomIn: 0, zoomOut: 0,
            isLinear: false, saveData: false, relativeDistance: false, isResetCameraTween: false, Vector3.Zero, targetFixedIsWorld: false);
        comesBack = true;
    }

    public void SetCameraDistanceAndvAngle(Vector3 value)
    {
        cameraDistance = value.X;
        cameraVerticalAngle = value.Y;
        cameraHorizonAngle = value.Z;
    }

    public void SetTargetFixedVal(Vector3 value) => targetFixed = value;
}
