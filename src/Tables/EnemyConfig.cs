namespace Jq.ConfigGen;

public partial class EnemyConfig
{
    const uint Peaceful = 3, OutOfReach = 4;

    /// <summary>Such creatures and strangers leave heroes alone, unless they are struck.</summary>
    public bool IsHarmless => Camp is Peaceful or OutOfReach;

    /// <summary>Neither the lock nor a blow that strikes an area takes them.</summary>
    public bool IsUntouchable => Camp == OutOfReach;
}
