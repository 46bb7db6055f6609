namespace Mox.Build;

/// <summary>The hero stands under running water, and the shower steams for a moment after he leaves. It can be used again at once.</summary>
public sealed class FurnitureShower(UserFurniture userFurniture) : FurnitureInteractable(userFurniture, userFurniture.Item)
{
    internal const uint ShowerAction = 5056;
    const string WaterClip = "Ani_ShowerWater";
    static readonly Vector3 Offset = new(0.1f, 0, 0);

    Transform? _showerFinishEffect;

    public override float DelayShowInteractShow => 1;
    public override string MatForInteract => BundleConsts.LUOTO_SHOWER_MAT_PATH;
    public override EventConstants SceneEventId => EventConstants.MESSAGE_SHOWER_STATE_REFRESH;

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        _showerFinishEffect = GetBuildingGO()?.Transform.FindChild("ShowerFinishEffect");
    }

    public override void DoFunction()
    {
        if (!Use.MayBegin(UnitState.CanShower)) return;
        Data.SendData(new IdReq { id = GetBuildingId() }, ClientRequestId.SCENE_SHOWER);
        Data.myPlayerUnit!.StateMachine.RaiseEvent(UnitState.CanShower);
    }

    public override void StartInteract(ulong uid, BaseUnit unit)
    {
        Use.Begin(unit, StateMachineId, IconHeight);
        Use.Run(DelayRemoveShowerState(unit, InteractParamData?.Time ?? 0));
        _furnitureWork.OrNull()?.SetActive(true);
        _showerFinishEffect.OrNull()?.Object.SetActive(true);
        Play(WaterClip);
        if (Use.Skin == null) Use.Run(Use.LoadSkin(MatForInteract));
        Use.Run(DelayShower(DelayShowInteractShow, uid));
    }

    public override void DoInteract(BaseUnit unit) => Use.Attach(unit, Offset, ActionId);

    public override void EndInteract()
    {
        if (!Use.End()) return;
        _furnitureWork.OrNull()?.SetActive(false);
        CoroutineMgr.Instance.StartCoroutine(DelayHideShowerEffect(DelayHideInteractShow));
    }

    public override void HideInteractState()
    {
        if (Use.Unit == null) _showerFinishEffect.OrNull()?.Object.SetActive(false);
    }

    // The reward needs no message, since the player can see that the hero is clean.
    public override void DoReward() { }
}
