using Mox.Spawn;
using SpawnInfo = Mox.Units.Npc.NpcSpawnMgr.SpawnInfo;

namespace Mox.Units.Npc;

// How NPCs come into the scene, and which of them are currently there.
public static partial class NpcHelper
{
    const uint NormalKind = 1;

    /// <summary>Reads the markers for NPCs below an object of the level, which is switched on only while they are read.</summary>
    public static void AddNonAOINpc(SceneObject npcListObj)
    {
        npcListObj.SetActive(true);
        foreach (var mark in npcListObj.GetComponentsInChildren<NpcSpawnPosition>()) Place(mark);
        if (Data.CurrentRaidId == RaidConfig.LingRaid) PlaceSpirits(npcListObj.GetComponentsInChildren<LingSpawnPosition>());
        npcListObj.SetActive(false);
    }

    static void Place(NpcSpawnPosition mark)
    {
        var id = (uint)mark.npcId;
        if (GeneralNpcConfig.GetConfig(id) is not { } row)
        {
            LogUtils.Debug("NpcConfig not found", id);
            return;
        }
        Npcs.SpawnMgr.AddSpawnPos(id, mark.Transform.LocalPosition);
        if (row.Type != NormalKind) return;
        // This number shows that the level has placed the NPC, and not the server: see BaseNpc.IsNotAOI.
        var spawn = AddSpawn(id * BaseNpc.PidsPerKind + (ulong)Npcs.SpawnMgr.GetSpawn(id).Count, id, mark.Transform);
        if (CheckTargetVisible(id)) CreateNpcFromSpawn(spawn);
    }

    static SpawnInfo AddSpawn(ulong pid, uint npcId, Transform mark)
    {
        var spawn = new SpawnInfo(pid, npcId, mark.LocalPosition, mark.Forward);
        Npcs.SpawnMgr.Add(spawn);
        return spawn;
    }

    /// <summary>Puts spirits that fight or guard in random places. The scripts get the remaining places.</summary>
    static void PlaceSpirits(List<LingSpawnPosition> places)
    {
        var scripts = GuiMgr.Instance.lingSceneMgr;
        if (places.FindLast(IsKeptFree) is { } kept) scripts?["unEquipNpcPosition"] = kept.Transform;
        places.RemoveAll(IsKeptFree);
        foreach (var spirit in Data.myPlayerInfo.InfoSpirit.Spirits)
        {
            if (spirit.SpiritState == SpiritState.Normal) continue;
            if (places.Count == 0) break;
            var place = Chance.OneOf(places);
            places.Remove(place);
            // A spirit's kind and its NPC row have the same number.
            var spawn = AddSpawn(spirit.SpiritTemplateId, spirit.SpiritTemplateId, place.Transform);
            if (Data.playerUnits.CreateLingNpc(spawn.Describe(), spirit.SpiritInstanceId, true) is { } npc) npc.lingSpawn = place;
        }
        if (scripts != null) LuaUtils.CallLuaFunction("AddNoUseLingPosition", scripts, places);

        static bool IsKeptFree(LingSpawnPosition place) => place.type == LingSpawnType.UNEQUIP_LING_POS;
    }

    public static void CreateNpcFromSpawn(SpawnInfo spawn)
    {
        Data.playerUnits.CreateNpcUncheck(spawn.Describe());
        LogUtils.Debug("CreateNpc", spawn.npcId, spawn.position);
    }

    public static bool CheckTargetVisible(ulong pid) => CheckTargetVisible(Npcs.SpawnMgr.GetSpawn(pid)!.npcId);

    public static bool CheckTargetVisible(uint npcId) =>
        Npcs.QuestMgr.TryGetVisible(npcId, out var visible) ? visible : GeneralNpcConfig.GetConfig(npcId) is { Visible: true };

    public static void RefreshNpcVisible(uint npcId)
    {
        var visible = CheckTargetVisible(npcId);
        foreach (var spawn in Npcs.SpawnMgr.GetSpawn(npcId))
        {
            if (visible && !spawn.Instantiated) CreateNpcFromSpawn(spawn);
            else if (!visible && Npcs.FindMgr[spawn.pid] is { } npc) Npcs.FindMgr.RemoveAndDestroy(npc);
        }
    }
}
