namespace Mox.Units.Npc;

/// <summary>The NPCs of the scene, by kind, by number, and in the order in which they arrived. There may be several of one kind.</summary>
public sealed class NpcFindMgr : IEnumerable<BaseNpc>
{
    readonly Dictionary<uint, Link<BaseNpc>?> npcIdDict = [];
    readonly Dictionary<ulong, BaseNpc> npcPidDict = [];
    readonly List<BaseUnit> unitList = [];

    /// <summary>All NPCs of a kind, the newest first.</summary>
    public Link<BaseNpc>? this[uint npcId] => npcIdDict.GetValueOrDefault(npcId);
    public BaseNpc? this[ulong pid] => npcPidDict.GetValueOrDefault(pid);
    public Link<BaseNpc>? Get(uint npcId) => this[npcId];

    internal IEnumerable<BaseNpc> OfKind(uint npcId) => this[npcId] ?? (IEnumerable<BaseNpc>)[];

    /// <summary>Returns the list itself, not a copy. Callers go through it backwards, since NPCs may be removed in the meantime.</summary>
    public List<BaseUnit> GetAllNpc() => unitList;

    public IEnumerator<BaseNpc> GetEnumerator() => npcPidDict.Values.GetEnumerator();
    IEnumerator IEnumerable.GetEnumerator() => GetEnumerator();

    public BaseNpc? FindNonAOI(uint npcId, Vector3 position) =>
        OfKind(npcId).FirstOrDefault(npc => npc.IsNotAOI && NpcSpawnMgr.IsSamePlace(npc.LocalPosition, position));

    public void Add(BaseNpc npc)
    {
        npcIdDict[npc.NpcId] = Link<BaseNpc>.Cons(npc, this[npc.NpcId]);
        npcPidDict[npc.Pid] = npc;
        unitList.Add(npc);
        CollisionManager.Instance.AddMoveUnit(npc, npc.GetCollisionType());
    }

    public void Remove(BaseNpc npc)
    {
        npcIdDict[npc.NpcId] = Link<BaseNpc>.Filter(this[npc.NpcId], other => other.Pid == npc.Pid);
        npcPidDict.Remove(npc.Pid);
        CollisionManager.Instance.RemoveMoveUnit(npc.Pid);
        if (npc.hudController != null)
        {
            GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", "DestroyTarget", [npc.Pid]);
            npc.hudController = null;
        }
        var at = unitList.FindIndex(unit => unit.Pid == npc.Pid);
        if (at >= 0) unitList.RemoveAt(at);
    }

    public void RemoveAndDestroy(BaseNpc npc)
    {
        Remove(npc);
        npc.DestroyUnit(false);
    }

    public void Clear()
    {
        LogUtils.Debug("NpcFindMgr.Clear:", npcPidDict.Count);
        foreach (var npc in unitList)
        {
            CollisionManager.Instance.RemoveMoveUnit(npc.Pid);
            npc.DestroyUnit(false);
        }
        unitList.Clear();
        npcIdDict.Clear();
        npcPidDict.Clear();
    }
}
