using Mox.GUI;
using Mox.Language;
using Mox.Units.Npc;

namespace Mox.Engine;

// The client's own NPCs. They are made here like units, but live in the NPC manager.
public partial class MapUnitsManager
{
    const uint Normal = 1;

    static NpcMgr Npcs => GameMgr.Instance.NpcMgr;

    /// <summary>Notes his place, and makes him unless quests hide him at the moment; then he may come later.</summary>
    public BaseNpc? CreateNpc(SceneNpcInfo npc)
    {
        if (Npcs.SpawnMgr.GetSpawn(npc.Id) == null)
            Npcs.SpawnMgr.Add(new NpcSpawnMgr.SpawnInfo(npc.Id, npc.NpcId, npc.Position, Angles.Direction(npc.RotateY), npc.Camp));
        if (NpcHelper.CheckTargetVisible(npc.Id)) return CreateNpcUncheck(npc);
        LogUtils.Debug("npc not visible", npc.NpcId, GeneralNpcConfig.GetConfig(npc.NpcId)?.Name);
        return null;
    }

    public BaseNpc? CreateNpcUncheck(SceneNpcInfo npc)
    {
        if (Row(GeneralNpcConfig.GetConfig(npc.NpcId), nameof(GeneralNpcConfig), npc.NpcId) is not { } row) return null;
        var (data, states) = NpcData(npc, row.Name, row.ModelId);
        BaseNpc made = row.Type switch
        {
            Normal => new NormalNpc(data, states),
            // TODO GatherNpc, TargetNpc: types 2, which loads at once, and 3
            _ => throw new InvalidOperationException("unknown npc type"),
        };
        Introduce(made, needDelay: true);
        if (made.luaBaseUnit is { } table) LuaUtils.CallLuaFunctionWithSelf("Init", table);
        return made;
    }

    public NormalNpc? CreateLingNpc(SceneNpcInfo npc, ulong lingInstanceId, bool needDelay)
    {
        if (Row(LingConfig.GetConfig((uint)npc.Id), nameof(LingConfig), (uint)npc.Id) is not { } row) return null;
        var (data, states) = NpcData(npc, row.Name, row.ModelID);
        var made = new NormalNpc(data, states) { lingInstanceId = lingInstanceId };
        Introduce(made, needDelay);
        return made;
    }

    static (ClientUnitData, UnitStateMachine) NpcData(SceneNpcInfo npc, string? name, uint model)
    {
        var data = new ClientUnitData(npc.Id, LanguageString.GetLang(name ?? "")) { ModelId = model };
        data.SetNpcData(npc);
        return (data, data.StateMachine = new UnitStateMachine(npc.Id));
    }

    static void Introduce(BaseNpc npc, bool needDelay)
    {
        LogUtils.Debug("CreateNpcUncheck", npc.NpcId, npc.ClientData.Name);
        Npcs.FindMgr.Add(npc);
        Hud("CreateNpc", npc);
        // One after another, so that no frame has to load them all.
        if (needDelay) TimerMgr.Instance.Delay(float.Lerp(0.1f, 0.5f, Random.Shared.NextSingle()), OnDelayLoadNpc, npc);
        else OnDelayLoadNpc(npc);
    }

    public static void OnDelayLoadNpc(object? npc)
    {
        if (npc is BaseNpc { IsDestroy: false, ClientData.ModelId: not 0 and var model } someone) someone.LoadModel(model, true);
    }

    /// <summary>He won't come back.</summary>
    public void RemoveNpc(ulong pid) { if (Npcs.FindMgr[pid] is { } npc) Remove(npc); }

    /// <summary>The newest of that kind.</summary>
    public void RemoveNpc(uint npcId) { if (Npcs.FindMgr[npcId] is { Value: var npc }) Remove(npc); }

    static void Remove(BaseNpc npc)
    {
        LogUtils.Debug("remove npc", npc.Pid);
        Npcs.FindMgr.RemoveAndDestroy(npc);
        Npcs.SpawnMgr.Remove(npc.Pid);
        // TODO SingManager: cancel a casting bar that is for him
    }
}
