namespace Mox.Spawn;

// Marks that a level's designer puts into a scene.

/// <summary>An NPC stands here.</summary>
public sealed class NpcSpawnPosition : Component
{
    public int npcId;
    public bool isShowOnInit;
    public float delayTime;
}

public enum LingSpawnType { NORMAL, UNEQUIP_LING_POS }

/// <summary>One of the player's spirits may stand here.</summary>
public sealed class LingSpawnPosition : Component
{
    public LingSpawnType type;
}

/// <summary>An enemy appears here. The client only prepares for it.</summary>
public sealed class EnemySpawnPosition : Component
{
    public int enemyTypeID = 1, occurId, patrolId, groupMemberIndex, groupId, campId = -1;
    public float rebirthTime, delayTime;
    public Share.BatteryController? Battery;
}
