namespace Mox.Build;

partial class Furniture
{
    /// <summary>The workbench that shows its product taking shape. The product stays visible until the player takes it.</summary>
    const int ShowsItsProduct = 10030003;
    const string WorkingClip = "working", IdleClip = "idlebattle";

    protected SceneObject? _furnitureWork;
    SceneObject? _furnitureFinish;

    bool IsWorkbench => Item?.Type == (uint)FurnitureType.Workbench;

    void OnWorkChanged()
    {
        EventConstants.MESSAGE_RESET_WORKBENCH_CELL.Send();
        FurnitureMgr.Instance.WorkbenchInitState(userFurniture);
        FurnitureMgr.Instance.OnOpenFurniture(GetBuildingId());
        UpdateWorkState();
    }

    public void UpdateWorkState()
    {
        if (!IsWorkbench || !_furnitureWork.Alive()) return;
        var producing = userFurniture is { beginTime: > 0, endTime: > 0 };
        if (producing) RefreshWorkingDisp();
        if (producing || CanWork()) BuildingHud.HideSign(GetGlobalId());
        else BuildingHud.ShowSign(GetGlobalId(), _buildingObj!.Transform, Row?.BuildingHeight ?? 0);

        var showsProduct = GetItemId() == ShowsItsProduct && userFurniture.m_ProductItemCount > 0;
        _furnitureWork.SetActive(producing || showsProduct);
        if (showsProduct && _furnitureWork.Transform.ChildCount > 0) _furnitureWork.Transform.GetChild(0).Object.SetActive(true);
        if (GetItemId() == ShowsItsProduct) _furnitureFinish.OrNull()?.SetActive(showsProduct);

        var clip = producing ? WorkingClip : IdleClip;
        if (FurnitureAnimation is { } player && player[clip] != null && !player.IsPlaying(clip)) player.Play(clip);
    }

    /// <summary>Shows the product that is being made: the formula names which child of "working" that is, counted from 1.</summary>
    public void RefreshWorkingDisp()
    {
        if (_furnitureWork.OrNull()?.Transform is not { } work) return;
        var shown = FurnitureFormulaConfig.GetConfig((uint)userFurniture.formulaId)?.OnworkFxId;
        for (var i = 0; i < work.ChildCount; i++) work.GetChild(i).Object.SetActive(i + 1 == shown);
    }

    public void RemoveTimer()
    {
        if (IsWorkbench) FurnitureMgr.RemoveTimers(GetBuildingId());
    }
}
