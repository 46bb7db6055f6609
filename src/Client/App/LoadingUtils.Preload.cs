using Mox.Spawn;

namespace Mox.Utils;

using ActionMap = Dictionary<uint, BaseActionConfigData>;

// Preloads what a scene will show, so that the first hit of a fight doesn't have to wait for an asset. These methods only start the loading and don't
// wait for it.
public static partial class LoadingUtils
{
    static readonly EffectWalk walk = new();

    /// <summary>Loads the raid's enemies, effects and drops, and everything that the player's hero can show.</summary>
    public static void LoadAllRes(uint stageId)
    {
        var raid = PreloadRaidDataMgr.Instance.GetRaidData(stageId);
        LoadEnemyRes(raid);
        LoadEffectRes(raid);
        foreach (var drop in RaidDropMgr.Instance.normalDrop.dropInfos) LoadLoot(drop.templateId);
        foreach (var drop in RaidDropMgr.Instance.bossDrop.dropInfos) LoadLoot(drop.templateId);
        LoadMyRes();
    }

    /// <summary>Loads each enemy model once, even if several enemies have it.</summary>
    public static void LoadEnemyRes(PreloadRaidDataEntry raidData)
    {
        var models = new HashSet<uint>();
        foreach (var (enemy, model) in raidData.enemyModelIdDict)
        {
            if (EnemyConfig.GetConfig(enemy) == null || GeneralModelConfig.GetConfig(model) is not { } row || !models.Add(model)) continue;
            Data.playerUnits.CacheEnemyModel(enemy, model, static (_, _) => { });
            // The raid's list lacks the effects of these actions: the build follows links between rows, but actions refer to their models by name.
            if (row.IsEmptyAction || GameDataMgr.GetActionDicForModleId(row.Model ?? "") is not { } actions) continue;
            foreach (var action in actions.Values) walk.Action(action);
        }
        walk.Sound(MonsterAudioConstants.AGGRESSIVE_ZOMBIE1);
        walk.Sound(MonsterAudioConstants.AGGRESSIVE_ZOMBIE2);
        walk.Sound(MonsterAudioConstants.AGGRESSIVE_ZOMBIE3);
    }

    public static void LoadEffectRes(PreloadRaidDataEntry raidData)
    {
        foreach (var effect in raidData.effectIdSet) EffectWalk.Cache(effect, false);
    }

    public static void LoadMyRes()
    {
        var (model, actions) = MyModel();
        if (actions != null)
        {
            // The hero's actions, in all postures and with all weapons.
            foreach (var action in actions.Values) walk.Action(action);
            foreach (var skill in Data.myPlayerInfo.InfoSkill.SkillIdArray) walk.Skill(skill, model, actions);
            // The skills on the hero's buttons, and the skills of any weapon or card that he may pick up on the way.
            foreach (var skill in SkillConfig.All)
                if (skill is { SkillType: 1 } or { SelfDurableReduce: > 0 }) walk.Skill(skill.Id, model, actions);
            foreach (var spirit in LingConfig.All.SelectMany(card => card.EnemyID)) walk.Skill(EnemyConfig.GetConfig(spirit)?.OnBirthSkillId ?? 0, model, actions);
            foreach (var piece in EquipConfig.All) walk.Sound(piece.AttackAudios);
            // Gathering is included, since others may gather while the hero is fighting.
            foreach (var row in GatherConfig.All)
            {
                walk.Effect(row.GatherEffect);
                walk.Sound(row.GatherAudio);
            }
            walk.Model(GeneralModelConfig.GetConfig(Data.MainJob!.ModelId)!);
            walk.EachEffect(PreloadUtils.GeneralEffects);
        }
        PreloadProjectModels();
    }

    static (string Model, ActionMap? Actions) MyModel()
    {
        var model = Data.MainJob is { } job ? GeneralModelConfig.GetConfig(job.ModelId)?.Model : null;
        return string.IsNullOrEmpty(model) ? ("", null) : (model, GameDataMgr.GetActionDicForModleId(model));
    }

