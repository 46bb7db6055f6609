namespace Mox.Loot;

/// <summary>An item on the ground. It drops, lies there until it is picked up or its time runs out, and flies to the unit that has picked it up.</summary>
public partial class DroppedItem : Component
{
    [NotData] public LootItem loot = new();
    /// <summary>The item's model. Kinds without one get an empty object to carry their effects.</summary>
    [NotData] public SceneObject? itemObj;
    [NotData] public PickItem? pickCom;
    /// <summary>The label with the item's name, which shows over items that have to be clicked.</summary>
    [NotData] public SceneObject? dropUI;
    /// <summary>Whether only this client knows the item, and whether it is from the table Rune, so that it doesn't disappear by itself.</summary>
    [NotData] public bool isClient, isRune;
    /// <summary>The model's name; null for none.</summary>
    internal string? model;
    [NotData] public bool isDestroyed;

    /// <summary>The effect that plays on the item while it lies on the ground.</summary>
    private protected EffectData? effect;
    DropOnFloor? dropOnFloor;
    ItemConfig? itemCfg;
    LingConfig? lingCfg;
    Coroutine? autoPickCoroutine, removeLootCoroutine;

    public ulong Id => loot.Id;
    public uint TemplateId => loot.ItemTemplateId;
    public bool IsPublic => loot.OwnerId == 0;
    public string GetItemName => itemCfg?.Name ?? lingCfg?.Name ?? "";
    public uint GetItemSubType => itemCfg?.SubType ?? lingCfg?.SubType ?? 0;
    public uint GetItemStayEffect => itemCfg?.StayEffect ?? lingCfg?.StayEffect ?? 0;
    public uint GetItemFallEffect => itemCfg?.FallEffect ?? lingCfg?.FallEffect ?? 0;
    public uint GetItemCollectHitEffect => itemCfg?.CollectHitEffect ?? lingCfg?.CollectHitEffect ?? 0;
    public uint GetItemCollectFlyEffect => itemCfg?.CollectFlyEffect ?? lingCfg?.CollectFlyEffect ?? 0;

    private protected static EffectMgr Effects => EffectMgr.Instance;

    /// <param name="cache">A model kept from an earlier item; null to load one.</param>
    public void Init(LootItem loot, ulong whoDrop, bool playEffect, SceneObject? cache)
    {
        this.loot = loot;
        if (loot.Type == ItemType.Ling) lingCfg = LingConfig.GetConfig(TemplateId);
        else itemCfg = ItemConfig.GetConfig(TemplateId);
        var start = Data.GetPlayerUnit(whoDrop)?.LocalPosition ?? loot.Position;
        if (model != null && cache == null) CoroutineMgr.Instance.StartCoroutine(LoadModel(start, playEffect));
        else Drop(cache ?? new SceneObject("item"), start, playEffect);
    }

    IEnumerator LoadModel(Vector3 start, bool playEffect)
    {
        var load = DropMgr.LoadModel(model!);
        yield return load;
        if (this.Alive() && !isDestroyed && load.Resource is SceneObject template) Drop(template.Clone(), start, playEffect);
    }

    void Drop(SceneObject model, Vector3 start, bool playEffect)
    {
        itemObj = model;
        model.Transform.SetParent(Transform);
        model.Transform.LocalPosition = Vector3.Zero;
        model.Transform.LocalRotation = Quaternion.Identity;
        model.SetActive(true);
        Renderer.HideAllBehind(model);
        // Loot for anybody doesn't fly to heroes, or it would come straight back to the one who threw it away.
        if (IsPublic && !isClient) SetPickComponent(0, loot.Position, false);
        else if (RuneConfig.GetConfig(TemplateId) is { } rune) SetPickComponent(rune.PickUseRange, loot.Position, rune.PickupNow);
        else if (isClient || this.model != null) SetPickComponent(GameConfig.EquipmentLootRange, loot.Position, false);
        PlayDrop(start, loot.Position, playEffect);
        LODMgr.Instance.AddLootData(this);
        // A hero who shoots from afar may never come near his loot, and would lose it without noticing when he leaves.
        if (loot.OwnerId == Data.myId && !DropMgr.Fits(loot)) AskUnbidden();
    }

