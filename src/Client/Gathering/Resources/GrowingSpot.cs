namespace Mox.Gather;

/// <summary>Marks a spot where the server makes something grow. The server reads it from the scene's file; the client only checks here what will grow again.</summary>
public sealed class GrowingSpot : Component
{
    /// <summary>What grows: the id of a row in Gather, DestructibleObj or GatherNpc. Only one of the three is set.</summary>
    public int resource, grass, herb;
    /// <summary>How many seconds it takes to grow again; 0 if it never does.</summary>
    public int regrows;
    /// <summary>A number for this spot. If "GuideHandTips" or "HaystackFireTips" lists it, a hint shows over the resource.</summary>
    public int objId;
}