    // The methods below load single assets, for scripts and level objects that show something only later in the scene.
    public static void SetEffectIdsPreLoadContentNoRepeat(uint id, HashSet<uint> cacheSet) => walk.Effect(id);
    public static void SetEffectIdsPreLoadContentNoRepeat(uint[]? ids, HashSet<uint> cacheSet) => walk.EachEffect(ids);
    public static void SetOtherEffectCache(uint effectId, bool noClearCache) => walk.Related(effectId, noClearCache);
    public static void PrepareSkillStatePreloadContent(uint skill, string model, ActionMap? actionDict) => walk.Skill(skill, model, actionDict);
    public static void PrepareSkillPreloadContent(uint skill, string model, ActionMap? actionDict) => walk.Skill(skill, model, actionDict);
    public static void CacheAnimationEffect(uint actionType, string model, uint group, uint equip, ActionMap? actionDict) =>
        walk.Action(actionType, model, group, equip, actionDict);
    public static void CacheCreationEffects(uint creationId) => walk.Creation(creationId);
    public static void CacheHurtEffects(uint hurtId) => walk.Hurt(hurtId);
    public static void CacheBuffEffects(uint buffId) => walk.Buff(buffId);
    public static void CacheConsumable(uint lootsId) => walk.Item(lootsId);
    public static void CacheConsumable(uint[]? lootsIds) { foreach (var id in lootsIds ?? []) walk.Item(id); }
    public static void LoadLoot(uint lootsId) { if (lootsId != 0) walk.Item(lootsId); }

    /// <summary>Remembers the actions of a skill for <see cref="LoadQteAndParkourRes"/>.</summary>
    public static void CheckAction(uint skillId) => LoadingDataMgr.actionCacheSet.UnionWith(SkillConfig.GetConfig(skillId)?.ActionId ?? []);

    public static void LoadQteAndParkourRes(PlayerUnit unit) => unit.LoadQteAnimation(LoadingDataMgr.actionCacheSet);

    public static void GetComponents(Transform root, List<EnemySpawnPosition> enemy, List<Share.TeleportEvent> teleport, List<NpcSpawnPosition> npc,
        List<Share.RuneSpawnPosition> rune, List<Share.RuneLootEvent> runeevent) => PreloadUtils.GetComponents(root, enemy, teleport, npc, rune, runeevent);

    /// <summary>Loads the skills that put the hero on and off the machines that some NPCs lend.</summary>
    public static void LoadNpcRes(SceneObject? npclist)
    {
        var (model, actions) = MyModel();
        foreach (var mark in npclist?.GetComponentsInChildren<NpcSpawnPosition>(includeInactive: true) ?? [])
        {
            if (GatherNpcConfig.GetConfig((uint)mark.npcId) is not { ActiveVehicleId: not 0 and var machine }) continue;
            if (VehicleConfig.GetConfig(machine) is not { } row) continue;
            walk.Skill(row.OnAction != 0 ? row.OnAction : SkillConfig.VehicleOn, model, actions);
            walk.Skill(row.OffAction != 0 ? row.OffAction : SkillConfig.VehicleOff, model, actions);
        }
    }

    /// <summary>Loads the skills that teleport the hero.</summary>
    public static void LoadTeleportRes(List<Share.TeleportEvent> teleportList)
    {
        if (MyModel() is not (var model, { } actions)) return;
        foreach (var skill in teleportList.Select(teleport => (uint)teleport.PlayerSkillState))
        {
            walk.Skill(skill, model, actions);
            CheckAction(skill);
        }
    }

    /// <summary>Loads a camera animation, at most once per scene.</summary>
    public static void LoadCameraAnimation(string bundleName)
    {
        if (string.IsNullOrEmpty(bundleName) || !LoadingDataMgr.cameraAnimationCacheSet.Add(bundleName)) return;
        var path = string.Format(CultureInfo.InvariantCulture, BundleConsts.ANIMATION_BUNDLE_PATH_FORMATTER, bundleName);
        ResourceMgr.Instance.Load<Clip>(path);
    }

    static readonly string[] projectorModels = [];

    public static void PreloadProjectModels()
    {
        foreach (var model in projectorModels) CoroutineMgr.Instance.StartCoroutine(LoadProjectModel(model));
    }

    /// <summary>Loads a projector model, and leaves one ready instance in the pool.</summary>
    public static IEnumerator LoadProjectModel(string res)
    {
        var path = string.Format(CultureInfo.InvariantCulture, BundleConsts.Projector_BUNDLE_PATH_FORMATTER, res);
        var load = ResourceMgr.Instance.Load<SceneObject>(path, needCache: true);
        PreloadMgr.Instance.AddCache(0, path, load, false);
        yield return load;
        ResourceMgr.Instance.Destroy(ResourceMgr.Instance.Instantiate(load));
    }
}
