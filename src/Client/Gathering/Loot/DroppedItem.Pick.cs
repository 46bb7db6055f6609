namespace Mox.Loot;

// How an item is picked up, from the moment when the hero wants it until it has flown to him.
partial class DroppedItem
{
    /// <summary>The number that effects use for following a moving target.</summary>
    const int Homing = 3;
    const string LabelPath = "Res/Prefab/GUI/LootPlate.prefab";

    /// <summary>How many metres inside the range the hero has to be, to be on the safe side.</summary>
    const float Margin = 0.5f;

    bool isFlying;
    /// <summary>Whether the player has been told that his bag has no room for the item.</summary>
    bool isKnownNotToFit;

    /// <summary>Whether the hero would pick the item up if he went there, and could use it.</summary>
    internal bool IsToFetch => Lies && pickCom is PickUse && IsOfUse;
    /// <summary>Whether the item stays where it is until the player asks for it, or has room for it.</summary>
    internal bool Waits => Lies && (pickCom is ClickPick || !DropMgr.Fits(loot));
    /// <summary>Whether the item lies on the ground and comes to a hero who is near, at once or after a click.</summary>
    internal bool Lies => !isFlying && !isDestroyed && itemObj.Alive() && pickCom.Alive();
    /// <summary>How near the hero has to be to pick up the item.</summary>
    internal float Reach => Math.Max(0, (pickCom switch { PickUse near => MathF.Sqrt(near.sqrRange), ClickPick click => click.distance, _ => 0 }) - Margin);
    private protected virtual bool IsOfUse => DropMgr.Fits(loot);

    string Named => ItemText.Counted(Language.LanguageString.GetLang(GetItemName), (int)loot.ItemCount);

    IEnumerator AddLabel(Transform over)
    {
        var load = ResourceMgr.Instance.Load<SceneObject>(LabelPath);
        yield return load;
        if (!this.Alive() || isDestroyed || isFlying || load.Resource is not SceneObject template) yield break;
        dropUI = template.Clone(GuiMgr.Instance.GetAnchor(AnchorType.Center));
        dropUI.GetComponent<GUI.HUD.TargetPosition>()!.target = over;
        // A dialogue may be hiding all labels just now.
        var label = dropUI.GetComponentInChildren<Label>(includeInactive: true)!;
        (label.Text, label.Color) = (Named, DropMgr.Instance.GetLabelColorByQuality((uint)(itemCfg?.Quality ?? 0)));
    }

    IEnumerator AutoPick()
    {
        yield return new IdleForSeconds(ItemDropConfig.AutoPickTime);
        // The item's time keeps running until the server confirms that somebody has picked it up, since the server may refuse.
        removeLootCoroutine = CoroutineMgr.Instance.StartCoroutine(RemoveInTime());
        if (GetItemSubType == 0 || !DropMgr.Instance.AutoPickTypes.GetValueOrDefault(GetItemSubType, true) || IsPublic) yield break;
        AskUnbidden();
        // If the bag has no room for the item, it doesn't try again by itself, but waits for the hero like other loot.
        if (!isDestroyed && !DropMgr.Fits(loot)) SetPickComponent(GameConfig.EquipmentLootRange, loot.Position, pickupNow: false);
    }

    IEnumerator RemoveInTime()
    {
        var lasts = IsPublic ? ItemDropConfig.ToAllItemDisappearkTime : ItemDropConfig.ItemDisappearkTime;
        yield return new IdleForSeconds(lasts - ItemDropConfig.AutoPickTime);
        DropMgr.Instance.RemoveLoot(Id, 0);
    }

    /// <summary>Asks for the item without a tap from the player. If his bag has no room for it, he is told once, and again only after it had room.</summary>
    internal void AskUnbidden()
    {
        var fits = isClient || DropMgr.Fits(loot);
        if (fits || !isKnownNotToFit) BeginAskPick();
        isKnownNotToFit = !fits;
    }

    /// <summary>Called when the player has clicked the item and the hero is near it. Most items then come by themselves, unless the bag has no room for them.</summary>
    internal virtual void AskAsWished()
    {
        if (pickCom is ClickPick click) click.OnPress();
        else if (!DropMgr.Fits(loot))
        {
            BeginAskPick();
            isKnownNotToFit = true;
        }
    }

    /// <summary>Asks the server for the item. An item that belongs to another player disappears for this one.</summary>
    public virtual void BeginAskPick()
    {
        if (isClient) PlayPick(Data.myId);
        else if (IsPublic || loot.OwnerId == Data.myId) DropMgr.Instance.PickUpLoot([loot]);
        else DropMgr.Instance.RemoveLoot(Id, 0);
    }

    /// <summary>Makes the item fly to that unit, and removes it. It stays if there is no such unit.</summary>
    public virtual void PlayPick(ulong playerId)
    {
        var fly = GetItemCollectFlyEffect != 0 ? GetItemCollectFlyEffect : EffectConfig.LootFlyEffect;
        var hit = GetItemCollectHitEffect != 0 ? GetItemCollectHitEffect : EffectConfig.LootHitEffect;
        FlyTo(playerId, GameConfig.CollectItemEffectSpeed, fly, hit);
    }

    /// <param name="fly">The effect that flies in place of the item; 0 for none.</param>
    /// <param name="hit">The effect that shows when the item arrives; 0 for none.</param>
    private protected void FlyTo(ulong playerId, float speed, uint fly, uint hit)
    {
        if (isFlying || isDestroyed || !itemObj.Alive() || Data.GetPlayerUnit(playerId) is not { } picker) return;
        isFlying = true;
        RemoveCoroutines();
        StopRoutines();
        dropUI.OrNull()?.SetActive(false);
        var from = itemObj.Transform.Position;
        var seconds = BaseUnitUtils.GetXZDistance(from, picker.LocalPosition) / speed;
        if (fly != 0) Effects.PlayUnitBindEffects(playerId, fly, ChestOf(picker), from, seconds, 0, Homing, 0, -1);
        itemObj.SetActive(false);
        StartRoutine(Arrive(picker, seconds, hit));
    }

    IEnumerator Arrive(BaseUnit picker, float seconds, uint hit)
    {
        yield return new WaitSeconds(seconds);
        if (hit != 0 && !picker.IsDestroy) Effects.PlayEffectsForUnit(picker, hit, ChestOf(picker).Position, false, 0, 0);
        OnArrived(picker);
        DropMgr.Instance.RemoveAndCacheDroppedItem(this);
    }

    private protected virtual void OnArrived(BaseUnit picker)
    {
        if (picker.Pid == Data.myId) GatherMgr.ShowGain(new() { itemId = (int)TemplateId, itemCount = (int)loot.ItemCount });
    }

    /// <summary>The point on the unit that items fly to; for a rider, that of his mount.</summary>
    static Transform ChestOf(BaseUnit unit) =>
        (unit.MountUnit is BaseUnit { CanUseRes: true } mount ? mount : unit).ModelSlot.OrNull()?.upbody ?? unit.PlayerObj;
}
