using Mox.Build;

namespace Mox.AI;

/// <summary>A pet follows its master. Only the player's own one, while it has leave at home, keeps near its house.</summary>
public sealed class PetAI : BaseMoveAI
{
    const float houseDistance = 2;
    /// <summary>Nobody sees it from so far away, or come from so far.</summary>
    const float Lost = 20, Found = 14;
    const uint House = 5; // a type of furniture

    readonly EnemyConfig enemyCfg;
    readonly Trail trail = new();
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
        if (Target is not { IsDead: false } master) return false;
        if (Gap(master) > enemyCfg.FollowDistance) return true;
        trail.Clear();
        return false;
    }

    float Gap(Unit master) => Vector3.Distance(Self.LocalPosition, master.LocalPosition);

    /// <summary>It catches up, and then keeps its master's pace, so that it needn't stop all the time.</summary>
    public void MoveToMaster()
    {
        if (Target is not { IsDead: false } master) return;
        if (Gap(master) > Lost) ComeAfter(master);
        var keepsPace = Gap(master) < enemyCfg.FollowDistance + 1 && master.Speed > 0;
        MoveTo(trail.Next(Self.LocalPosition, master.LocalPosition), keepsPace ? Math.Min(master.Speed, enemyCfg.RunSpeed) : enemyCfg.RunSpeed);
    }

    /// <summary>A house that it can't enter held it back, say. Now it comes from where he did.</summary>
    void ComeAfter(Unit master)
    {
        trail.Clear();
        Self.LocalPosition = Self.ServerSyncPosition = master.LocalPosition - master.Forward * Found;
    }

    public bool CheckOutOfHouseRange() => FindHouse() is { } house && Vector3.Distance(Self.LocalPosition, house.Position) > houseDistance;

    public void MoveToHouse()
    {
        trail.Clear();
        if (FindHouse() is { } house) MoveTo(house.Position, enemyCfg.RunSpeed);
    }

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
