using common;
using map;

namespace Mox.Network;

// Units that come, walk and go.
partial class ServerPushImpl
{
    const uint AnyEnemy = 10700001, AnyPet = 10700009;

    public void OnReceiveActorEnterScene(SocketConnectEventArgs e)
    {
        if (IsOnWorldMap) return;
        e.Use<S2C_actorEnterScene>(arrivals =>
        {
            foreach (var unit in arrivals.units) Enter(unit);
            PetMgr.Instance.AddFirstPet();
        });
    }

    public void OnReceiveActorLeaveScene(SocketConnectEventArgs e)
    {
        if (IsOnWorldMap) return;
        e.Use<S2C_actorLeaveScene>(departures =>
        {
            var units = GameDataMgr.Instance.playerUnits;
            foreach (var id in departures.actorIds)
            {
                if (units.GetUnit((ulong)id) is not { } unit) continue;
                HeroMgr.Instance.OtherUserHeroes.Remove(unit.Id);
                CollisionManager.Instance.RemoveMoveUnit(unit.Id);
                units.RemoveUnit(unit.Id);
                unit.DestroyUnit(true);
            }
        });
    }

    /// <summary>Elsewhere nobody but the client moves units.</summary>
    public void OnReceiveMoveAction(SocketConnectEventArgs e)
    {
        if (!GameDataMgr.Instance.IsInPvpRaid) return;
        e.Use<S2C_moveAction>(move =>
        {
            FindUnit(move.actorId)?.UpdateMoveData(move.onMove, move.x, move.y, move.angle);
        });
    }

    public void OnReceiveForceStopMove(SocketConnectEventArgs e) => e.Use<S2C_forceStopMove>(stop =>
        FindUnit(stop.actorId)?.SetPositionAndDirection(new Vector3(stop.x, 0, stop.z), stop.angle, 0, true, true, 0));

    public void OnSyncUnitState(SocketConnectEventArgs e)
    {
        if (!GameDataMgr.Instance.IsInPvpRaid) return;
        e.Use<StateSet>(set =>
        {
            if (FindUnit(set.actorId) is not { StateMachine: var states }) return;
            if (set.addOrRem == 1) states.AddCurrentStates(set.state);
            else if (set.addOrRem == 2) states.RemoveCurrentStates(set.state);
        });
    }

    static BaseUnit? FindUnit(long id) => GameDataMgr.Instance.playerUnits.GetUnit((ulong)id) as BaseUnit;

    /// <summary>A unit that makes no sense is named and left out; those behind it still come.</summary>
    static void Enter(ProtoSceneUnit unit)
    {
        var record = NetworkUtils.generateBattleUnitData(unit);
        var config = (uint)unit.configId;
        switch (record.Type)
        {
            case EntityType.Player or EntityType.Robot:
                if (!EnterHero(unit, record)) return;
                break;
            case EntityType.Enemy:
                if (!EnterEnemy(record, config, AnyEnemy)) return;
                break;
            case EntityType.Pet:
                if (record.Id == GameDataMgr.Instance.myId + (ulong)GameConfig.PetIdMinusUserId) PetMgr.Instance.WelcomeRealPet();
                if (unit.mainPet is { } pet) PetMgr.Instance.AddPet(record.Id, pet);
                if (!EnterEnemy(record, config, AnyPet)) return;
                break;
            case EntityType.Npc:
                if (NormalNpcConfig.GetConfig(config) is not { } npc)
                {
                    LogUtils.Error("NormalNpcConfig not found, ID =" + config);
                    return;
                }
                (record.Speed, record.SubType) = (npc.WalkSpeed, config);
                break;
            case EntityType.Vehicle:
                // TODO VehicleManager.UpdateUserVehicle(mainVehicle), when its master is the own hero
                if (VehicleConfig.GetConfig(config) == null)
                {
                    LogUtils.Error("VehicleConfig not found, ID =" + config);
                    return;
                }
                record.SubType = config;
                break;
            case EntityType.Trap:
                record.SubType = config;
                break;
            default: return;
        }
        GameDataMgr.Instance.playerUnits.EnterAOI(record, unit.state);
    }

    static bool EnterHero(ProtoSceneUnit unit, RaidBattleUnit record)
    {
        if (unit.mainHero is not { } hero)
        {
            LogUtils.Error($"{record.Type} {record.Id} has no hero");
            return false;
        }
        if (!HeroMgr.Instance.OtherUserHeroes.TryAdd(record.Id, hero)) LogUtils.Warn($"OtherUserHeroes already contains {record.Type} id:{record.Id}");
        record.Speed = hero.GetMoveSpeed();
        record.MaxHp = record.Type == EntityType.Player ? hero.hpMax : hero.hp;
        if (record.Type == EntityType.Robot) record.SubType = (uint)unit.configId;
        // TODO ChatBubbleController.ShowChatBubble(ChatConfig.DANGEROUS)
        if (record.Type == EntityType.Player) GuiUtils.ShowNotice("1000871", hero.name);
        return true;
    }

    static bool EnterEnemy(RaidBattleUnit record, uint config, uint substitute)
    {
        if (EnemyConfig.GetConfig(config) is { } row)
        {
            (record.Speed, record.MaxHp, record.SubType) = (row.WalkSpeed, row.Hp, config);
            return true;
        }
        LogUtils.Error("EnemyConfig not found, ID =" + config);
        return config != substitute && EnterEnemy(record, substitute, substitute);
    }
}
