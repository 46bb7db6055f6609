namespace Mox.Share;

/// <summary>While the own hero is in this box the camera follows him across it, but not in depth.</summary>
public sealed class CameraBound : Component, ITriggerListener
{
    /// <summary>A child of the object that carries the box.</summary>
    public Transform? cameraTarget;
    public bool isInBound;

    public void OnTriggerEnter(Collider other)
    {
        if (!other.IsOwnHero() || !cameraTarget.Alive()) return;
        isInBound = true;
        SetCameraTargetPos();
        Data.cameraManager?.viewTarget = cameraTarget;
    }

    public void OnTriggerStay(Collider other)
    {
        if (isInBound) SetCameraTargetPos();
    }

    public void OnTriggerLeave(Collider other)
    {
        if (!other.IsOwnHero()) return;
        isInBound = false;
        Data.cameraManager?.viewTarget = Data.myPlayerUnit?.PlayerObj;
    }

    public void SetCameraTargetPos()
    {
        if (Data.myPlayerUnit is not { } hero || cameraTarget?.Parent?.Object.GetComponent<BoxCollider>() is not { } box) return;
        cameraTarget.LocalPosition = box.Transform.ToLocal(hero.LocalPosition) with { Z = -box.Size.Z / 2 - hero.HitCollider.Radius };
    }
}
