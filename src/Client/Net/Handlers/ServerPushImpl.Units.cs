namespace Mox.Network;

// Handles units that appear, walk and leave.
partial class ServerPushImpl
{
    /// <summary>The rows to use for an enemy or a pet that the tables lack.</summary>
    const uint AnyEnemy = 10700001, AnyPet = 10700009;

    const int AddStates = 1, RemoveStates = 2;
    const string PlayerCameText = "1000871";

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
        if (!IsOnWorldMap) e.Use<S2C_actorLeaveScene>(departures => departures.actorIds.ForEach(Leave));
    }

    /// <summary>The server moves units only where players meet. Elsewhere the client does.</summary>
    public void OnReceiveMoveAction(SocketConnectEventArgs e)
    {
        if (!Data.IsInPvpRaid) return;
        e.Use<S2C_moveAction>(move => Registered(move.actorId)?.UpdateMoveData(move.onMove, move.x, move.y, move.angle));
    }

    public void OnReceiveForceStopMove(SocketConnectEventArgs e) => e.Use<S2C_forceStopMove>(stop =>
        Registered(stop.actorId)?.SetPositionAndDirection(new Vector3(stop.x, 0, stop.z), stop.angle, 0, true, true, 0));

    public void OnSyncUnitState(SocketConnectEventArgs e)
    {
        if (!Data.IsInPvpRaid) return;
        e.Use<StateSet>(change => Change(Data.GetPlayerUnit((ulong)change.actorId), change));
    }

    static void Change(BaseUnit? unit, StateSet change)
    {
        if (change.addOrRem == AddStates) unit?.StateMachine.AddCurrentStates(change.state);
        else if (change.addOrRem == RemoveStates) unit?.StateMachine.RemoveCurrentStates(change.state);
    }

    public void OnSyncQuarrel(SocketConnectEventArgs e) => e.Use<UnitQuarrel>(quarrel => Quarrels.Set((ulong)quarrel.actorId, quarrel.isOpen));
    public void OnSyncUnitTeam(SocketConnectEventArgs e) => e.Use<UnitTeam>(team =>
    {
        if (Registered(team.actorId) is not { } unit) return;
        unit.ClientData.TeamId = team.teamId;
        // A friend looks like a stranger until his team is known.
        if (FightManager.IsFriend(unit)) Controller.ChatBubbleController.Instance.TakeBack(ChatConfig.DANGEROUS);
    });

    /// <summary>Shows the buffs that work on another player's hero. The scripts show those of the player's own hero.</summary>
    public void OnReceiveBuffs(SocketConnectEventArgs e)
    {
        // Another server may send something else under this number.
        if (Data.ServerKnowsAdditions) e.Use<StateSet>(buffs => FightManager.ShowBuffsOfOther((ulong)buffs.actorId, buffs.state));
    }

    public void OnSyncOwnBuffs(SocketConnectEventArgs e) => e.Use<BuffList>(own => LuaUtils.CallLuaClient("ChangeBuffs", own.buffs));

    /// <summary>
    /// Finds a unit that the server knows. Unlike <see cref="GameDataMgr.GetPlayerUnit(ulong)"/>, it does not find the client's own NPCs.
    /// </summary>
    static BaseUnit? Registered(long id) => Data.playerUnits.GetUnit((ulong)id) as BaseUnit;

    static void Leave(long id)
    {
        if (Data.playerUnits.GetUnit((ulong)id) is not { } unit) return;
        HeroMgr.Instance.TakeLeave(unit.Id);
        Data.playerUnits.RemoveUnit(unit.Id);
        unit.DestroyUnit(true);
    }

    /// <summary>Adds a unit to the scene. A unit with invalid data is logged and left out, so that the others in the list still appear.</summary>
    static void Enter(ProtoSceneUnit unit)
    {
        var record = NetworkUtils.generateBattleUnitData(unit);
        record.SubType = record.Type == EntityType.Player ? 0 : record.ConfigId;
        var isSound = record.Type switch
        {
            EntityType.Player or EntityType.Robot => PrepareHero(record, unit.mainHero),
            EntityType.Enemy => PrepareCreature(record, AnyEnemy),
            EntityType.Pet => PreparePet(record, unit.mainPet),
            EntityType.Npc => PrepareNpc(record),
            EntityType.Vehicle => PrepareVehicle(record, unit.mainVehicle),
            EntityType.Trap => true,
            _ => false,
        };
        if (!isSound) return;
        Data.playerUnits.EnterAOI(record, unit.state);
        if (Registered(unit.actorId) is not { } newcomer) return;
        MoxMain.Instance.Meet(newcomer);
        if (newcomer is PlayerUnit && Foes.MayHurt(newcomer, isMeant: true)) Controller.ChatBubbleController.Instance.ShowChatBubble(ChatConfig.DANGEROUS);
    }

    static bool PrepareHero(RaidBattleUnit record, UserHero? hero)
    {
        if (hero == null)
        {
            LogUtils.Error($"{record.Type} {record.Id} has no hero");
            return false;
        }
        if (!HeroMgr.Instance.OtherUserHeroes.TryAdd(record.Id, hero))
        {
            LogUtils.Warn($"OtherUserHeroes already contains {record.Type} id:{record.Id}");
            return false;
        }
        if (record.Type == EntityType.Player) WorldMapMgr.Instance.NoteName(hero);
        record.Speed = hero.GetMoveSpeed();
        record.MaxHp = record.Type == EntityType.Player ? hero.hpMax : hero.hp;
        if (record.Type == EntityType.Player && HeroMgr.Instance.Announce(record.Id))
            GuiMgr.Instance.bubbleMsgPanel?.AddNews(Language.LanguageString.GetLang(PlayerCameText, [Label.Plain(hero.name)]), () => Data.playerUnits.GetUnit(record.Id) != null);
        return true;
    }

    static bool PreparePet(RaidBattleUnit record, UserPet? pet)
    {
        if (record.Id == Data.myId + GameConfig.PetIdMinusUserId) PetMgr.Instance.WelcomeRealPet();
        if (pet != null) PetMgr.Instance.AddPet(record.Id, pet);
        return PrepareCreature(record, AnyPet);
    }

    static bool PrepareVehicle(RaidBattleUnit record, UserVehicle? vehicle)
    {
        record.MasterUnitId = (ulong)(vehicle?.masterUid ?? 0);
        if (record.MasterUnitId == Data.myId) VehicleManager.Instance.UpdateUserVehicle(vehicle);
        return Rows.Found(VehicleConfig.GetConfig(record.SubType), record.SubType) != null;
    }

    static bool PrepareCreature(RaidBattleUnit record, uint substitute)
    {
        if ((Find(record.SubType) ?? Find(substitute)) is not { } row) return false;
        record.SubType = row.Id;
        record.Speed = row.WalkSpeed;
        record.MaxHp = row.Hp;
        return true;

        static EnemyConfig? Find(uint id) => Rows.Found(EnemyConfig.GetConfig(id), id);
    }

    static bool PrepareNpc(RaidBattleUnit record)
    {
        if (Rows.Found(NormalNpcConfig.GetConfig(record.SubType), record.SubType) is not { } row) return false;
        record.Speed = row.WalkSpeed;
        return true;
    }
}
