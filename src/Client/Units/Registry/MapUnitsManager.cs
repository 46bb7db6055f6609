namespace Mox.Engine;

/// <summary>
/// Creates the units that the server announces, and finds them by id or row. <see cref="GameMgr.CreateMyUnit"/> creates the player's hero.
/// </summary>
public partial class MapUnitsManager : BaseMapUnitsManager
{
    public override void Clear()
    {
        foreach (var unit in unitList.ToArray()) unit.DestroyUnit(true);
        unitList.Clear();
        playerUnits.Clear();
    }

    /// <summary>Called when a unit comes into view. If the unit already exists, it is revived and moved to its new position.</summary>
    public void EnterAOI(RaidBattleUnit battleUnit, List<int>? states)
    {
        if (GetUnit(battleUnit.Id) is BaseUnit known) Refresh(known, battleUnit);
        else CreateBattleUnit(battleUnit);
        (GetUnit(battleUnit.Id) as BaseUnit)?.StateMachine.ClearStateMachine();
    }

    /// <summary>Whether this is a dead hero. He lies where he fell until he is revived, and players who arrive later have to see him there.</summary>
    static bool IsFallen(RaidBattleUnit data) => data is { Type: EntityType.Player, Hp: <= 0 };

    static void Refresh(BaseUnit unit, RaidBattleUnit data)
    {
        // The unit comes back to life, so its colliders and its death pose have to be restored too, not only the flag.
        if (unit.IsDead && data.Hp > 0) unit.State.LeaveDead(false);
        unit.IsDead = IsFallen(data);
        if (!unit.CanUseRes) return;
        unit.Put(data.Position);
        unit.Motor.FacingDirection = data.MovementDir;
        unit.LocalRotation = Angles.FromEuler(0, BaseUnitUtils.GetAngleYByDirection(data.MovementDir), 0);
        if (data.Hp <= 0 && unit.ModelCfg?.DeadAction == 0 && unit.Ragdoll is { } ragdoll && ragdoll.Ready())
            ragdoll.RagdollEnable = true;
    }

    /// <summary>The first enemy of that kind, or else an elite of it.</summary>
    public EnemyUnit? GetEnemyByCfgId(int enemyCfgId) =>
        EnemyConfig.GetConfig((uint)enemyCfgId)?.WithElites().Select(rank => Find<EnemyUnit>((int)rank.Id)).FirstOrDefault(unit => unit != null);
    public NpcUnit? GetNpcByStaticId(int StaticId) => Find<NpcUnit>(StaticId);

    T? Find<T>(int subType) where T : BaseUnit => (T?)unitList.Find(unit => unit is T && unit.baseClientData.SubType == subType);

    /// <summary>Loads an enemy's model in advance, so that later enemies appear at once.</summary>
    public void CacheEnemyModel(uint enemyId, uint modelId, BaseUnit.OnLoadComplete loadComplete)
    {
        const ulong nobody = 0xBADBADBAD;
        var data = new ClientUnitData(nobody, "PreLoadModel")
        {
            isVirtualUnit = true, ModelId = modelId, SubType = enemyId, Type = EntityType.Enemy,
        };
        var unit = new BaseUnit(data, new EnemyUnitStateMachine(nobody)) { LoadCompleteToCache = true };
        unit.OnCacheCompleteHandler += loadComplete;
        unit.LoadModel(modelId, true);
    }

    /// <summary>Creates a model to ride on. It isn't registered, and has its rider's id.</summary>
    public BaseUnit GetMountModel(uint modelId, BaseUnit.OnLoadComplete firstLoad, BaseUnit unit, uint vehicleConfigId)
    {
        var data = new ClientUnitData(unit.Pid, "Mount") { ModelId = modelId, isVirtualUnit = true, vehicleConfigId = vehicleConfigId };
        var mount = new BaseUnit(data, new UnitStateMachine(unit.Pid)) { isMountUnit = true, MasterMountUnit = unit };
        mount.OnFirstLoadCompleteHandler += firstLoad;
        unit.MountUnit = mount;
        mount.LoadModel(modelId, true);
        return mount;
    }
}
