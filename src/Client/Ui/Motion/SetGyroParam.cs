namespace Mox.GUI.Gyro
{
    /// <summary>Lets the player turn the camera by tilting the device for as long as this component's object exists.</summary>
    public sealed class SetGyroParam : Component
    {
        public Vector2 rotateLimit, rotateScale;
        public Curve moveSpeedCurve, moveSpeedCurveOpposite;

        public SetGyroParam() => (rotateLimit, rotateScale, moveSpeedCurve, moveSpeedCurveOpposite) = new GyroLook();

        static CameraManager? Camera => Data.cameraManager.OrNull();

        public override void Start()
        {
            Camera?.ActiveGyro();
            Refresh();
        }

        public void Refresh()
        {
            if (Camera is { } camera) new GyroLook(rotateLimit, rotateScale, moveSpeedCurve, moveSpeedCurveOpposite).HandTo(camera);
        }

        public override void OnDestroy() => Camera?.UnActiveGyro(true);
    }
}

namespace Mox.GUI
{
    /// <summary>Moves a widget a little when the player tilts the device, so that it seems to float in front of the scene.</summary>
    public sealed class MoveWithGyro : Component
    {
        public Vector2 moveRate = Vector2.One;

        Vector3 posBefore;

        public override void Awake() => posBefore = Transform.LocalPosition;

        public override void FrameStep()
        {
            if (Data.cameraManager?.GyroEuler is { } turn)
                Transform.LocalPosition = posBefore + new Vector3(turn.Y * moveRate.X, -turn.X * moveRate.Y, 0);
        }
    }
}
