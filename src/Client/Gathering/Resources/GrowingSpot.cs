namespace Mox.Gather;

/// <summary>Marks where the server lets something grow. It reads this from the scene's file; the client doesn't use it.</summary>
public sealed class GrowingSpot : Component
{
    /// <summary>What grows: the id of a row in Gather, DestructibleObj or GatherNpc. Only one of the three is set.</summary>
    public int resource, grass, herb;
    /// <summary>Seconds until it has grown again; 0 for never.</summary>
    public int regrows;
    /// <summary>A number for this spot. If "GuideHandTips" or "HaystackFireTips" lists it, a hint shows over the resource.</summary>
    public int objId;
}
