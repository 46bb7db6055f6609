namespace Mox.Build;

/// <summary>
/// A floor, wall, door or fence of the home. A new one exists only in this client until the server has placed it.
/// The record holds the place that was last confirmed or asked for. While the player drags the piece, it is shown elsewhere.
/// </summary>
public partial class Building : BuildingBase
{
    public readonly PlayerBuilding GetBuildingData;

    /// <summary>Item and place as the server last confirmed them. Blueprints count the piece by these.</summary>
    public int LastItemId, LastX, LastZ, LastSide;

    /// <summary>What the next level costs: item ids with counts. Empty at the highest level.</summary>
    public IReadOnlyList<KeyValuePair<int, int>> levelUpNeedItems = [];

    public Building(PlayerBuilding record)
    {
        GetBuildingData = record;
        RememberConfirmed();
        ShowRecordedPlace();
        if (IsNew) CreateBuildingObj();
    }

    /// <summary>Makes the piece of the kind that its item says; null when the tables have no such piece.</summary>
    internal static Building? Of(PlayerBuilding record) =>
        ItemConfig.GetConfig((uint)record.itemId) is { } item && BuildingConfig.GetConfig(item.RelatedId) != null ? (BUILDING_TYPE)item.Type switch
        {
            BUILDING_TYPE.FLOOR => new BuildingFloor(record),
            BUILDING_TYPE.WALL => new BuildingWall(record),
            BUILDING_TYPE.DOOR => new BuildingDoor(record),
            BUILDING_TYPE.FENCE => new BuildingFence(record),
            _ => null,
        } : null;

    protected BUILDING_SIDE Side => (BUILDING_SIDE)GetBuildingData.side;

    protected BuildingConfig? Row => Item is { } item ? BuildingConfig.GetConfig(item.RelatedId) : null;
    /// <summary>The item that the piece becomes by an upgrade; 0 at the highest level.</summary>
    internal int NextItemId => (int)(Row?.NextLevelId ?? 0);

    public override long GetGlobalId() => GetBuildingData.unitId;
    public override int GetBuildingId() => GetBuildingData.buildingId;
    public override int GetItemId() => GetBuildingData.itemId;
    public override BuildingBaseType GetBuildingBaseType() => BuildingBaseType.Building;
    public override float GetSelectAniOffPosSize() => 0.1f;
    public float objRange => Row?.ObjRange ?? 1;
    public BUILDING_TYPE GetBuildingType() => Item is { } item ? (BUILDING_TYPE)item.Type : BUILDING_TYPE.FLOOR;

    /// <summary>Whether the record belongs to this piece. The server may have given the number of a removed piece to a new one of another kind.</summary>
    internal bool IsMeantBy(PlayerBuilding record) => record.buildingId == GetBuildingId() && ItemConfig.GetConfig((uint)record.itemId)?.Type == Item?.Type;

    public bool CanOpt() => !IsNew && NeedRepair();

    public void RefreshLevelUpNeedItems() =>
        levelUpNeedItems = Row is { NextLevelId: > 0 } row ? ItemCounts.Parse(row.UpgradeStuff) : [];

    public override void CreateBuildingObj()
    {
        RefreshLevelUpNeedItems();
        CheckState();
    }

    public void UpdateBuilding(PlayerBuilding record)
    {
        var data = GetBuildingData;
        var upgraded = record.itemId != data.itemId;
        (data.buildingId, data.unitId) = (record.buildingId, record.unitId);
        if (upgraded)
        {
            (data.itemId, data.level) = (record.itemId, record.level);
            RefreshLevelUpNeedItems();
        }
        var moved = (data.x, data.z, data.side) != (record.x, record.z, record.side);
        RecordPlace(record.x, record.z, record.side);
        RememberConfirmed();
        // If only something else has changed, such as the damage, a piece that the player is dragging stays in his hand.
        if (moved) ShowRecordedPlace();
        if (record.hp != data.hp)
        {
            data.hp = record.hp;
            EventConstants.MESSAGE_BUILDINGMENU_REFRESH_HP.Send(GetGlobalId());
            BuildingHud.ShowHp(this);
        }
        CheckState();
        // The menu was closed for the upgrade. If that brings a new model, the menu opens when the model has loaded.
        if (upgraded && hasMenu && !IsLoading) ShowOperationMenu();
    }

    void RememberConfirmed()
    {
        LastItemId = GetBuildingData.itemId;
        LastX = GetBuildingData.x;
        LastZ = GetBuildingData.z;
        LastSide = GetBuildingData.side;
    }

    public override void RemoveFromMap()
    {
        base.RemoveFromMap();
        CollisionManager.Instance.RemoveStaticElementForBuilding((uint)GetBuildingId());
    }

    public override void OnAttack(float damage, ulong attackerUId)
    {
        if (!_buildingObj.Alive() || Row is not { HurtedEffect: not 0 and var effect }) return;
        if (Data.playerUnits.GetUnit(attackerUId) is not BaseUnit attacker) return;
        EffectMgr.Instance.PlayEffectsByTransform(_buildingObj.Transform, effect, _buildingObj.Transform.Position, attacker.LocalEulerAngles, 0, 0);
    }
}
