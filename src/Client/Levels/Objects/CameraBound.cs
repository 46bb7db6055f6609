namespace Mox.Share;

/// <summary>A box in a level. While the player's hero is inside, the camera follows him sideways, but not towards the front or back of the box.</summary>
public sealed class CameraBound : Component, ITriggerListener
{
    /// <summary>The point that the camera looks at while the hero is in the box. It has to be a child of the object with the box.</summary>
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
