namespace Mox.Engine;

// How each kind of unit is created. If a unit's row is missing, an error is logged and the unit is left out; the other units in the same message
// still appear.
public partial class MapUnitsManager
{
    /// <summary>Creates and registers a unit. The models load a little later, one unit after another.</summary>
    public void CreateBattleUnit(RaidBattleUnit data)
    {
        if (data.Type == EntityType.Player && data.Id == Data.myId || !HasUnit(data.Type))
        {
            EventConstants.ADD_MAP_UNIT.Send();
            return;
        }
        if (Build(data) is not { } unit) return;
        if (unit is PetUnit) Data.AddPlayerPet(data.Id, unit);
        else Data.AddPlayerUnit(data.Id, unit);
        // Dead units don't block anyone's way.
        if (unit.IsDead) CollisionManager.Instance.RemoveMoveUnit(data.Id);
        if (unit is EnemyUnit enemy) Introduce(enemy);
        InitScript(unit);
        Data.CreateUnitDelay.Show(unit, _ => Show(unit));
        if (unit is not VehicleUnit || VehicleManager.Instance.IsMine(data.Id)) EventConstants.ADD_MAP_UNIT.Send(unit);
    }

    static bool HasUnit(EntityType type) => type is EntityType.Player or EntityType.Robot or EntityType.Enemy or EntityType.Pet
        or EntityType.Npc or EntityType.Vehicle or EntityType.Trap;

    static BaseUnit? Build(RaidBattleUnit data)
    {
        var (id, type) = (data.Id, data.SubType);
        var hero = HeroMgr.Instance.OtherUserHeroes.GetValueOrDefault(id);
        switch (data.Type)
        {
            case EntityType.Player:
                var player = Record(data, hero?.name ?? "player");
                return new PlayerUnit(player, hero, new PlayerUnitStateMachine(id)) { MountPid = data.VehicleRelatedId, IsDead = IsFallen(data) };
            case EntityType.Robot:
                // A stranger without a name of his own is called by the name of his kind, in the player's language.
                var name = hero?.name is { Length: > 0 } own ? own : EnemyConfig.GetConfig(type) is { } kind ? LanguageString.GetLang(kind.Name) : "robot";
                return new RobotUnit(Record(data, name), hero, new RobotUnitStateMachine(id));
            case EntityType.Enemy when Rows.Found(EnemyConfig.GetConfig(type), type) is { } row:
                var enemy = Record(data, LanguageString.GetLang(row.Name ?? ""), row.GeneralModelId, (uint)row.Level);
                return new EnemyUnit(enemy, new EnemyUnitStateMachine(id), data.MasterUnitId);
            case EntityType.Pet when Rows.Found(EnemyConfig.GetConfig(type), type) is { } row:
                var known = PetMgr.Instance.GetPet(id);
                // The first pet has the name of its kind, since no player has named it.
                var given = type == PetMgr.TempPetEnemyCfgId ? null : known?.name;
                var pet = Record(data, given ?? LanguageString.GetLang(row.Name ?? ""), row.GeneralModelId, level: 1);
                pet.hunger = known?.hunger ?? 0;
                return new PetUnit(pet, new PetUnitStateMachine(id));
            case EntityType.Npc when Rows.Found(NormalNpcConfig.GetConfig(data.ConfigId), data.ConfigId) is { } row:
                return new NpcUnit(Record(data, "Npc", row.ModelId), new NPCUnitStateMachine(id));
            case EntityType.Vehicle when Rows.Found(VehicleConfig.GetConfig(type), type) is { } row:
                var vehicle = Record(data, "Vehicle", row.ModelId);
                return new VehicleUnit(vehicle, new VehicleUnitStateMachine(id)) { MasterMountPid = data.VehicleRelatedId, Owner = data.MasterUnitId };
            case EntityType.Trap when Rows.Found(TrapConfig.GetConfig(type), type) is { } row:
                return new TrapUnit(Record(data, LanguageString.GetLang(row.Name), row.GeneralModelId), new UnitStateMachine(id)) { TrapEndTime = data.EndTrapTime };
            default: return null;
        }
    }

    static ClientUnitData Record(RaidBattleUnit data, string name, uint modelId = 0, uint level = 0)
    {
        var record = new ClientUnitData(data.Id, name) { ModelId = modelId, Level = level };
        record.SetBattleData(data);
        return record;
    }

    /// <summary>Called when the language has changed. Names given by players stay.</summary>
    internal void TranslateNames()
    {
        foreach (var unit in unitList.OfType<BaseUnit>())
        {
            if (IsNamedByPlayer(unit)) continue;
            unit.ClientData.Name = LanguageString.Say(unit.ClientData.Name ?? "");
            unit.TellHud("RefreshName");
        }
    }

    static bool IsNamedByPlayer(BaseUnit unit) => unit switch
    {
        RobotUnit stranger => stranger.userHeroData is { name.Length: > 0 },
        PetUnit pet => pet.ClientData.SubType != PetMgr.TempPetEnemyCfgId,
        _ => unit is PlayerUnit,
    };

    static void InitScript(BaseUnit unit)
    {
        if (unit.luaBaseUnit is { } table) LuaUtils.CallLuaFunctionWithSelf("Init", table);
    }

    static void Introduce(EnemyUnit enemy)
    {
        if (enemy.IsMinion && enemy.ClientData.OwnerId == Data.myId) Data.myMinionUnit.Add(enemy);
        if (enemy.isBoss && Data.BossViewManager is { } view) LuaUtils.CallLuaFunction("SetBoss", view, enemy.Pid);
    }

    /// <summary>Gives the unit its model and name plate, unless it left the scene while waiting for its turn.</summary>
    static void Show(BaseUnit unit)
    {
        if (unit.IsDestroy || !unit.PlayerObj.Alive()) return;
        if (unit is PlayerUnit player)
        {
            ShowHero(player);
            return;
        }
        if (unit is EnemyUnit { isBoss: false }) Hud("CreateEnemy", unit);
        unit.LoadModel(unit.ClientData.ModelId, true);
        if (unit is PetUnit) Hud("CreatePet", unit);
    }

    static void ShowHero(PlayerUnit player)
    {
        if (player.userHeroData is not { } hero) return;
        player.ClientData.job = (uint)hero.heroId;
        player.NormalModelId = Rows.Found(JobConfig.GetConfig(player.ClientData.job), player.ClientData.job)?.ModelId ?? 0;
        // The hero may have changed his shape before he came into view.
        if (!player.ClientData.ModelChanged) player.ClientData.ModelId = player.NormalModelId;
        player.LoadModel(player.ClientData.ModelId, true);
        Hud(player is RobotUnit ? "CreateRobot" : "CreateOtherPlayer", player);
    }

    static void Hud(string function, BaseUnit unit) => GuiMgr.Instance.CallLuaUIMgrParamFunction("hudPanel", function, [unit]);
}
