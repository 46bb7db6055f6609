namespace JqClient.Utils;

public partial class BaseUnitUtils
{
    /// <summary>Removes a bone's joint, body and collider, and notes them in slots from which they can be made again.</summary>
    public static void ColliderSlotInit(Transform node) => ColliderSlotUtils.Record([node]);
}