    /// <summary>Lets a hero pick up the item by coming within a range or, without a range, by a tap.</summary>
    public void SetPickComponent(float pickuseRange, Vector3 targetPos, bool pickupNow)
    {
        if (itemObj == null) return;
        if (pickuseRange > 0)
        {
            var near = itemObj.AddComponent<PickUse>();
            (near.timeout, near.sqrRange, near.pickupNow) = (GameConfig.DropItemDelayTime, pickuseRange * pickuseRange, pickupNow);
            pickCom = near;
        }
        else
        {
            pickCom = itemObj.AddComponent<ClickPick>();
            CoroutineMgr.Instance.StartCoroutine(AddLabel(itemObj.Transform));
        }
        (pickCom.droppedItem, pickCom.targetPosition) = (this, targetPos);
    }

    public virtual void PlayDrop(Vector3 dropStartPos, Vector3 targetPos, bool playEffect)
    {
        if (itemObj == null) return;
        if (!isRune) autoPickCoroutine = CoroutineMgr.Instance.StartCoroutine(AutoPick());
        var seconds = playEffect ? FallTime(dropStartPos, targetPos) : 0;
        itemObj.Transform.Position = targetPos;
        if (playEffect && GetItemFallEffect != 0) StartRoutine(FallAs(GetItemFallEffect, dropStartPos, seconds, targetPos, GameConfig.DropItemEffectHeight));
        else if (playEffect) Throw(dropStartPos, targetPos);
        if (GetItemStayEffect != 0) StartRoutine(Stay(seconds, GetItemStayEffect));
        if (playEffect) BaseEffectMgr.ClearOrPlayParticle(itemObj, true, false);
    }

    private protected static float FallTime(Vector3 start, Vector3 target) =>
        Math.Max(BaseUnitUtils.GetXZDistance(start, target) / GameConfig.DropItemEffectSpeed, GameConfig.DropItemDefaultTime);

    private protected void Throw(Vector3 start, Vector3 target)
    {
        dropOnFloor = itemObj!.AddComponent<DropOnFloor>();
        dropOnFloor.BeginThrow(start, target, GameConfig.DropItemEffectHeight, FallTime(start, target), GameConfig.DropItemRotation);
    }

    /// <summary>Plays an effect for the falling item, and hides its model meanwhile.</summary>
    private protected IEnumerator FallAs(uint effectId, Vector3 start, float seconds, Vector3 target, float height)
    {
        itemObj?.SetActive(false);
        Effects.PlayParabolaMoveEffects(effectId, start, seconds, 0, target, height);
        yield return new WaitSeconds(seconds);
        itemObj.OrNull()?.SetActive(true);
    }

    IEnumerator Stay(float delay, uint effectId)
    {
        yield return new WaitSeconds(delay);
        PlayOnModel(effectId);
    }

    private protected void PlayOnModel(uint effectId)
    {
        StopEffect();
        if (itemObj.Alive()) effect = Effects.PlayEffects(effectId, itemObj.Transform.Position, itemObj.Transform);
    }

    void StopEffect()
    {
        if (effect != null) Effects.StopEffectAndSetCache(effect);
        effect = null;
    }

    /// <summary>Removes the item. Its model is stripped of everything attached to it, so that it can be reused. May be called twice.</summary>
    public virtual void DestroySelf()
    {
        if (isDestroyed) return;
        isDestroyed = true;
        RemoveCoroutines();
        StopRoutines();
        StopEffect();
        pickCom.OrNull()?.DestroyNow();
        dropOnFloor.OrNull()?.DestroyNow();
        Object.Destroy();
    }

    public override void OnDestroy()
    {
        RemoveCoroutines();
        dropUI.OrNull()?.Destroy();
    }

    public void RemoveCoroutines()
    {
        CoroutineMgr.Instance.CancelCoroutine(autoPickCoroutine);
        CoroutineMgr.Instance.CancelCoroutine(removeLootCoroutine);
        autoPickCoroutine = removeLootCoroutine = null;
    }
}
