namespace Mox.Gather;

/// <summary>Marks a place in a scene where the server lets something grow. It reads these from the scene's file; the client does nothing with them.</summary>
public sealed class GrowingSpot : Component
{
    /// <summary>One of these is set: the id of a row in Gather, DestructibleObj or GatherNpc.</summary>
    public int resource, grass, herb;
    /// <summary>Seconds after which it is there again; 0 for never.</summary>
    public int regrows;
    /// <summary>If "GuideHandTips" or "HaystackFireTips" lists it, a hint stands over the resource.</summary>
    public int objId;
}
