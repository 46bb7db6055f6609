namespace Mox.Units.Npc;

/// <summary>The places of NPCs in the scene. A place is kept when its NPC leaves, so that he can return to it.</summary>
public sealed class NpcSpawnMgr
{
    /// <param name="pid">The number that the NPC has, or will have when he appears.</param>
    public sealed class SpawnInfo(ulong pid, uint npcId, Vector3 position, Vector3 direction, uint camp = 0)
    {
        public ulong pid = pid;
        public readonly uint npcId = npcId, camp = camp;
        public readonly Vector3 position = position, direction = direction;

        public bool Instantiated => GameMgr.Instance.NpcMgr.FindMgr[pid] != null;

        internal SceneNpcInfo Describe() => new()
        {
            Id = pid, NpcId = npcId, Position = position, RotateY = BaseUnitUtils.GetAngleYByDirection(direction), Camp = camp,
        };
    }

    readonly record struct SpawnPosRecord(uint npcId, Vector3 pos);

    readonly List<SpawnInfo> spawnList = [];
    readonly List<SpawnPosRecord> npcSpawnPos = [];

    internal static bool IsSamePlace(Vector3 a, Vector3 b) => BaseUnitUtils.GetXZDistance(a, b) < 0.1f;

    public SpawnInfo? GetSpawn(ulong pid) => spawnList.Find(s => s.pid == pid);
    public List<SpawnInfo> GetSpawn(uint npcId) => spawnList.FindAll(s => s.npcId == npcId);
    public SpawnInfo? FindSpawn(uint npcId, Vector3 pos) => spawnList.Find(s => s.npcId == npcId && IsSamePlace(s.position, pos));
    public void Add(SpawnInfo spawn) => spawnList.Add(spawn);

    public void Remove(ulong pid)
    {
        if (GetSpawn(pid) is { } spawn) spawnList.Remove(spawn);
    }

    /// <summary>Finds the place that the level marks for NPCs of that kind. Even kinds that only the server creates may have one.</summary>
    public bool TryGetSpawnPos(uint npcId, out Vector3 pos)
    {
        var at = npcSpawnPos.FindIndex(s => s.npcId == npcId);
        pos = at < 0 ? default : npcSpawnPos[at].pos;
        return at >= 0;
    }

    internal void AddSpawnPos(uint npcId, Vector3 pos) => npcSpawnPos.Add(new(npcId, pos));

    public void Clear()
    {
        spawnList.Clear();
        npcSpawnPos.Clear();
    }
}
