namespace Mox.Manager;

// A shake moves an invisible object around the origin. The camera copies these movements, starting from its own position when the shake began.
public partial class CameraManager
{
    Shaker? cameraShaker;
    Vector3 shakePosOffset, shakeRotOffset;
    bool shaken;
    /// <summary>The view settings at the start of the shake. The camera keeps them until the shake is over.</summary>
    Vector3 viewAtShake;

    Vector3 View => new(cameraDistance, cameraVerticalAngle, cameraHorizonAngle);

    public SceneObject? cameraShakeObject => cameraShaker.OrNull()?.Object;

    void MakeShaker()
    {
        var holder = new SceneObject("cameraShakeObject");
        holder.KeepAcrossScenes();
        cameraShaker = holder.AddComponent<Shaker>();
    }

    public void CameraShake(uint shakeId)
    {
        if (CameraShakeConfig.GetConfig(shakeId) is not { } row) LogUtils.Error("CameraShakeConfig not found, ID =", shakeId);
        else if (row.Delay > 0) TimerMgr.Instance.Delay(row.Delay, _ => Shake(row));
        else Shake(row);
    }

    void Shake(CameraShakeConfig row) =>
        CameraShake(row.Magnitude, row.Roughness, row.FadeIn, row.FadeOut, row.PositionInfleunce, row.RotationInfleunce);

    public void CameraShake(float magnitude, float roughness, float fadeInTime, float fadeOutTime, Vector3 posInf, Vector3 rotInf)
    {
        if (!cameraShaker.Alive()) return;
        var shake = cameraShaker.ShakeOnce(magnitude, roughness, fadeInTime, fadeOutTime);
        shake.PositionInfluence = posInf;
        shake.RotationInfluence = rotInf;
    }

    /// <summary>Shakes the camera. This comes last in a frame, so that nothing else moves the camera afterwards.</summary>
    void CopyShake(Transform eye)
    {
        // The camera is placed once more in the frame after the shake, or it would keep its last tilt.
        if (!cameraShaker.Alive() || !(cameraShaker.Shaking || shaken)) return;
        // If a shake began during a flight, it continues at the place that the camera has returned to.
        if (!shaken) (viewAtShake, shakePosOffset, shakeRotOffset) = (placedView, eye.Position, eye.EulerAngles);
        shaken = cameraShaker.Shaking;
        // Names and bars over units use the camera's pose without the shake, so that they stay still.
        eye.Position = shakePosOffset;
        eye.EulerAngles = shakeRotOffset;
        CaptureHudMatrix();
        eye.Position = shakePosOffset + cameraShaker.Transform.Position;
        eye.EulerAngles = shakeRotOffset + cameraShaker.Transform.EulerAngles;
        // The camera couldn't follow if the view was zoomed during the shake, so it is placed again.
        if (!shaken && View != viewAtShake) SetCamera(true);
    }
}
