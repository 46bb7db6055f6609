namespace Mox.Manager;

// A shake moves an object of its own about the origin; the camera copies that from where it stood when the shake began.
public partial class CameraManager
{
    Shaker? cameraShaker;
    Vector3 shakePosOffset, shakeRotOffset;
    bool shaken;
    /// <summary>The view when the shake began, which holds the camera there.</summary>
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
        if (Eye is not { } eye || !cameraShaker.Alive()) return;
        if (!shaken) viewAtShake = placedView;
        shakePosOffset = eye.Position - cameraShaker.Transform.Position;
        shakeRotOffset = eye.EulerAngles - cameraShaker.Transform.EulerAngles;
        var shake = cameraShaker.ShakeOnce(magnitude, roughness, fadeInTime, fadeOutTime);
        shake.PositionInfluence = posInf;
        shake.RotationInfluence = rotInf;
    }

    /// <summary>Moves the camera by the shake. Nothing in the frame moves it afterwards.</summary>
    void CopyShake(Transform eye)
    {
        // In the frame after the shake this runs once more: otherwise the camera would keep the shake's last tilt.
        if (!cameraShaker.Alive() || !(cameraShaker.Shaking || shaken)) return;
        shaken = cameraShaker.Shaking;
        // Names and bars over units are placed by the camera's pose without the shake, so that they keep still.
        eye.Position = shakePosOffset;
        eye.EulerAngles = shakeRotOffset;
        CaptureHudMatrix();
        eye.Position = shakePosOffset + cameraShaker.Transform.Position;
        eye.EulerAngles = shakeRotOffset + cameraShaker.Transform.EulerAngles;
        // A zoom may have gone on during the shake, which held the camera where it was. Now it has to be aimed anew.
        if (!shaken && View != viewAtShake) SetCamera(true);
    }
}
