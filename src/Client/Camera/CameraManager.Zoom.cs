using System.Collections;

namespace Mox.Manager;

/// <summary>A zoom: where to, how fast, and whether it comes back by itself. 0 keeps the current distance or angle; times of 0 mean 0.2 s.</summary>
public readonly record struct CameraTweenParam(
    float delay, float duration, float distance, float vAngle, float hAngle, float zoomIn, float zoomOut, bool isLinear, bool saveData,
    bool relativeDistance, bool isResetCameraTween, Vector3? targetFixed, bool targetFixedIsWorld);

// Skills, buffs and effects move the view closer or farther for a while; one zoom at a time.
public partial class CameraManager
{
    const float ZoomTime = 0.2f;

    Routine? zoom;
    bool keepSaved;
    float tempCameraDistance = 23.25f, tempCameraVerticalAngle, tempCameraHorizontalAngle;
    Vector3 tempTargetFixed;

    public bool parasChanging => zoom is { IsDone: false };

    public void CameraZoom(float delay, float duration, float distance, float vAngle, float hAngle, float zoomIn, float zoomOut, bool isLinear, bool saveData,
        bool relativeDistance, bool isResetCameraTween, Vector3? targetFixed, bool targetFixedIsWorld)
    {
        if (distance == 0 && vAngle == 0 && targetFixed == null || parasChanging) return;
        if (saveData)
        {
            if (!keepSaved) SaveCameraTween();
            // What was saved before a zoom that stays must outlive the next one.
            keepSaved = !isResetCameraTween;
        }
        zoom = StartRoutine(CameraZoomInAndOut(new CameraTweenParam(delay, duration, distance, vAngle, hAngle, zoomIn, zoomOut, isLinear, false,
            relativeDistance, isResetCameraTween, targetFixed, targetFixedIsWorld)));
    }

    public IEnumerator CameraZoomInAndOut(CameraTweenParam p)
    {
        if (p.delay > 0) yield return new WaitSeconds(p.delay);
        var (old, oldFixed) = (new Vector3(cameraDistance, cameraVerticalAngle, cameraHorizonAngle), this.targetFixed);
        var aim = new Vector3(p.distance == 0 ? old.X : p.relativeDistance ? old.X + p.distance : p.distance, Or(p.vAngle, old.Y), Or(p.hAngle, old.Z));

        var wasInWorld = targetFixedInWorld;
        if (p.targetFixedIsWorld && p.targetFixed != null) targetFixedInWorld = true;
        Zoom(old, aim, oldFixed, p.targetFixed, Or(p.zoomIn, ZoomTime), p.isLinear ? Ease.Linear : Ease.OutQuart);
        yield return new WaitSeconds(p.duration + ZoomTime);

        if (!p.isResetCameraTween) yield break;
        Zoom(aim, old, p.targetFixed ?? oldFixed, p.targetFixed == null ? null : oldFixed, Or(p.zoomOut, ZoomTime), p.isLinear ? Ease.Linear : Ease.InQuart);
        yield return new WaitSeconds(ZoomTime);
        targetFixedInWorld = wasInWorld;
    }

    void Zoom(Vector3 from, Vector3 to, Vector3 oldFixed, Vector3? newFixed, float seconds, Func<float, float> ease)
    {
        Change(seconds, t => SetCameraDistanceAndvAngle(Vector3.Lerp(from, to, t)), ease);
        if (newFixed is { } aim) Change(seconds, t => SetTargetFixedVal(Vector3.Lerp(oldFixed, aim, t)), Ease.Linear);
    }

    public void SaveCameraTween() =>
        (tempCameraDistance, tempTargetFixed, tempCameraVerticalAngle, tempCameraHorizontalAngle) = (cameraDistance, targetFixed, cameraVerticalAngle, cameraHorizonAngle);

    public void StopCameraTween()
    {
        keepSaved = false;
        StopTweens();
        zoom?.Stop();
        zoom = null;
    }

    /// <summary>Back to the saved distance and angles; the look offset goes to zero.</summary>
    public void ResetCameraTween(float fadeTime, float nomovetime) =>
        CameraZoom(0, fadeTime, tempCameraDistance, tempCameraVerticalAngle, tempCameraHorizontalAngle, 0, 0, false, false, false, false, Vector3.Zero, false);

    public void SetCameraDistanceAndvAngle(Vector3 value) => (cameraDistance, cameraVerticalAngle, cameraHorizonAngle) = (value.X, value.Y, value.Z);
    public void SetTargetFixedVal(Vector3 value) => targetFixed = value;
}
