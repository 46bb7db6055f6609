namespace Mox.Spawn;

// Markers that a level's designer puts into a scene.

public sealed class NpcSpawnPosition : Component
{
    public int npcId;
    public bool isShowOnInit;
    public float delayTime;
}

public enum LingSpawnType { NORMAL, UNEQUIP_LING_POS }

public sealed class LingSpawnPosition : Component
{
    public LingSpawnType type;
}

/// <summary>Marks where an enemy appears. The server makes the enemy; the client only loads its model in advance.</summary>
public sealed class EnemySpawnPosition : Component
{
    public int enemyTypeID = 1, occurId, patrolId, groupMemberIndex, groupId, campId = -1;
    public float rebirthTime, delayTime;
    public Share.BatteryController? Battery;
}
