// TODO each of these goes when its class is here.
namespace Mox.Manager
{
    public partial class HardwareCameraManager : Component;
}

namespace Manager.Camera
{
    public partial class CameraEffectController : Component;
}
