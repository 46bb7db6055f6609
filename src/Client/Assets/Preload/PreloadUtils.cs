using Mox.Spawn;

namespace Mox.Utils;

using ActionMap = Dictionary<uint, BaseActionConfigData>;

/// <summary>
/// Makes a raid's preload list from the markers in an open level, for <see cref="FileUtils.WriteRaidPreloadInfo"/> to write. Enemies that only the
/// server places have no markers; the tool that packs the game data lists those.
/// </summary>
public static class PreloadUtils
{
    public static void CollectSceneRes() =>
        CollectSceneRes(Scenes.FindAll<SceneConfigInfo>().SelectMany(config => config.Object.GetComponentsInChildren<SceneStageInfo>(includeInactive: true)));

    /// <summary>Rebuilds the preload lists for the raids of these stages. A stage's name is its raid's id.</summary>
    public static void CollectSceneRes(IEnumerable<Component> stages)
    {
        var emptied = new HashSet<uint>();
        foreach (var stage in stages)
        {
            if (PreloadRaidDataEntry.Id(stage.Name.Trim()) is not { } raid) continue;
            if (emptied.Add(raid)) PreloadRaidDataMgr.Instance.ClearRaid(raid);
            CollectRaidRes(stage, raid);
        }
    }

    public static void CollectRaidRes(Component? stageInfo, uint raidId)
    {
        if (!stageInfo.Alive()) return;
        var list = PreloadRaidDataMgr.Instance.GetRaidData(raidId);
        GameDataMgr.CreateActionDict();
        List<EnemySpawnPosition> enemies = [];
        List<NpcSpawnPosition> npcs = [];
        List<RuneSpawnPosition> runes = [];
        List<RuneLootEvent> loot = [];
        GetComponents(stageInfo.Transform, enemies, [], npcs, runes, loot);
        CollectNPCEffects(npcs, list);
        CollectEnemyRes(enemies, list);
        CollectGeneralEffectRes(list);
        CollectRunePostion(runes, list);
        CollectRuneEvent(loot, list);
    }

    public static void CollectRunePostion(List<RuneSpawnPosition> lists, PreloadRaidDataEntry raidData) => lists.ForEach(mark => CollectRune(mark.ConsumableId, raidData));
    public static void CollectRuneEvent(List<RuneLootEvent> lists, PreloadRaidDataEntry raidData) => lists.ForEach(loot => CollectRune(loot.ConsumableId, raidData));

    /// <summary>Collects the markers below the root, but not those on the root itself.</summary>
    public static void GetComponents(Transform root, List<EnemySpawnPosition> enemy, List<TeleportEvent> teleport, List<NpcSpawnPosition> npc,
        List<RuneSpawnPosition> rune, List<RuneLootEvent> runeevent)
    {
        foreach (var child in root.Children)
        {
            child.Object.CollectComponents(enemy, includeInactive: true);
            child.Object.CollectComponents(teleport, includeInactive: true);
            child.Object.CollectComponents(npc, includeInactive: true);
            child.Object.CollectComponents(rune, includeInactive: true);
            child.Object.CollectComponents(runeevent, includeInactive: true);
        }
    }

    /// <summary>Lists the effects of the machines that some NPCs lend.</summary>
    public static void CollectNPCEffects(List<NpcSpawnPosition> npclist, PreloadRaidDataEntry raidData)
    {
        foreach (var mark in npclist)
        {
            if (GatherNpcConfig.GetConfig((uint)mark.npcId) is not { } npc || VehicleConfig.GetConfig(npc.ActiveVehicleId) is not { } machine) continue;
            if (GeneralModelConfig.GetConfig(machine.ModelId)?.Model is not { } model) continue;
            foreach (var skill in TransformationConfig.GetConfig(machine.TransformationId)?.SkillId ?? [])
                CollectSkillPreloadIds(skill, model, GameDataMgr.GetActionDicForModleId(model), raidData);
        }
    }

    public static void CollectEnemyRes(List<EnemySpawnPosition> esps, PreloadRaidDataEntry raidData)
    {
        var walk = new Collector(raidData);
        foreach (var mark in esps)
        {
            if (EnemyConfig.GetConfig((uint)mark.enemyTypeID) is not { } enemy) continue;
            if (mark.occurId > 0) walk.EachEffect(OccurConfig.GetConfig((uint)mark.occurId)?.Effect);
            if (!raidData.enemyModelIdDict.TryAdd(enemy.Id, enemy.GeneralModelId)) continue;
            if (GeneralModelConfig.GetConfig(enemy.GeneralModelId) is not { Model: { } model } row) continue;
            walk.Model(row);
            if (GameDataMgr.GetActionDicForModleId(model) is not { } actions) continue;
            foreach (var action in actions.Values) walk.Action(action);
            if (EnemyUnit.IsBossClass(enemy.EnemyClassType)) walk.Skill(SkillConfig.SuperArmorBroken, model, actions);
            foreach (var skill in (uint[])[enemy.FirstSkill, enemy.SecondSkill, enemy.ThirdSkill]) walk.Skill(skill, model, actions);
        }
    }

