namespace Mox.Engine;

// NPCs that the client moves by itself, without the server. They are created here like other units, but the NPC manager keeps them.
public partial class MapUnitsManager
{
    const uint NormalType = 1, GatherType = 2, TargetType = 3;
    const float ShortestLoadDelay = 0.1f, LongestLoadDelay = 0.5f;

    static NpcMgr Npcs => GameMgr.Instance.NpcMgr;

    /// <summary>Records the NPC's place and creates him. If quests are hiding him at the moment, he is created once they show him.</summary>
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
        if (Rows.Found(GeneralNpcConfig.GetConfig(npc.NpcId), npc.NpcId) is not { } row) return null;
        var data = NpcData(npc, row.Name, row.ModelId);
        BaseNpc made = row.Type switch
        {
            NormalType => new NormalNpc(data, new UnitStateMachine(npc.Id)),
            GatherType => new GatherNpc(data, new UnitStateMachine(npc.Id)),
            TargetType => new TargetNpc(data, new UnitStateMachine(npc.Id)),
            _ => throw new InvalidOperationException("unknown npc type"),
        };
        Introduce(made, needDelay: made is not GatherNpc);
        InitScript(made);
        return made;
    }

    public NormalNpc? CreateLingNpc(SceneNpcInfo npc, ulong lingInstanceId, bool needDelay)
    {
        if (Rows.Found(LingConfig.GetConfig((uint)npc.Id), (uint)npc.Id) is not { } row) return null;
        var data = NpcData(npc, row.Name, row.ModelID);
        var made = new NormalNpc(data, new UnitStateMachine(npc.Id)) { lingInstanceId = lingInstanceId };
        Introduce(made, needDelay);
        return made;
    }

    static ClientUnitData NpcData(SceneNpcInfo npc, string? name, uint model)
    {
        var data = new ClientUnitData(npc.Id, LanguageString.GetLang(name ?? "")) { ModelId = model };
        data.SetNpcData(npc);
        return data;
    }

    static void Introduce(BaseNpc npc, bool needDelay)
    {
        // The NPC becomes visible when his model is complete.
        npc.HideOnLoad = true;
        LogUtils.Debug("CreateNpcUncheck", npc.NpcId, npc.ClientData.Name);
        Npcs.FindMgr.Add(npc);
        Hud("CreateNpc", npc);
        // The models load one after another, so that they don't all load in the same frame.
        var delay = float.Lerp(ShortestLoadDelay, LongestLoadDelay, Dice.Shared.NextSingle());
        if (needDelay) TimerMgr.Instance.Delay(delay, OnDelayLoadNpc, npc);
        else OnDelayLoadNpc(npc);
    }

    public static void OnDelayLoadNpc(object? npc)
    {
        if (npc is not BaseNpc { IsDestroy: false, ClientData: var data } someone) return;
        if (data.ModelId != 0) someone.LoadModel(data.ModelId, true);
        LogUtils.Debug("OnDelayLoadNpc load", data.Pid, data.Name);
    }

    /// <summary>Removes an NPC together with his place, so that he doesn't come back.</summary>
    internal static void Remove(ulong pid)
    {
        LogUtils.Debug("remove npc", pid);
        if (Npcs.FindMgr[pid] is not { } npc) return;
        Npcs.FindMgr.RemoveAndDestroy(npc);
        Npcs.SpawnMgr.Remove(pid);
        SingManager.Instance.CancelCastingOn(npc);
    }

    /// <summary>The same for scripts.</summary>
    /// <param name="npcId">The NPC's own number. If nobody has it, it is read as a kind, and the newest NPC of that kind is removed.</param>
    public void RemoveNpc(ulong npcId)
    {
        var ofKind = npcId <= uint.MaxValue ? Npcs.FindMgr[(uint)npcId] : null;
        Remove((Npcs.FindMgr[npcId] ?? ofKind?.Value)?.Pid ?? npcId);
    }
}
