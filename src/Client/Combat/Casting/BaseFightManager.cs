namespace JqClient.Engine;

/// <summary>What the code below the game knows of fights: the effects that belong to a unit's actions.</summary>
public partial class BaseFightManager
{
    // TODO EffectData: InsertActionEffect, RemoveActionEffect, ClearAllActionEffect
}
