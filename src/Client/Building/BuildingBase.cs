namespace Mox.Build;

public interface IDestructibleUnit
{
    DestructibleUnitType GetDestructibleUnitType();
}

/// <summary>Whether an object is being placed for the first time, stands, or has been picked up again.</summary>
public enum FURNITURE_PLACE_STATE { PLACEING_NEW, PLACED, PLACEING_OLD_1 }

/// <summary>Anything that the player places at home: pieces of the house, furniture, blueprints. It owns its model in the scene.</summary>
public partial class BuildingBase : IDestructibleUnit
{
    protected BUILDING_STATE _buildingState;
    /// <summary>Whether the server has been asked to place this object, and hasn't answered yet.</summary>
    private protected bool isAskedFor;
    internal bool IsOnItsWay => isAskedFor;
    /// <summary>Whether the player has selected the object in build mode, which shows its frame and its menu.</summary>
    private protected bool hasMenu;

    readonly int bagsAtFirst = Game.PlayerItemManager.Instance.BagsReceived;

    /// <summary>
    /// Whether the object's item has to go back into the bag if the server refuses to place the object. The client took it out when it asked. If the server has
    /// sent the whole bag since then, the bag is already right.
    /// </summary>
    private protected bool IsStillBorrowed => bagsAtFirst == Game.PlayerItemManager.Instance.BagsReceived;

    /// <summary>Whether the player let go of the object while the server was being asked to place it.</summary>
    internal bool WasLetGo { get; private protected set; }

    public BUILDING_STATE BuildingState => _buildingState;
    /// <summary>Whether only this client knows the object, because the server hasn't given it a number yet.</summary>
    public bool IsNew => GetBuildingId() == 0;

    /// <summary>The object's number among all units and objects of the scene; 0 until the server has given it one.</summary>
    public virtual long GetGlobalId() => 0;
    public virtual int GetBuildingId() => 0;
    public virtual int GetItemId() => 0;
    public virtual BuildingBaseType GetBuildingBaseType() => BuildingBaseType.None;
    public virtual DestructibleUnitType GetDestructibleUnitType() => DestructibleUnitType.BuildingUnit;
    public float GetOpCircleDiameter() => GeneralRow?.OpCircleDiameter ?? 1;
    public virtual float GetSelectAniOffPosSize() => 0;
    public virtual float GetMiniMapRotationY() => 0;

    public virtual void CreateBuildingObj() => CheckState();
    public void PlayChoosedAnim() => Play(GeneralRow?.UpspringAction);
    public virtual void DoFunction() { }
    public virtual void OnAttack(float damage, ulong attackerUId) { }

    /// <summary>Called when the server has placed a new object, or has accepted another place for an old one.</summary>
    public virtual void AfterBuildSucess() { }
    public virtual void AfterPlacedSucess() { }

    internal ItemConfig? Item => ItemConfig.GetConfig((uint)GetItemId());
    /// <summary>The table row with the values that pieces of the house and furniture have in common.</summary>
    internal virtual GeneralBuildingConfig? GeneralRow => Item is { } item ? GeneralBuildingConfig.GetConfig(item.RelatedId) : null;

    public virtual void RemoveFromMap()
    {
        FurnitureAndBuildingMgr.Instance.Remove(GetGlobalId());
        ShowNoModel();
    }
}
