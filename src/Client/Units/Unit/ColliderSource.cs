namespace JqClient.ColliderSlot;

public enum ColliderType { DEFAULT, NPC, ENEMY, LOOT, PORTAL, PLAYER, KITTY, FLOOR, DECORATION, SCENEDOOR, CHAPTER }

public struct ColliderInfo
{
    public ulong pid;
    public uint templateId;
    public string? name;
    public ColliderType type;
    public bool reduceHurt;
    public uint beAttackIndex;
}

/// <summary>Sits on a collider's object or on the object above it, and says to whom the collider belongs.</summary>
public sealed class ColliderSource : Component
{
    public ColliderInfo info;
}
