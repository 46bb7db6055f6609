using State = Jq.ConfigGen.UnitStateConfig.TwoDimRow;

namespace Mox.Build;

/// <summary>The hero sleeps in a bed for a while. Afterwards a ring over it counts down until he can sleep again.</summary>
public sealed class FurnitureBed(UserFurniture userFurniture, ItemConfig? itemConfig) : FurnitureInteractable(userFurniture, itemConfig)
{
    const uint SleepAction = 5059;
    const string CoolDownIcon = "Main_Novice_SleepCd";

    Coroutine? _finishCoroutine;

    public override float DelayHideInteractShow => 0;
    public override float DelayShowInteractShow => 0;
    public override State StateMachineId => State.Sleep;
    public override string MatForInteract => BundleConsts.LUOTO_SLEEP_MAT_PATH;
    public override uint ActionId => InteractParamData?.ActionId ?? SleepAction;

    public override void DoFunction()
    {
        if (!Use.MayBegin(UnitState.CanSleep)) return;
        Data.SendData(new FurnitureOptReq { opt = (int)StateMachineId, furnitureId = GetBuildingId() }, ClientRequestId.SCENE_FURNITURE_OPT);
        Data.myPlayerUnit!.StateMachine.RaiseEvent(UnitState.CanSleep);
    }

    public override void StartInteract(ulong uid, BaseUnit unit)
    {
        Use.Begin(unit, StateMachineId, IconHeight);
        Use.Run(DelayRemoveShowerState(unit, InteractParamData?.Time ?? 0));
        if (InteractParamData is { } row)
        {
            var ready = userFurniture.nextStartTimeClient = (int)(Data.GetClientSeconds() + row.Time + row.RewardCoolDown);
            FurnitureMgr.Instance.UpdateFurnitureOpt(new UserFurnitureOpt { interactId = (int)row.Id, nextStartTimeClient = ready }, notify: false);
        }
        ShowInteractState(uid);
    }

    public override void ShowInteractState(ulong uid)
    {
        _furnitureWork.OrNull()?.SetActive(true);
        Use.Run(Use.Skin == null ? LoadInteractSkin(uid) : DelayShower(DelayShowInteractShow, uid));
    }

    public override void DoInteract(BaseUnit unit) => Use.Attach(unit, InteractParamData?.ModelOffset ?? Vector3.Zero, ActionId);

    public override void EndInteract()
    {
        if (!Use.End()) return;
        _furnitureWork.OrNull()?.SetActive(false);
        if (InteractUnit is { IsDead: false }) CoroutineMgr.Instance.StartCoroutine(DelayHideShowerEffect(DelayHideInteractShow));
    }

    /// <summary>All beds share one ring, which shows for the bed that the hero is standing at.</summary>
    public override void UpdateCDState()
    {
        if (Box is not { } box || Use.Unit != null || GatherMgr.Instance.CurrentOptFurnitureId != GetBuildingId()) return;
        CloseRing();
        var left = GetCDLeftTime();
        if (left < 1 || InteractParamData is not { } row) return;
        PanelManager.CheckShow(PanelId.GATHER_PROGRESS, new object[] { (float)left, box.Transform, IconHeight, CoolDownIcon, true, (int)row.RewardCoolDown });
        _finishCoroutine = CoroutineMgr.Instance.StartCoroutine(FinishCd(left));
    }

    void CloseRing()
    {
        CoroutineMgr.Instance.CancelCoroutine(_finishCoroutine);
        _finishCoroutine = null;
        PanelManager.Close(PanelId.GATHER_PROGRESS);
    }

    public IEnumerator FinishCd(float delay)
    {
        yield return new IdleForSeconds(delay);
        if (userFurniture.nextStartTimeClient > 0 && InteractParamData is { } row) FurnitureMgr.Instance.RemoveFurnitureOptById((int)row.Id);
        userFurniture.nextStartTimeClient = 0;
        CloseRing();
    }

    public override void ShowCanOptEffect()
    {
        base.ShowCanOptEffect();
        UpdateCDState();
    }

    public override void HideCanOptEffect()
    {
        base.HideCanOptEffect();
        if (_finishCoroutine != null) CloseRing();
    }

    protected override void DropModel()
    {
        base.DropModel();
        if (_finishCoroutine != null) CloseRing();
    }
}
