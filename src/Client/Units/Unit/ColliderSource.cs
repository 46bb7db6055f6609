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

/// <summary>Tells which unit or object a collider belongs to. It sits on the collider's object or on the one above.</summary>
public sealed class ColliderSource : Component
{
    public ColliderInfo info;
}
