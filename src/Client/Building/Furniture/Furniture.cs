namespace Mox.Build;

enum FurnitureType : uint { Workbench = 1, Chest, BottomlessChest, Interactable }

/// <summary>
/// A chest, a workbench, a table. New furniture exists only in this client until the server has placed it.
/// The record holds the place that was last confirmed or asked for and, in its "tmp" fields, the place where the player holds it.
/// </summary>
public partial class Furniture : BuildingBase
{
    /// <summary>Seconds until the furniture can be used again; 0 or less when it can be used now.</summary>
    public virtual int GetCDLeftTime() => 0;

    /// <summary>
    /// When the running upgrade will be finished; 0 if there is none. Only our own server uses this field so: for others it says when the furniture can be used again.
    /// </summary>
    public int UpgradeEnd => Data.ServerKnowsAdditions ? userFurniture.nextStartTime : 0;

    const uint ShowerSubType = 1;

    public readonly UserFurniture userFurniture;

    /// <summary>Item and place as the server last confirmed them.</summary>
    public int LastItemId, LastX, LastZ, LastRotation;

    public Furniture(UserFurniture userFurniture)
    {
        this.userFurniture = userFurniture;
        RememberConfirmed();
        _placeState = userFurniture.furnitureId == 0 ? FURNITURE_PLACE_STATE.PLACEING_NEW : FURNITURE_PLACE_STATE.PLACED;
        if (IsNewFurniture()) CreateBuildingObj();
    }

    /// <summary>Makes furniture of the class that suits its item; null when the item is no furniture.</summary>
    internal static Furniture? Of(UserFurniture record) => record.Item switch
    {
        not { Categry: ItemCategryConstants.ItemCategry_3 } => null,
        { Type: (uint)FurnitureType.Interactable, SubType: ShowerSubType } => new FurnitureShower(record),
        var item => new FurnitureInteractableFactory().GetFurnitureInteractable(record, item) ?? new Furniture(record),
    };

    internal FurnitureConfig? Row => userFurniture.Row;

    public override long GetGlobalId() => userFurniture.unitId;
    public override int GetBuildingId() => userFurniture.furnitureId;
    public override int GetItemId() => userFurniture.itemId;
    public override BuildingBaseType GetBuildingBaseType() => BuildingBaseType.Furniture;
    public override float GetSelectAniOffPosSize() => 0.05f;

    public Dictionary<int, int> GetFunctionNeedItems()
    {
        var id = Row?.InteractPara ?? 0;
        var interaction = InteractFurnitureParaConfig.GetConfig(id);
        if (interaction == null) LogUtils.Error($"the table InteractFurniturePara has no row {id}, which the furniture of item {GetItemId()} needs");
        return ItemCounts.Parse(interaction?.Consume).GroupBy(need => need.Key).ToDictionary(same => same.Key, same => same.Sum(need => need.Value));
    }

    public void UpdateFurniture(UserFurniture newFurniture)
    {
        var data = userFurniture;
        if (data.itemId != newFurniture.itemId) EventConstants.MESSAGE_FURNITURE_UPDATE_FINISHED.Send();
        var (work, hp, held) = (data.Work, data.hp, (data.tmpX, data.tmpZ, data.tmpRotation));
        var moved = (data.x, data.z, data.rotation) != (newFurniture.x, newFurniture.z, newFurniture.rotation);
        data.Update(newFurniture);
        RememberConfirmed();
        RefreshShape();
        // If only something else has changed, such as the finished planks, furniture that the player is dragging stays in his hand.
        if (!moved) (data.tmpX, data.tmpZ, data.tmpRotation) = held;
        ApplyPlace();
        if (data.hp != hp) BuildingHud.ShowHp(this);
        if (IsWorkbench && data.Work != work) OnWorkChanged();
        CheckState();
        if (data.hp != hp) UpdateWorkState();
    }

    void RememberConfirmed() => (LastItemId, LastX, LastZ, LastRotation) = (userFurniture.itemId, userFurniture.x, userFurniture.z, userFurniture.rotation);

    /// <summary>Updates the shape that stops walkers. New furniture has none yet, and some ruins can be walked over.</summary>
    internal void RefreshShape()
    {
        if (IsNewFurniture()) return;
        CollisionManager.Instance.RemoveStaticElement((uint)GetBuildingId());
        if (IsSolid) CollisionManager.Instance.AddStaticElement((uint)GetBuildingId(), this);
    }

    public override void RemoveFromMap()
    {
        base.RemoveFromMap();
        RemoveTimer();
        CollisionManager.Instance.RemoveStaticElement((uint)GetBuildingId());
    }
}
