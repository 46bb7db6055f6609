namespace Mox.Loot;

/// <summary>A coin. It bounces and spins, and counts for the raid when it reaches the hero.</summary>
public sealed class DroppedItemGold : DroppedItem
{
    const uint BurstEffect = 53300058;
    const float TurnTime = 4;

    /// <summary>For each bounce of a coin: its height, and how many seconds the coin takes on its way up and down.</summary>
    static readonly (float Height, float Up, float Down)[] bounces = [(1.5f, 0.3f, 0.3f), (0.3f, 0.06f, 0.12f)];

    public override void PlayDrop(Vector3 dropStartPos, Vector3 targetPos, bool playEffect)
    {
        if (itemObj == null) return;
        itemObj.Transform.Position = targetPos;
        if (playEffect)
        {
            Throw(dropStartPos, targetPos);
            Effects.PlayEffects(EffectConfig.CoinFall, itemObj.Transform.Position, itemObj.Transform);
            StartRoutine(Bounce(itemObj, FallTime(dropStartPos, targetPos), targetPos));
        }
        Effects.PlayEffects(BurstEffect, dropStartPos);
        var spin = itemObj.GetComponent<TweenRotation>() ?? itemObj.AddComponent<TweenRotation>();
        (spin.Style, spin.Duration, spin.From, spin.To, spin.Enabled) = (TweenStyle.Loop, TurnTime, Vector3.Zero, new Vector3(0, 360, 0), true);
    }

    IEnumerator Bounce(SceneObject model, float fallTime, Vector3 ground)
    {
        yield return new WaitSeconds(fallTime);
        PlayOnModel(EffectConfig.CoinRotate);
        foreach (var (height, up, down) in bounces)
        {
            var top = ground + new Vector3(0, height, 0);
            AddTweenPos(model, up, 0, TweenMethod.EaseOut, ground, top);
            yield return new WaitSeconds(up);
            AddTweenPos(model, down, 0, TweenMethod.EaseIn, top, ground);
            yield return new WaitSeconds(down);
        }
    }

    public static TweenPosition AddTweenPos(SceneObject model, float duration, float delay, TweenMethod method, Vector3 from, Vector3 to)
    {
        var tween = model.GetComponent<TweenPosition>() ?? model.AddComponent<TweenPosition>();
        (tween.Delay, tween.Duration, tween.From, tween.To, tween.Method) = (delay, duration, from, to, method);
        tween.ResetToBeginning();
        tween.PlayForward();
        return tween;
    }

    public override void PlayPick(ulong playerId)
    {
        StopTweens();
        var row = ConsumableConfig.GetConfig(TemplateId);
        if (playerId == 0) DropMgr.Instance.RemoveAndCacheDroppedItem(this);
        else FlyTo(playerId, GameConfig.CoinFlySpeed, row?.CollectFlyEffect ?? 0, row?.CollectHitEffect ?? 0);
    }

    /// <summary>Reports a coin that this client has created, so that the server pays for it. The server's own coins are already paid.</summary>
    private protected override void OnArrived(BaseUnit picker)
    {
        if (isClient) RaidDropMgr.Instance.GetCoin();
        else base.OnArrived(picker);
    }

    public override void DestroySelf()
    {
        StopTweens();
        base.DestroySelf();
    }

    void StopTweens()
    {
        foreach (var tween in itemObj.OrNull()?.GetComponents<Tweener>() ?? []) tween.Enabled = false;
    }
}

/// <summary>Something that heals. The client doesn't ask for it: the server notices when a hero steps on it.</summary>
public sealed class DroppedItemRecover : DroppedItem
{
    const string FullHealth = "5300018";

    private protected override bool IsOfUse => Data.myPlayerUnit is { ClientData: var hero } && hero.Hp < hero.MaxHp;

    public override void BeginAskPick() { }

    internal override void AskAsWished()
    {
        if (!IsOfUse) GuiUtils.ShowNotice(FullHealth);
    }

    public override void PlayPick(ulong playerId)
    {
        if (playerId == 0) DropMgr.Instance.RemoveAndCacheDroppedItem(this);
        else if (!itemObj.Alive()) LogUtils.Error($"the dropped item {TemplateId} can't fly to player {playerId}: it has no model");
        else FlyTo(playerId, GameConfig.CollectItemEffectSpeed, GetItemCollectFlyEffect, GetItemCollectHitEffect);
    }

    public IEnumerator PlayRecoverDropEffect(Vector3 start, float t, Vector3 target, float h, ConsumableConfig consumeCfg) =>
        FallAs(consumeCfg.FallEffect, start, t, target, h);

    /// <summary>Does nothing, since things that heal don't go into the bag.</summary>
    private protected override void OnArrived(BaseUnit picker) { }
}
