using Mox.Loot;

namespace Mox.Manager;

/// <summary>The loot on the ground. Loot from the server is listed by id; loot that only this client knows is just an object below the loot layer.</summary>
public sealed partial class DropMgr : Singleton<DropMgr>
{
    const uint CachedKinds = 99;
    const string Bundle = "bundle";

    /// <summary>Models of items that have been picked up. They are switched off and kept by name for the next items.</summary>
    readonly MoreSameCacheMgr<string, SceneObject> modelCache = new(ClearCacheEvent, CachedKinds);
    readonly Dictionary<ulong, DroppedItem> droppedMap = [];
    SceneObject? modelLayer;

    public DropMgr() => InitPickTypes();

    public static DropMgr GetInstance() => Instance;
    public static void Init() => GetInstance();

    /// <summary>The object that holds all loot; each scene has its own.</summary>
    Transform Layer => (modelLayer = modelLayer.OrNull() ?? new SceneObject("LootLayer")).Transform;

    /// <param name="pid">The unit that drops the loot; 0 for none.</param>
    public void AddLoot(LootItem loot, ulong pid, bool playEffect)
    {
        var template = loot.ItemTemplateId;
        if (droppedMap.ContainsKey(loot.Id) || (ItemConfig.GetConfig(template) == null && LingConfig.GetConfig(template) == null)) return;
        var isForAnybody = loot.OwnerId == 0;
        // An item that doesn't fly to the hero by itself needs a model, so that the player can see it.
        var isToFetch = isForAnybody || ItemConfig.GetConfig(template) is { SubType: 0 };
        var item = Create(template, $"{ItemConfig.GetConfig(template)?.Name ?? LingConfig.GetConfig(template)?.Name}{loot.Id}", isToFetch ? Bundle : null);
        // Loot for anybody lies where the server says, so that all players see it in the same place.
        if (!isForAnybody) loot.Position = FreePlaceAround(loot.Position);
        item.Init(loot, pid, playEffect, SpareModel(item));
        AddOrReplace(loot.Id, item);
    }

    /// <param name="dropFromPos">Where the loot drops from; zero for the unit's position, or that of the player's hero if there is no such unit.</param>
    public void AddClientLoot(uint itemId, ulong pid, Vector3 dropFromPos, float dropRangeAdd)
    {
        if (ItemConfig.GetConfig(itemId) is not { } row) return;
        var origin = dropFromPos != Vector3.Zero ? dropFromPos : (Data.GetPlayerUnit(pid) ?? Data.myPlayerUnit)?.LocalPosition ?? Vector3.Zero;
        var loot = new LootItem { ItemTemplateId = itemId, ItemCount = 1, Position = GetRandomPositionNoDoor(origin, 1, dropRangeAdd + BASE_RANGE) };
        var item = Create(itemId, $"{row.Name}{itemId}");
        item.isClient = true;
        item.Init(loot, pid, playEffect: true, SpareModel(item));
    }

    /// <summary>Creates the object for an item. Items with a row in the table Rune have their own model, and that row names their kind.</summary>
    /// <param name="otherwise">The model of an item that has none of its own.</param>
    DroppedItem Create(uint template, string name, string? otherwise = null)
    {
        var home = new SceneObject(name, Layer);
        var rune = RuneConfig.GetConfig(template);
        var item = rune?.SubType switch
        {
            RuneConfig.SubTypeType.Money => home.AddComponent<DroppedItemGold>(),
            RuneConfig.SubTypeType.Drug => home.AddComponent<DroppedItemRecover>(),
            _ => home.AddComponent<DroppedItem>(),
        };
        item.isRune = rune?.LootModel != null;
        item.model = rune?.LootModel ?? otherwise;
        return item;
    }

    SceneObject? SpareModel(DroppedItem item) => item.model is { } model ? modelCache.Get(model) : null;

    public void AddOrReplace(ulong id, DroppedItem item)
    {
        RemoveConsumeRune(id);
        droppedMap[id] = item;
    }

    /// <param name="pid">The unit that has picked the loot up, to which it flies first; 0 for none.</param>
    public void RemoveLoot(ulong lootId, ulong pid)
    {
        if (!droppedMap.TryGetValue(lootId, out var item)) return;
        if (pid == 0) RemoveAndCacheDroppedItem(item);
        else item.PlayPick(pid);
    }

    public void RemoveConsumeRune(ulong lootId) => RemoveLoot(lootId, 0);

    /// <summary>Replaces the loot with another item, which any player may take.</summary>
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
        // A model is kept for the next item; the empty object of an item without one is destroyed with it.
        if (item.itemObj.Alive() && item.model is { } name) Park(name, item.itemObj);
        item.itemObj = null;
        LODMgr.Instance.RemoveLootData(item);
    }

    void Park(string name, SceneObject model)
    {
        model.SetActive(false);
        model.Transform.SetParent(Layer);
        modelCache.Add(name, model, noClear: false);
    }

    /// <summary>Makes all loot that only this client knows fly to that unit.</summary>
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

    /// <summary>Called when the scene ends, and the loot with it.</summary>
    public void Clear()
    {
        // The server doesn't know these coins, so it can't show them again, and the hero would lose them.
        foreach (var coin in modelLayer.OrNull()?.GetComponentsInChildren<DroppedItemGold>(includeInactive: true) ?? [])
            if (coin is { isClient: true, isDestroyed: false }) RaidDropMgr.Instance.GetCoin();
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
