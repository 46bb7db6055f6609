using Mox.Spawn;

namespace Mox.Units.Npc;

// How NPCs come into the scene, and who of them is there at the moment.
public static partial class NpcHelper
{
    const uint NormalKind = 1;

    /// <summary>Reads the marks below a node of the level. The node is shown only meanwhile.</summary>
    public static void AddNonAOINpc(SceneObject npcListObj)
    {
        npcListObj.SetActive(true);
        foreach (var mark in npcListObj.GetComponentsInChildren<NpcSpawnPosition>()) Place(mark);
        if (Data.CurrentRaidId == RaidConfig.LingRaid) PlaceSpirits(npcListObj.GetComponentsInChildren<LingSpawnPosition>());
        npcListObj.SetActive(false);
    }

    static void Place(NpcSpawnPosition mark)
    {
        var (id, at) = ((uint)mark.npcId, mark.Transform);
        if (GeneralNpcConfig.GetConfig(id) is not { } row) { LogUtils.Debug("NpcConfig not found", id); return; }
        Npcs.SpawnMgr.AddSpawnPos(id, at.LocalPosition);
        if (row.Type != NormalKind) return;
        // A level's NPCs are numbered by kind: BaseNpc.IsNotAOI tells them by it.
        var spawn = new NpcSpawnMgr.SpawnInfo((ulong)id * BaseNpc.PidsPerKind + (ulong)Npcs.SpawnMgr.GetSpawn(id).Count, id, at.LocalPosition, at.Forward);
        Npcs.SpawnMgr.Add(spawn);
        if (CheckTargetVisible(id)) CreateNpcFromSpawn(spawn);
    }

    /// <summary>Those that fight or guard stand around anywhere; the scripts get the places that are left.</summary>
    static void PlaceSpirits(List<LingSpawnPosition> places)
    {
        var scripts = GUI.GuiMgr.Instance.lingSceneMgr;
        foreach (var place in places) if (place.type == LingSpawnType.UNEQUIP_LING_POS && scripts != null) scripts["unEquipNpcPosition"] = place.Object;
        places.RemoveAll(p => p.type == LingSpawnType.UNEQUIP_LING_POS);
        foreach (var spirit in Data.myPlayerInfo.InfoSpirit.Spirits)
        {
            if (spirit.SpiritState == SpiritState.Normal) continue;
            if (places.Count == 0) break;
            var place = places[Random.Shared.Next(places.Count)];
            places.Remove(place);
            // A spirit's NPC rows have the number of its kind.
            var spawn = new NpcSpawnMgr.SpawnInfo(spirit.SpiritTemplateId, spirit.SpiritTemplateId, place.Transform.LocalPosition, place.Transform.Forward);
            Npcs.SpawnMgr.Add(spawn);
            if (Data.playerUnits.CreateLingNpc(spawn.Describe(), spirit.SpiritInstanceId, true) is { } npc) npc.lingSpawn = place;
        }
        if (scripts != null) LuaUtils.CallLuaFunction("AddNoUseLingPosition", scripts, places);
    }

    public static void CreateNpcFromSpawn(NpcSpawnMgr.SpawnInfo spawn)
    {
        Data.playerUnits.CreateNpcUncheck(spawn.Describe());
        LogUtils.Debug("CreateNpc", spawn.npcId, spawn.position);
    }

    /// <summary>By the record's number; there must be one.</summary>
    public static bool CheckTargetVisible(ulong pid) => CheckTargetVisible(Npcs.SpawnMgr.GetSpawn(pid)!.npcId);

    public static bool CheckTargetVisible(uint npcId) =>
        Npcs.QuestMgr.TryGetVisible(npcId, out var visible) ? visible : GeneralNpcConfig.GetConfig(npcId) is { Visible: true };

    /// <summary>Brings those of a kind who should be there, and removes who should not.</summary>
    public static void RefreshNpcVisible(uint npcId)
    {
        var visible = CheckTargetVisible(npcId);
        foreach (var spawn in Npcs.SpawnMgr.GetSpawn(npcId))
            if (visible && !spawn.Instantiated) CreateNpcFromSpawn(spawn);
            else if (!visible && Npcs.FindMgr[spawn.pid] is { } npc) Npcs.FindMgr.RemoveAndDestroy(npc);
    }
}
