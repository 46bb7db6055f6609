namespace Mox.Manager;

// Lets the player turn the camera by a few degrees by tilting the device, if a level's event or the login screen asks for it. The camera turns less and less as
// it comes near its limit.
public partial class CameraManager
{
    /// <summary>If the square of the turning rate is below this, the device counts as still.</summary>
    const float Stillness = 0.003f;

    [NotData] public Vector2 gyroEulerLimitMax, gyroEulerLimitMin, gyroEulerScale;
    /// <summary>
    /// How strongly the camera follows when the device is tilted away from the middle, and when it is tilted back. Both curves run from the middle (0) to the
    /// limit (1).
    /// </summary>
    [NotData] public Curve gyroMoveSpeedCurve = null!, gyroMoveSpeedCurveOpposite = null!;

    Vector3 gyroEulerDelta;

    public CameraManager() => ResetGyroParams();

    /// <summary>How many degrees the gyroscope has turned the camera: x is up or down, y is sideways.</summary>
    [NotData] public Vector3 GyroEuler { get; private set; }
    [NotData] public bool IsGyroActive { get; private set; }

    public void ActiveGyro() => IsGyroActive = Gyroscope.Enabled = true;

    public void UnActiveGyro(bool resetCamera)
    {
        IsGyroActive = Gyroscope.Enabled = false;
        if (resetCamera) ResetGyroRotation();
    }

    public void ResetGyroRotation()
    {
        Eye?.Rotation *= Angles.FromEuler(GyroEuler);
        GyroEuler = gyroEulerDelta = Vector3.Zero;
    }

    public void ResetGyroParams() => new GyroLook().HandTo(this);

    public override void OnDisable()
    {
        if (IsGyroActive) UnActiveGyro(true);
    }

    public void OnGyroUpdate()
    {
        gyroEulerDelta = Vector3.Zero;
        if (!IsGyroActive || !Gyroscope.Enabled || Gyroscope.RotationRate.LengthSquared() < Stillness) return;
        var degrees = Gyroscope.RotationRate * Clock.Delta / Angles.ToRadians;
        var turned = new Vector3(Turned(axis: 0, degrees.X), Turned(axis: 1, degrees.Y), 0);
        gyroEulerDelta = turned - GyroEuler;
        GyroEuler = turned;
    }

    float Turned(int axis, float degrees)
    {
        var (now, limit) = (GyroEuler[axis], gyroEulerLimitMax[axis]);
        var curve = degrees * now > 0 ? gyroMoveSpeedCurve : gyroMoveSpeedCurveOpposite;
        var step = degrees * gyroEulerScale[axis] * curve.Evaluate(limit == 0 ? 0 : Math.Abs(now / limit));
        return Math.Min(Math.Max(now + step, gyroEulerLimitMin[axis]), limit);
    }

    void TurnByGyro(Transform eye, Vector3 euler)
    {
        if (IsGyroActive) eye.Rotation *= Angles.FromEuler(-euler);
    }
}

/// <summary>Settings for how the gyroscope turns the camera. A new record has the usual values.</summary>
readonly record struct GyroLook(Vector2 Limit, Vector2 Scale, Curve Outwards, Curve Back)
{
    public GyroLook() : this(new(2, 5), new(0.15f), new(new(0, 1, 0, -0.3f), new(1, 0.2f, -2)), new(new(0, 1), new(1, 1))) { }

    public void HandTo(CameraManager camera)
    {
        (camera.gyroEulerLimitMin, camera.gyroEulerLimitMax, camera.gyroEulerScale) = (-Limit, Limit, Scale);
        (camera.gyroMoveSpeedCurve, camera.gyroMoveSpeedCurveOpposite) = (Outwards, Back);
    }
}
