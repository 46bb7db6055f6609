using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Build;

/// <summary>The hero stands under running water, and the shower steams for a moment when he has left. It can be used again at once.</summary>
public sealed class FurnitureShower(UserFurniture userFurniture) : Furniture(userFurniture)
{
    internal const uint ShowerAction = 5056;
    const float StepInDelay = 1, SteamTime = 2.5f, RingHeight = 1.8f;
    const string WaterClip = "Ani_ShowerWater";
    static readonly Vector3 Offset = new(0.1f, 0, 0);

    Transform? _showerFinishEffect;

    FurnitureUse Use => field ??= new FurnitureUse(this);

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        _showerFinishEffect = GetBuildingGO()?.Transform.FindChild("ShowerFinishEffect");
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_SHOWER_STATE_REFRESH, ShowerStateRefresh);
        EventConstants.MESSAGE_SHOWER_STATE_REFRESH.Listen(ShowerStateRefresh);
    }

    protected override void DropModel()
    {
        MessageManager.RemoveMessageListener(EventConstants.MESSAGE_SHOWER_STATE_REFRESH, ShowerStateRefresh);
        Use.End();
        _showerFinishEffect = null;
        base.DropModel();
    }

    public override void DoFunction()
    {
        if (!Use.MayBegin(UnitState.CanShower)) return;
        Data.SendData(new IdReq { id = GetBuildingId() }, ClientRequestId.SCENE_SHOWER);
        Data.myPlayerUnit!.StateMachine.RaiseEvent(UnitState.CanShower);
    }

    void ShowerStateRefresh(Message msg)
    {
        if (msg.Body is not object[] body || body is not [bool entered, ulong unitId] || !Use.Concerns(unitId)) return;
        if (!entered) EndShower();
        else if (Data.GetPlayerUnit(unitId) is { } unit) TurnOn(unit);
    }

    void TurnOn(BaseUnit unit)
    {
        Use.Begin(unit, State.Shower, RingHeight);
        Use.Run(FurnitureUse.RemoveStateAfter(unit, State.Shower, FurnitureUse.RowOf(Item)?.Time ?? 0));
        _furnitureWork.OrNull()?.SetActive(true);
        _showerFinishEffect.OrNull()?.Object.SetActive(true);
        Play(WaterClip);
        if (Use.Skin == null) Use.Run(Use.LoadSkin(BundleConsts.LUOTO_SHOWER_MAT_PATH));
        Use.Run(Use.After(StepInDelay, unit.Pid, BeginShower));
    }

    void BeginShower(BaseUnit unit) => Use.Attach(unit, Offset, ShowerAction);

    void EndShower()
    {
        if (!Use.End()) return;
        _furnitureWork.OrNull()?.SetActive(false);
        CoroutineMgr.Instance.StartCoroutine(DelayHideShowerEffect(SteamTime));
    }

    IEnumerator DelayHideShowerEffect(float delayTime)
    {
        yield return new IdleForSeconds(delayTime);
        if (Use.Unit == null) _showerFinishEffect.OrNull()?.Object.SetActive(false);
    }
}
