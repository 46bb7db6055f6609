using Mox.GUI;
using common;
using Mox.Language;

namespace Mox.Engine;

// One recipe per kind. A missing row creates nothing and is named; the units behind it in a push still come.
public partial class MapUnitsManager
{
    /// <summary>Builds and registers a unit; its model follows a little later, one unit after another.</summary>
    public void CreateBattleUnit(RaidBattleUnit data)
    {
        var unit = Build(data);
        if (unit != null)
        {
            unit.HideOnLoad = Data.occurManager.HasOccur(data.Id);
            if (unit is PetUnit) Data.AddPlayerPet(data.Id, unit);
            else Data.AddPlayerUnit(data.Id, unit);
            if (unit is EnemyUnit enemy) Introduce(enemy);
            if (unit.luaBaseUnit is { } table) LuaUtils.CallLuaFunctionWithSelf("Init", table);
            Data.CreateUnitDelay.Show(unit, u => Show((BaseUnit)u!));
        }
        // TODO VehicleManager: only the own vehicle is announced
        if (data.Type != EntityType.Vehicle) EventConstants.ADD_MAP_UNIT.Send(unit);
    }

    BaseUnit? Build(RaidBattleUnit data)
    {
        var (id, type) = (data.Id, data.SubType);
        switch (data.Type)
        {
            case EntityType.Player when id != Data.myId:
                var (player, hero) = HeroRecord(data, "player");
                return new PlayerUnit(player, hero, player.StateMachine = new PlayerUnitStateMachine(id)) { MountPid = data.VehicleRelatedId };
            case EntityType.Robot:
                var (robot, robotHero) = HeroRecord(data, "robot");
                return new RobotUnit(robot, robotHero, robot.StateMachine = new RobotUnitStateMachine(id));
            case EntityType.Enemy when Row(EnemyConfig.GetConfig(type), nameof(EnemyConfig), type) is { } row:
                var enemy = Record(data, LanguageString.GetLang(row.Name ?? ""), row.GeneralModelId, (uint)row.Level);
                return new EnemyUnit(enemy, enemy.StateMachine = new EnemyUnitStateMachine(id), data.MasterUnitId);
            case EntityType.Pet when Row(EnemyConfig.GetConfig(type), nameof(EnemyConfig), type) is { } row:
                var known = PetMgr.Instance.GetPet(id);
                var pet = Record(data, known?.name ?? LanguageString.GetLang(row.Name ?? ""), row.GeneralModelId, 1);
                pet.hunger = known?.hunger ?? 0;
                return new PetUnit(pet, pet.StateMachine = new PetUnitStateMachine(id));
            case EntityType.Npc when Row(NormalNpcConfig.GetConfig(data.ConfigId), nameof(NormalNpcConfig), data.ConfigId) is { } row:
                var npc = Record(data, "Npc", row.ModelId, 0);
                return new NpcUnit(npc, npc.StateMachine = new NPCUnitStateMachine(id));
            case EntityType.Vehicle when Row(VehicleConfig.GetConfig(type), nameof(VehicleConfig), type) is { } row:
                var vehicle = Record(data, "Vehicle", row.ModelId, 0);
                return new VehicleUnit(vehicle, vehicle.StateMachine = new VehicleUnitStateMachine(id)) { MasterMountPid = data.VehicleRelatedId };
            case EntityType.Trap when Row(TrapConfig.GetConfig(type), nameof(TrapConfig), type) is { } row:
                var trap = Record(data, "Trap", row.GeneralModelId, 0);
                return new TrapUnit(trap, trap.StateMachine = new UnitStateMachine(id)) { TrapEndTime = data.EndTrapTime };
            default: return null;
        }
    }

    static T? Row<T>(T? row, string table, uint id) where T : class
    {
        if (row == null) LogUtils.Error($"{table} not found, ID =", id);
        return row;
    }

    static ClientUnitData Record(RaidBattleUnit data, string name, uint modelId, uint level)
    {
        var record = new ClientUnitData(data.Id, name);
        record.SetBattleData(data);
        (record.ModelId, record.Level) = (modelId, level);
        return record;
    }

    static (ClientUnitData, UserHero?) HeroRecord(RaidBattleUnit data, string name)
    {
        var hero = HeroMgr.Instance.OtherUserHeroes.GetValueOrDefault(data.Id);
        return (Record(data, hero?.name ?? name, 0, 0), hero);
    }

    static void Introduce(EnemyUnit enemy)
    {
        if (enemy.IsMinion && enemy.ClientData.OwnerId == Data.myId) Data.myMinionUnit.Add(enemy);
        if (enemy.isBoss && Data.BossViewManager is { } view) LuaUtils.CallLuaFunction("SetBoss", view, enemy.Pid);
    }

    static void Show(BaseUnit unit)
    {
        if (unit.IsDestroy) return;
        switch (unit)
        {
            case PlayerUnit { userHeroData: null }: return;
            case PlayerUnit { userHeroData: { } hero } player:
                player.ClientData.job = (uint)hero.heroId;
                player.ClientData.ModelId = JobConfig.GetConfig((uint)hero.heroId)?.ModelId ?? 0;
                player.LoadModel(player.ClientData.ModelId, true);
                Hud(player is RobotUnit ? "CreateRobot" : "CreateOtherPlayer", unit);
                return;
            case EnemyUnit { isBoss: false }: Hud("CreateEnemy", unit); break;
        }
        unit.LoadModel(unit.ClientData.ModelId, true);
        if (unit is PetUnit) Hud("CreatePet", unit);
    }

    static void Hud(string function, BaseUnit unit) => GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", function, [unit]);
}
