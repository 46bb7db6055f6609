namespace JqClient.Effect;

/// <summary>
/// Sits on the body of a projectile and turns it to the camera, either completely or about its direction of flight. The effect manager steps it.
/// </summary>
public class BaseFaceToCamera : Component
{
    public const int TYPE_LOOK_ALL = 1, TYPE_LOOK_Y = 2;
    const float SameTurn = 0.999999f;

    public int Type = TYPE_LOOK_Y;
    public Transform? Shadow;
    [NotData] public Transform? tr, mainCamera;
    [NotData] public Vector3 pt;
    /// <summary>The start and the end of the projectile's flight. If EndPt isn't set, the body is turned along its own movement.</summary>
    [NotData] public Vector3 StartPt, EndPt;

    TimedLock changeDirection;

    [NotData] public float ChangeDirectionTime { get => changeDirection.Left; set => changeDirection.Extend(value); }

    public void CheckTransform()
    {
        tr ??= Transform;
        if (!mainCamera.Alive()) mainCamera = Camera.Main?.Transform;
    }

    internal void Aim(Vector3 from, Vector3 to)
    {
        (StartPt, EndPt) = (from, to);
        CheckDirection();
    }

    public void CheckDirection()
    {
        CheckTransform();
        if (mainCamera == null) return;
        if (Type == TYPE_LOOK_ALL) tr!.LookAt(mainCamera.Position);
        if (Type != TYPE_LOOK_Y) return;
        var way = EffectData.IsZero(EndPt) ? tr!.Position - pt : BaseUnitUtils.Round(EndPt - pt, 2);
        if (EffectData.IsZero(way)) return;
        var turn = Angles.Look(way, BaseUnitUtils.Round(mainCamera.Position - tr!.Position, 2));
        if (Quaternion.Dot(turn, tr.Rotation) > SameTurn) return;
        tr.Rotation = turn;
        Shadow.OrNull()?.Forward = way with { Y = 0 };
    }

    public void OnUpdate(float deltaTime)
    {
        CheckDirection();
        pt = tr!.Position;
    }
}

/// <summary>Sits on a projectile's shadow and follows the projectile. A derived class puts the shadow on the ground.</summary>
public class BaseBulletShadow : Component
{
    /// <summary>To save time, the shadow looks for the ground in only this many frames in a row, and then skips one.</summary>
    const uint LooksInRow = 4;

    public bool UpdateRaycast = true;
    public Transform? Bullet;
    [NotData] public Transform? tr;
    [NotData] public Vector3 pt;
    [NotData] public uint interval;

    public void CheckInit()
    {
        if (tr != null) return;
        tr = Transform.Parent;
        Bullet ??= tr;
    }

    public void Init() => checkToLand();
    public virtual void checkToLand() => CheckInit();

    public void OnUpdate(float deltaTime)
    {
        if (!UpdateRaycast || !Enabled) return;
        interval = interval < LooksInRow ? interval + 1 : 0;
        if (interval > 0) checkToLand();
    }
}
