namespace Mox.AI;

/// <summary>A pet follows its master. Only the player's own pet, while it is at home and off duty, stays near its house.</summary>
public sealed class PetAI : BaseMoveAI
{
    const float houseDistance = 2;
    /// <summary>A pet that falls behind by more than the first distance is moved to the second. Both are out of the player's sight.</summary>
    const float LostDistance = 20, FoundDistance = 14;
    /// <summary>In metres: the space that a resting pet needs around it, and how close to its master it may come to find that space.</summary>
    const float Room = 0.7f, Nearest = 1.4f;
    const uint PetHouseType = 5;

    readonly EnemyConfig enemyCfg;
    readonly Trail footprints = new();
    BuildingBase? petHouse;

    public PetAI(BaseUnit self, EnemyConfig enemyCfg) : base(self)
    {
        this.enemyCfg = enemyCfg;
        SetMaster();
    }

    /// <summary>Looks for the pet's master. This is repeated until he is in the scene.</summary>
    public void SetMaster()
    {
        if (Target is { IsDestroy: false }) return;
        var master = Self switch
        {
            EnemyUnit enemy => enemy.PetMasterPid,
            PetUnit => (ulong)(PetMgr.Instance.GetPet(Self.Pid)?.uid ?? 0),
            _ => 0ul,
        };
        Target = Data.GetPlayerUnit(master);
    }

    public bool CheckIsFollowMaster() => Self is not PetUnit { StaysAtHouse: true };

    public bool CheckOutOfMasterRange()
    {
        SetMaster();
        if (Target is not { IsDead: false } master) return false;
        footprints.Add(master.LocalPosition);
        // If the pet would stop with its head in a fire or a parked motorbike, it comes a little nearer.
        return Gap(master) > enemyCfg.FollowDistance || Gap(master) > Nearest && !CollisionManager.Instance.HasRoom(Self, Room);
    }

    float Gap(Unit master) => DistanceTo(master.LocalPosition);

    /// <summary>Once the pet has caught up, it runs at its master's speed, so that it doesn't have to keep stopping.</summary>
    public void MoveToMaster()
    {
        if (Target is not { IsDead: false } master) return;
        if (Gap(master) > LostDistance) ComeAfter(master);
        var keepsPace = Gap(master) < enemyCfg.FollowDistance + 1 && master.Speed > 0;
        var speed = keepsPace ? Math.Min(master.Speed, enemyCfg.RunSpeed) : enemyCfg.RunSpeed;
        MoveTo(master.LocalPosition, speed);
    }

    /// <summary>
    /// Moves a pet that is too far behind to a place nearby where its master has walked. Places indoors don't count: pets can't open doors, so it
    /// would be trapped there.
    /// </summary>
    void ComeAfter(Unit master)
    {
        var found = footprints.Oldest(place => Vector3.Distance(place, master.LocalPosition) <= FoundDistance && !IsIndoors(place));
        Self.Put(found ?? master.LocalPosition);
    }

    static bool IsIndoors(Vector3 place)
    {
        var cell = BuildingUtils.GetGridPtFromHitPt(place);
        return !BuildingManager.Instance.IsPointSideEmpty((int)cell.X, (int)cell.Z, BUILDING_SIDE.BOTTOM);
    }

    Transform? House => petHouse?.GetBuildingGO()?.Transform;

    public bool CheckOutOfHouseRange()
    {
        SetHouse();
        return House is { } house && DistanceTo(house.Position) > houseDistance;
    }

    public void MoveToHouse()
    {
        if (House is { } house) MoveTo(house.Position, enemyCfg.RunSpeed);
    }

    /// <summary>Finds the first dog house of the home, and another one if that has been removed.</summary>
    public void SetHouse()
    {
        if (House != null) return;
        foreach (var placed in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
        {
            if (placed.Item is not { Categry: ItemCategryConstants.ItemCategry_3, Type: PetHouseType }) continue;
            petHouse = placed;
            return;
        }
    }
}