    public static void CollectGeneralEffectRes(PreloadRaidDataEntry raidData) => CollectEffectIds(GeneralEffects, raidData);

    /// <summary>The effects that any fight may show.</summary>
    internal static uint[] GeneralEffects =>
    [
        EffectConfig.LevelUp, EffectConfig.EnemyFindTarget,
        EffectConfig.CoinFall, EffectConfig.CoinRotate, EffectConfig.CoinCollectFly, EffectConfig.CoinCollectHit,
    ];

    public static void CollectRune(uint consumableId, PreloadRaidDataEntry raidData)
    {
        if (RuneConfig.GetConfig(consumableId) is { } rune)
            CollectConsumable([consumableId, .. rune.RandomSubRune, .. rune.RandomSpawnSubRune, .. rune.VariableSubRune], raidData);
    }

    public static void CollectConsumable(uint lootsId, PreloadRaidDataEntry raidData)
    {
        if (raidData.comsumableIdSet.Add(lootsId) && ItemConfig.GetConfig(lootsId) is { } item)
            CollectEffectIds([item.FallEffect, item.StayEffect, item.CollectFlyEffect, item.CollectHitEffect], raidData);
    }

    public static void CollectConsumable(uint[]? lootsIds, PreloadRaidDataEntry raidData)
    {
        foreach (var id in lootsIds ?? []) CollectConsumable(id, raidData);
    }

    public static void CollectEffectIds(uint childeffectID, PreloadRaidDataEntry raidData)
    {
        if (childeffectID != 0 && raidData.effectIdSet.Add(childeffectID)) CollectRelatedEffectIds(childeffectID, raidData);
    }

    public static void CollectEffectIds(uint[]? childeffectIDs, PreloadRaidDataEntry raidData) => new Collector(raidData).EachEffect(childeffectIDs);

    /// <summary>
    /// Lists the effects that another effect refers to. Triggered and delayed ones are followed further; variants and final effects aren't.
    /// </summary>
    public static void CollectRelatedEffectIds(uint effectId, PreloadRaidDataEntry raidData)
    {
        if (EffectConfig.GetConfig(effectId) is not { } row)
        {
            LogUtils.Error("effect config not found:", effectId);
            return;
        }
        CollectEffectIds([.. row.TriggerEffectId, .. row.DelayEffectId], raidData);
        raidData.effectIdSet.UnionWith([row.EffectCompleteId, .. row.SizeRes, .. row.MaterialEffect, .. row.GroundMaterialEffect]);
        raidData.effectIdSet.Remove(0);
    }

    public static void CollectSkillStatePreloadIds(uint skillstate, string modelId, ActionMap? actionDict, PreloadRaidDataEntry raidData) =>
        CollectSkillPreloadIds(skillstate, modelId, actionDict, raidData);
    public static void CollectSkillPreloadIds(uint skillstate, string modelId, ActionMap? actionDict, PreloadRaidDataEntry raidData) =>
        new Collector(raidData).Skill(skillstate, modelId, actionDict);
    public static void CollectAnimationEffect(uint actiontype, string modelId, uint actionGroupId, uint actionEquipId, ActionMap? actionDict,
        PreloadRaidDataEntry raidData) => new Collector(raidData).Action(actiontype, modelId, actionGroupId, actionEquipId, actionDict);
    public static void CollectCreationEffects(uint creationId, PreloadRaidDataEntry raidData) => new Collector(raidData).Creation(creationId);
    public static void CollectHurtEffects(uint hurtId, PreloadRaidDataEntry raidData) => new Collector(raidData).Hurt(hurtId);
    public static void CollectBuffEffects(uint buffId, PreloadRaidDataEntry raidData) => new Collector(raidData).Buff(buffId);

    /// <summary>Finds the same effects as preloading does, but only lists them instead of loading them.</summary>
    sealed class Collector(PreloadRaidDataEntry list) : EffectWalk
    {
        protected override HashSet<uint> Creations => list.creationIdSet;
        protected override HashSet<uint> Buffs => list.buffIdSet;

        public override void Effect(uint id) => CollectEffectIds(id, list);
        public override void Sound(string? names) { }
        protected override void MissCreation(uint id) { }
    }
}
