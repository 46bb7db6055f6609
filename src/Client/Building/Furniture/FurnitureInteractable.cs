using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Build;

public sealed class FurnitureInteractableFactory
{
    const uint BedSubType = 3;

    public FurnitureInteractable? GetFurnitureInteractable(UserFurniture userFurniture, ItemConfig itemConfig) =>
        itemConfig is { Type: (uint)FurnitureType.Interactable, SubType: BedSubType } ? new FurnitureBed(userFurniture, itemConfig) : null;
}

/// <summary>
/// Furniture that the hero uses by getting into it. It rewards him, and can be used again only after a while. What he does inside is up to the
/// derived classes.
/// </summary>
public class FurnitureInteractable : Furniture
{
    const string CoolsDown = "1002181";
    /// <summary>
    /// Only in this version of the game does each piece of furniture have its own cooldown. In all others, furniture of one kind shares it.
    /// </summary>
    const string VersionWithOwnCoolDowns = "1.0.48";
    const float SkinDelay = 1;

    public readonly ItemConfig? ItemData;
    public readonly FurnitureConfig? FurnitureData;
    public readonly InteractFurnitureParaConfig? InteractParamData;

    public FurnitureInteractable(UserFurniture userFurniture, ItemConfig? itemConfig) : base(userFurniture) =>
        (ItemData, FurnitureData, InteractParamData) = (itemConfig, FurnitureConfig.GetConfig(itemConfig?.RelatedId ?? 0), FurnitureUse.RowOf(itemConfig));

    // Created on first use, since a cached model loads while the base constructor is still running.
    private protected FurnitureUse Use => field ??= new FurnitureUse(this);

    public BaseUnit? InteractUnit { get; private set; }

    public virtual float DelayHideInteractShow => 2.5f;
    public virtual float DelayShowInteractShow => 2.5f;
    public virtual float IconHeight => 1.8f;
    public virtual State StateMachineId => State.Shower;
    public virtual string MatForInteract => BundleConsts.LUOTO_REVIEW_MAT_PATH;
    public virtual EventConstants SceneEventId => EventConstants.MESSAGE_BED_STATE_REFRESH;
    public virtual uint ActionId => FurnitureShower.ShowerAction;

    public virtual void StartInteract(ulong uid, BaseUnit unit) { }
    public virtual void DoInteract(BaseUnit unit) { }
    public virtual void EndInteract() { }
    public virtual void ShowInteractState(ulong uid) { }
    public virtual void HideInteractState() { }
    public virtual void UpdateCDState() { }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        OnAddToScene();
    }

    protected override void DropModel()
    {
        OnRemoveScene();
        Use.End();
        base.DropModel();
    }

    public virtual void OnAddToScene()
    {
        OnRemoveScene();
        SceneEventId.Listen(ShowerStateRefresh);
        EventConstants.MESSAGE_FURNITURE_OPT_REFRESH.Listen(FurnitureCdState);
    }

    public virtual void OnRemoveScene()
    {
        MessageManager.RemoveMessageListener(SceneEventId, ShowerStateRefresh);
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_FURNITURE_OPT_REFRESH, FurnitureCdState);
    }

    public virtual bool IsCanRefreshState(ulong unitId) => Use.Concerns(unitId);

    public virtual void ShowerStateRefresh(Message msg)
    {
        if (msg.Body is not object[] { Length: 2 } body || body is not [bool entered, ulong unitId] || !IsCanRefreshState(unitId)) return;
        if (!entered) EndInteract();
        else if (Data.GetPlayerUnit(unitId) is { } unit) StartInteract(unitId, InteractUnit = unit);
    }

    public virtual void FurnitureCdState(Message msg)
    {
        if (msg.Body is not object[] body || body is not [int id, ..] || id != InteractParamData?.Id) return;
        userFurniture.nextStartTimeClient = 0;
        UpdateCDState();
    }

    public override int GetCDLeftTime()
    {
        var shared = FurnitureMgr.Instance.GetFurnitureOptById((int)(InteractParamData?.Id ?? 0));
        var end = userFurniture.nextStartTimeClient > 0 ? userFurniture.nextStartTimeClient
            : Device.Instance.GetAppVersion() == VersionWithOwnCoolDowns ? userFurniture.nextStartTime
            : shared is { nextStartTimeClient: > 0 } ? shared.nextStartTimeClient
            : shared?.nextStartTime ?? 0;
        return end == 0 ? 0 : (int)Math.Ceiling(end - Data.GetClientSeconds());
    }

    internal override bool IsOfUse =>
        base.IsOfUse && (!CanWork() || GetCDLeftTime() < 1 && PlayerItemManager.Instance.Has(GetFunctionNeedItems()));

    public void StopFunction() => InteractUnit?.StateMachine.RemoveState(StateMachineId);

    public override void TakeBuild()
    {
        if (GetCDLeftTime() < 1) base.TakeBuild();
        else Held.Tip(CoolsDown);
    }

    public virtual void DoReward()
    {
        if (InteractParamData is not { } row) return;
        GuiMgr.Instance.bubbleMsgPanel.OrNull()?.LuaAddBillBoardMsg(LanguageString.GetLang(row.EffectDesc, [.. (row.StateValue ?? []).Cast<object>()]));
    }

    public IEnumerator DelayShower(float delayTime, ulong uid) => Use.After(delayTime, uid, DoInteract);

    public IEnumerator LoadInteractSkin(ulong unitId)
    {
        yield return CoroutineMgr.Instance.StartCoroutine(Use.LoadSkin(MatForInteract));
        Use.Run(DelayShower(SkinDelay, unitId));
    }

    public IEnumerator DelayRemoveShowerState(BaseUnit unit, float delayTime) => FurnitureUse.RemoveStateAfter(unit, StateMachineId, delayTime);

    public IEnumerator DelayHideShowerEffect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        HideInteractState();
        DoReward();
        Controller.GuideController.Instance.Count(GoalKind.Sleep, GetItemId());
    }
}
