namespace Mox.Manager;

// A shake moves an object of its own about the origin; the camera copies that from where it stood when the shake began.
public partial class CameraManager
{
    Shaker? cameraShaker;
    Vector3 shakePosOffset, shakeRotOffset;
    bool shaken;

    void MakeShaker()
    {
        var holder = new SceneObject("cameraShakeObject");
        holder.KeepAcrossScenes();
        cameraShaker = holder.AddComponent<Shaker>();
    }

    public void CameraShake(uint shakeId)
    {
        if (CameraShakeConfig.GetConfig(shakeId) is not { } row) { LogUtils.Error("CameraShakeConfig not found, ID =", shakeId); return; }
        if (row.Delay > 0) TimerMgr.Instance.Delay(row.Delay, _ => Start());
        else Start();
        void Start() => CameraShake(row.Magnitude, row.Roughness, row.FadeIn, row.FadeOut, row.PositionInfleunce, row.RotationInfleunce);
    }

    public void CameraShake(float magnitude, float roughness, float fadeInTime, float fadeOutTime, Vector3 posInf, Vector3 rotInf)
    {
        if (!eye.Alive() || !cameraShaker.Alive()) return;
        shakePosOffset = eye.Position - cameraShaker.Transform.Position;
        shakeRotOffset = eye.EulerAngles - cameraShaker.Transform.EulerAngles;
        var shake = cameraShaker.ShakeOnce(magnitude, roughness, fadeInTime, fadeOutTime);
        (shake.PositionInfluence, shake.RotationInfluence) = (posInf, rotInf);
    }

    /// <summary>The last word on the camera's place in a frame.</summary>
    void CopyShake()
    {
        if (!cameraShaker.Alive() || !cameraShaker.Shaking && !shaken) return;
        CaptureHudMatrix();
        shaken = cameraShaker.Shaking;
        eye!.Position = shakePosOffset + cameraShaker.Transform.Position;
        // In the frame after the last shake this takes out what is left of it: nothing else would turn the camera back.
        eye.EulerAngles = shakeRotOffset + cameraShaker.Transform.EulerAngles;
    }
}
