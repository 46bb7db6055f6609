namespace Mox.Manager;

/// <summary>The player's vehicles by their numbers, each with its fuel, its fuel cell and its pack.</summary>
public sealed class VehicleManager : Singleton<VehicleManager>
{
    const string Owner = nameof(VehicleManager);

    /// <summary>The number for a vehicle's pack in requests about stored items.</summary>
    const int OfVehicle = 8;

    /// <summary>The vehicle that the player has with him on the world map; 0 for none, and always 0 elsewhere.</summary>
    public int MyCurrentVehicleDBId;

    readonly Dictionary<int, UserVehicle> _userVehicleDic = [];
    readonly Dictionary<int, PackItem?> _bowlItemDic = [];
    readonly Dictionary<int, List<PackItem>> _packItemDic = [];

    public VehicleManager() => PlayerChange.Clears(() =>
    {
        _userVehicleDic.Clear();
        _bowlItemDic.Clear();
        _packItemDic.Clear();
        MyCurrentVehicleDBId = 0;
    });

    public void UpdateUserVehicle(UserVehicle? vehicle)
    {
        if (vehicle == null) return;
        var old = GetVehicleByDBId(vehicle.id);
        if (vehicle.actorId < 0 && old?.actorId > 0) vehicle.actorId = old.actorId;
        _userVehicleDic[vehicle.id] = vehicle;
        if (old == null || old.bowl != vehicle.bowl)
        {
            UpdateBowl(vehicle.id, vehicle.bowl);
            EventConstants.MESSAGE_MOTOR_BAG_RESET_OIL_CELL.Send();
        }
        if (old == null || old.pack != vehicle.pack)
        {
            TimeManager.Instance?.StartRoutine(DelayUpdatePack(vehicle.id, vehicle.pack));
            EventConstants.MESSAGE_MOTOR_BAG_RESET_CELL.Send();
        }
        if (old?.gasoline == vehicle.gasoline) return;
        EventConstants.MESSAGE_REFRESH_MOTOR_INFO.Send();
        HeroMgr.Instance.UpdateHAndTHUD();
    }

    public void UpdateBowl(int dbId, string? bowl) => _bowlItemDic[dbId] = ItemText.Cell(bowl, Owner);
    public void UpdatePack(int dbId, string? pack) => _packItemDic[dbId] = ItemText.Parse(pack, Owner);

    /// <summary>Reads the pack once the player's equipment is known, since the pack may contain some of it.</summary>
    public IEnumerator DelayUpdatePack(int dbId, string? pack)
    {
        while (!EquipmentMgr.Instance.isEquipInited) yield return null;
        UpdatePack(dbId, pack);
    }

    public UserVehicle? GetVehicleByDBId(int dbId) => _userVehicleDic.GetValueOrDefault(dbId);
    public PackItem? GetBowlItemByDBId(int dbId) => _bowlItemDic.GetValueOrDefault(dbId);
    public List<PackItem>? GetPackItemsByDBId(int dbId) => _packItemDic.GetValueOrDefault(dbId);
    public ulong GetMasterUidByDBId(int dbId) => (ulong)(GetVehicleByDBId(dbId)?.masterUid ?? 0);
    public int GetVehicleOilByDBId(int dbId) => GetVehicleByDBId(dbId)?.gasoline ?? 0;
    public int GetVehicleMaxOilByDBId(int dbId) => (int)GameConfig.MaxMotorFuel;
    /// <summary>The vehicle that the player can ride across the map, because he has it with him or both are at home; 0 for none.</summary>
    public int VehicleForMarch => MyCurrentVehicleDBId == 0 && WorldMapMgr.Instance.IsAtHome ? _userVehicleDic.Keys.FirstOrDefault() : MyCurrentVehicleDBId;

    /// <summary>
    /// Whether the map offers a ride. It does even if the tank is empty, so that the player sees what is missing, but not to a newcomer who has never left home or
    /// refuelled.
    /// </summary>
    public bool OffersRide => VehicleForMarch > 0
        && (GetVehicleOilByDBId(VehicleForMarch) > 0 || Data.myPlayerInfo.InfoRaid.RaidChapterTracks.Exists(chapter => chapter.RaidChapterId > 0));

    public bool CanWorldShowMotor() => MyCurrentVehicleDBId > 0;

    /// <summary>The number of the vehicle that the unit belongs to; 0 for none.</summary>
    public int GetUniqueIdByUid(ulong uid) => _userVehicleDic.Values.FirstOrDefault(vehicle => (ulong)vehicle.actorId == uid)?.id ?? 0;

    internal bool IsMine(ulong unit) => GetMasterUidByDBId(GetUniqueIdByUid(unit)) is not 0 and var master && master == Data.myId;

    /// <summary>The fuel of the vehicle that the unit is riding; null if it isn't riding one of the player's.</summary>
    internal int? FuelUnder(BaseUnit? rider) => rider?.MountUnit is { } mount ? GetVehicleByDBId(GetUniqueIdByUid(mount.Pid))?.gasoline : null;

    /// <summary>Asks the server to fill the vehicle's tank from its fuel cell.</summary>
    public void SendUseOilMessage(int dbId)
    {
        if (dbId > 0) Data.SendData(new UseItemReq { itemSource = dbId, optType = OfVehicle }, ClientRequestId.USE_ITEM);
    }
}
