using Mox.Manager;

namespace Mox.Build;

/// <summary>Something that a hit can break.</summary>
public interface IDestructibleUnit
{
    DestructibleUnitType GetDestructibleUnitType();
}

/// <summary>Whether an object is being placed for the first time, stands, or has been picked up again.</summary>
public enum FURNITURE_PLACE_STATE { PLACEING_NEW, PLACED, PLACEING_OLD_1 }

/// <summary>
/// Anything that the player places at home: pieces of the house, furniture, blueprints. It owns its model in the scene. What each
/// kind knows of itself comes from its record; this class only has neutral answers.
/// </summary>
public partial class BuildingBase : IDestructibleUnit
{
    protected BUILDING_STATE _buildingState;
    /// <summary>
    /// Where the object was before the last request to move it; zero for none. Pieces of the house keep their confirmed place instead.
    /// </summary>
    protected Vector3 _saveDateBak;

    readonly int bagsAtFirst = Game.PlayerItemManager.Instance.BagsReceived;

    /// <summary>
    /// While the server is being asked to place a new object, the client has taken its item out of the bag. Once the server has sent the bag anew,
    /// that holds the truth, and nothing must be put back.
    /// </summary>
    private protected bool IsStillBorrowed => bagsAtFirst == Game.PlayerItemManager.Instance.BagsReceived;

    public BUILDING_STATE BuildingState => _buildingState;

    /// <summary>The object's number among all units and objects of the scene; 0 until the server has given it one.</summary>
    public virtual long GetGlobalId() => 0;
    public virtual int GetBuildingId() => 0;
    public virtual int GetItemId() => 0;
    public virtual int GetHp() => 0;
    public virtual int GetHpMax() => 1;
    public virtual BuildingBaseType GetBuildingBaseType() => BuildingBaseType.None;
    public virtual DestructibleUnitType GetDestructibleUnitType() => DestructibleUnitType.BuildingUnit;
    /// <summary>What a repair costs: item ids with counts. Null when there is nothing to repair.</summary>
    public virtual Dictionary<int, int>? GetRepairNeedItems() => null;
    public virtual float GetOpCircleDiameter() => 1;
    public virtual float GetSelectAniOffPosSize() => 0;
    public virtual float GetMiniMapRotationY() => 0;

    public virtual void CreateBuildingObj() { }
    public virtual void CheckState() { }
    public virtual void PlayChoosedAnim() { }
    public virtual void DoFunction() { }
    public virtual void OnAttack(float damage, ulong attackerUId) { }

    /// <summary>Called when the server has placed a new object, or has accepted another place for an old one.</summary>
    public virtual void AfterBuildSucess() => _saveDateBak = Vector3.Zero;
    public virtual void AfterPlacedSucess() => _saveDateBak = Vector3.Zero;

    public bool NeedRepair() => GetHp() < GetHpMax();

    /// <summary>Whether the object is whole enough to be used.</summary>
    public bool CanWork() => GeneralRow is { } row && GetHp() >= GetHpMax() * row.StopWorkingPercent;

    private protected ItemConfig? Item => ItemConfig.GetConfig((uint)GetItemId());
    /// <summary>The table row that pieces of the house and furniture have alike.</summary>
    internal GeneralBuildingConfig? GeneralRow => Item is { } item ? GeneralBuildingConfig.GetConfig(item.RelatedId) : null;

    /// <summary>Takes the object off the scene. It can be shown again later.</summary>
    public virtual void RemoveFromMap()
    {
        FurnitureAndBuildingMgr.Instance.Remove(GetGlobalId());
        ShowNoModel();
    }
}
