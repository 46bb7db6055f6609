using Mox.Manager;

namespace Mox.Build;

/// <summary>What a hit can break.</summary>
public interface IDestructibleUnit
{
    DestructibleUnitType GetDestructibleUnitType();
}

/// <summary>Being placed for the first time, standing, picked up again.</summary>
public enum FURNITURE_PLACE_STATE { PLACEING_NEW, PLACED, PLACEING_OLD_1 }

/// <summary>
/// Whatever the player places at home: pieces of the house, furniture, blueprints. It owns its model in the scene, and its
/// managers, build mode and the server's messages drive it. The kinds answer from their records; the answers here are neutral.
/// </summary>
public partial class BuildingBase : IDestructibleUnit
{
    protected BUILDING_STATE _buildingState;
    /// <summary>The place before the last request to move; zero for none. Pieces keep their confirmed place instead.</summary>
    protected Vector3 _saveDateBak;

    readonly int bagsAtFirst = Game.PlayerItemManager.Instance.BagsReceived;

    /// <summary>A new one is borrowed from the bag. Once the server has told the bag anew, there is nothing to give back.</summary>
    private protected bool IsStillBorrowed => bagsAtFirst == Game.PlayerItemManager.Instance.BagsReceived;

    public BUILDING_STATE BuildingState => _buildingState;

    /// <summary>In one row of numbers with units; 0 until the server has given one.</summary>
    public virtual long GetGlobalId() => 0;
    public virtual int GetBuildingId() => 0;
    public virtual int GetItemId() => 0;
    public virtual int GetHp() => 0;
    public virtual int GetHpMax() => 1;
    public virtual BuildingBaseType GetBuildingBaseType() => BuildingBaseType.None;
    public virtual DestructibleUnitType GetDestructibleUnitType() => DestructibleUnitType.BuildingUnit;
    /// <summary>Item id and count; null when nothing has to be repaired.</summary>
    public virtual Dictionary<int, int>? GetRepairNeedItems() => null;
    public virtual float GetOpCircleDiameter() => 1;
    public virtual float GetSelectAniOffPosSize() => 0;
    public virtual float GetMiniMapRotationY() => 0;

    public virtual void CreateBuildingObj() { }
    public virtual void CheckState() { }
    public virtual void PlayChoosedAnim() { }
    public virtual void DoFunction() { }
    public virtual void OnAttack(float damage, ulong attackerUId) { }

    /// <summary>The server has accepted a new object, or a new place.</summary>
    public virtual void AfterBuildSucess() => _saveDateBak = Vector3.Zero;
    public virtual void AfterPlacedSucess() => _saveDateBak = Vector3.Zero;

    public bool NeedRepair() => GetHp() < GetHpMax();

    /// <summary>Whether it is whole enough to be used.</summary>
    public bool CanWork() => GeneralRow is { } row && GetHp() >= GetHpMax() * row.StopWorkingPercent;

    private protected ItemConfig? Item => ItemConfig.GetConfig((uint)GetItemId());
    /// <summary>What the tables say of pieces and furniture alike.</summary>
    internal GeneralBuildingConfig? GeneralRow => Item is { } item ? GeneralBuildingConfig.GetConfig(item.RelatedId) : null;

    /// <summary>Takes the object off the scene; it may be shown again.</summary>
    public virtual void RemoveFromMap()
    {
        FurnitureAndBuildingMgr.Instance.Remove(GetGlobalId());
        ShowNoModel();
    }
}
