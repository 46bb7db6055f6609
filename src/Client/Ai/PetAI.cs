using Mox.Build;

namespace Mox.AI;

/// <summary>A pet follows its master. Only the player's own one, while it has leave at home, keeps near its house.</summary>
public sealed class PetAI : BaseMoveAI
{
    const float houseDistance = 2;
    const uint House = 5; // a type of furniture

    readonly EnemyConfig enemyCfg;
    BuildingBase? petHouse;

    public PetAI(BaseUnit self, EnemyConfig enemyCfg) : base(self)
    {
        this.enemyCfg = enemyCfg;
        SetMaster();
    }

    /// <summary>Asked again until he is there.</summary>
    public void SetMaster()
    {
        if (Target is { IsDestroy: false }) return;
        var master = Self switch
        {
            EnemyUnit enemy => enemy.PetMasterPid,
            PetUnit => (ulong)(PetMgr.Instance.GetPet(Self.Pid)?.uid ?? 0),
            _ => 0ul,
        };
        Target = GameDataMgr.Instance.GetPlayerUnit(master);
    }

    public bool CheckIsFollowMaster() =>
        GameDataMgr.Instance.CurrentRaidId != RaidConfig.Home
        || Self is not PetUnit
        || PetMgr.Instance.GetPet(Self.Pid) is not { } pet
        || (ulong)pet.uid != GameDataMgr.Instance.myId
        || (PET_STATE)pet.state is not (PET_STATE.Idle or PET_STATE.Tasking);

    public bool CheckOutOfMasterRange()
    {
        SetMaster();
        return Target is { IsDead: false } master && Vector3.Distance(Self.LocalPosition, master.LocalPosition) > enemyCfg.FollowDistance;
    }

    public void MoveToMaster() { if (Target is { IsDead: false } master) MoveTo(master.LocalPosition, enemyCfg.RunSpeed); }

    public bool CheckOutOfHouseRange() => FindHouse() is { } house && Vector3.Distance(Self.LocalPosition, house.Position) > houseDistance;
    public void MoveToHouse() { if (FindHouse() is { } house) MoveTo(house.Position, enemyCfg.RunSpeed); }

    /// <summary>The first one in the home; another when that has been taken away.</summary>
    Transform? FindHouse()
    {
        if (petHouse?.GetBuildingGO() is { } known) return known.Transform;
        foreach (var placed in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
            if (ItemConfig.GetConfig((uint)placed.GetItemId()) is { Categry: ItemCategryConstants.ItemCategry_3, Type: House })
                return (petHouse = placed).GetBuildingGO()?.Transform;
        return null;
    }
}
