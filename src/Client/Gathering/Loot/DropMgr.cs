using System.Collections;
using System.Linq;
using Mox.Loot;

namespace Mox.Manager;

/// <summary>What lies on the ground. The server's loot is known by its id; the client's own is only found under the loot layer.</summary>
public sealed partial class DropMgr
{
    const uint CachedKinds = 99;

    static DropMgr? instance;

    /// <summary>Spare models of pickups, switched off, by their name.</summary>
    readonly MoreSameCacheMgr<string, SceneObject> modelCache = new(ClearCacheEvent, CachedKinds);
    readonly Dictionary<ulong, DroppedItem> droppedMap = [];
    SceneObject? modelLayer;

    DropMgr() { }

    public static DropMgr Instance => GetInstance();
    static GameDataMgr Data => GameDataMgr.Instance;

    /// <summary>It goes with its scene.</summary>
    Transform Layer => (modelLayer = modelLayer.OrNull() ?? new SceneObject("LootLayer")).Transform;

    public static DropMgr GetInstance()
    {
        Init();
        return instance!;
    }

    public static void Init()
    {
        if (instance != null) return;
        instance = new DropMgr();
        Singletons.OnReset(() => instance = null);
        instance.InitPickTypes();
    }

    /// <param name="pid">The unit that it falls from; 0 for none.</param>
    public void AddLoot(LootItem loot, ulong pid, bool playEffect)
    {
        var template = loot.ItemTemplateId;
        if (droppedMap.ContainsKey(loot.Id) || (ItemConfig.GetConfig(template) == null && LingConfig.GetConfig(template) == null)) return;
        var item = Create(template, $"{ItemConfig.GetConfig(template)?.Name ?? LingConfig.GetConfig(template)?.Name}{loot.Id}");
        loot.Position = FreePlaceAround(loot.Position);
        item.Init(loot, pid, playEffect, SpareModel(template));
        AddOrReplace(loot.Id, item);
    }

    /// <param name="dropFromPos">Zero for the place of the unit, or else of the own hero.</param>
    public void AddClientLoot(uint itemId, ulong pid, Vector3 dropFromPos, float dropRangeAdd)
    {
        if (ItemConfig.GetConfig(itemId) is not { } row) return;
        var origin = dropFromPos != Vector3.Zero ? dropFromPos : (Data.GetPlayerUnit(pid) ?? Data.myPlayerUnit)?.LocalPosition ?? Vector3.Zero;
        var loot = new LootItem { ItemTemplateId = itemId, ItemCount = 1, Position = GetRandomPositionNoDoor(origin, 1, dropRangeAdd + BASE_RANGE) };
        var item = Create(itemId, $"{row.Name}{itemId}");
        item.isClient = true;
        item.Init(loot, pid, playEffect: true, SpareModel(itemId));
    }

    /// <summary>What has a row in the table Rune has a model, and that row says of which kind it is.</summary>
    DroppedItem Create(uint template, string name)
    {
        var home = new SceneObject(name, Layer);
        var rune = RuneConfig.GetConfig(template);
        var item = rune?.SubType switch
        {
            RuneConfig.SubTypeType.Money => home.AddComponent<DroppedItemGold>(),
            RuneConfig.SubTypeType.Drug => home.AddComponent<DroppedItemRecover>(),
            _ => home.AddComponent<DroppedItem>(),
        };
        item.isRune = rune != null;
        return item;
    }

    SceneObject? SpareModel(uint template) => RuneConfig.GetConfig(template)?.LootModel is { } model ? modelCache.Get(model) : null;

    public void AddOrReplace(ulong id, DroppedItem item)
    {
        RemoveConsumeRune(id);
        droppedMap[id] = item;
    }

    /// <param name="pid">Who has picked it up, and to whom it flies first; 0 for nobody.</param>
    public void RemoveLoot(ulong lootId, ulong pid)
    {
        if (!droppedMap.TryGetValue(lootId, out var item)) return;
        if (pid == 0) RemoveAndCacheDroppedItem(item);
        else item.PlayPick(pid);
    }

    public void RemoveConsumeRune(ulong lootId) => RemoveLoot(lootId, 0);

    /// <summary>The loot turns into another one, which anybody may take.</summary>
    public void AddAndRemoveConsumeRune(ulong lootId, uint consumableId)
    {
        if (!droppedMap.TryGetValue(lootId, out var old)) return;
        RemoveAndCacheDroppedItem(old);
        AddLoot(new LootItem { Id = lootId, Position = old.loot.Position, ItemTemplateId = consumableId, ItemCount = 1 }, 0, playEffect: false);
    }

    public void RemoveAndCacheDroppedItem(DroppedItem item)
    {
        if (!item.isClient && !droppedMap.Remove(item.Id)) return;
        item.DestroySelf();
        // Any other model goes with the item.
        if (item.itemObj.Alive() && item.isRune && RuneConfig.GetConfig(item.TemplateId)?.LootModel is { } name) Park(name, item.itemObj);
        item.itemObj = null;
        LODMgr.Instance.RemoveLootData(item);
    }

    void Park(string name, SceneObject model)
    {
        model.SetActive(false);
        model.Transform.SetParent(Layer);
        modelCache.Add(name, model, noClear: false);
    }

    /// <summary>All of the client's own loot flies to that unit.</summary>
    public void ForcePickingUpSceneDroppedItems(ulong pId)
    {
        foreach (var item in modelLayer.OrNull()?.GetComponentsInChildren<DroppedItem>().Where(item => item.isClient) ?? []) item.PlayPick(pId);
    }

    public void LoadPreCache(uint templateId, uint num) => CoroutineMgr.Instance.StartCoroutine(LoadModelForCache(templateId, num));

    IEnumerator LoadModelForCache(uint templateId, uint num)
    {
        if (RuneConfig.GetConfig(templateId)?.LootModel is not { } name) yield break;
        var load = LoadModel(name);
        PreloadMgr.Instance.AddCache(templateId, load.Path, load, false);
        yield return load;
        for (var i = 0; i < num && load.Resource is SceneObject template; i++) Park(name, template.Clone(Layer));
    }

    internal static WaitForResourceLoad LoadModel(string name) =>
        ResourceMgr.Instance.Load<SceneObject>(string.Format(BundleConsts.LOOT_BUNDLE_PATH_FORMATTER, name));

    /// <summary>The scene ends, and takes the items along.</summary>
    public void Clear()
    {
        modelCache.Clear();
        droppedMap.Clear();
        modelLayer.OrNull()?.Destroy();
        modelLayer = null;
    }

    static void ClearCacheEvent(SceneObject go) => go.OrNull()?.Destroy();

    public Color GetLabelColorByQuality(uint quality) => ColorUtils.HexToColor(quality switch
    {
        2 => ItemDropConfig.ColorForQuality2,
        3 => ItemDropConfig.ColorForQuality3,
        4 => ItemDropConfig.ColorForQuality4,
        5 => ItemDropConfig.ColorForQuality5,
        6 => ItemDropConfig.ColorForQuality6,
        _ => ItemDropConfig.ColorForQuality1,
    });
}
