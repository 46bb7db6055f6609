namespace JqClient.Utils;

public partial class BaseUnitUtils
{
    /// <summary>Keeps a bone's joint, body and collider as slots, and removes them.</summary>
    public static void ColliderSlotInit(Transform node) => ColliderSlotUtils.Record([node]);
}
