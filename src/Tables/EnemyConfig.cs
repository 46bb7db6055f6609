namespace Jq.ConfigGen;

public partial class EnemyConfig
{
    const uint Peaceful = 3, OutOfReach = 4;

    /// <summary>Whether such creatures and strangers leave heroes alone, unless they are struck.</summary>
    public bool IsHarmless => Camp is Peaceful or OutOfReach;

    /// <summary>Whether such a creature can neither be chosen as a target nor be hit by a blow that strikes an area.</summary>
    public bool IsUntouchable => Camp == OutOfReach;
}
