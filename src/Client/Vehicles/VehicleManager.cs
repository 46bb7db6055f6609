using System.Collections;
using System.Linq;
using common;
using Mox.Network;
using request;

namespace Mox.Manager;

/// <summary>The player's own vehicles by their database ids, each with its fuel, its fuel cell and its pack.</summary>
public sealed class VehicleManager : Singleton<VehicleManager>
{
    const string Owner = nameof(VehicleManager);

    /// <summary>Tells the server that a request's store is a vehicle.</summary>
    const int OfVehicle = 8;

    /// <summary>The one that is with him on the world map; 0 for none, and anywhere else.</summary>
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

    /// <summary>A pack may name pieces of equipment, so it waits until those are known.</summary>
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
    public bool CanWorldShowMotor() => MyCurrentVehicleDBId > 0;

    /// <summary>The database id of the vehicle with that unit, or 0.</summary>
    public int GetUniqueIdByUid(ulong uid) => _userVehicleDic.Values.FirstOrDefault(vehicle => (ulong)vehicle.actorId == uid)?.id ?? 0;

    internal bool IsMine(ulong unit) => GetMasterUidByDBId(GetUniqueIdByUid(unit)) is not 0 and var master && master == GameDataMgr.Instance.myId;

    /// <summary>The fuel of what that unit rides; null on foot, and on a vehicle that is not known.</summary>
    internal int? FuelUnder(BaseUnit? rider) => rider?.MountUnit is { } mount ? GetVehicleByDBId(GetUniqueIdByUid(mount.Pid))?.gasoline : null;

    /// <summary>Pours from the fuel cell into the tank.</summary>
    public void SendUseOilMessage(int dbId)
    {
        if (dbId > 0) GameDataMgr.Instance.SendData(new UseItemReq { itemSource = dbId, optType = OfVehicle }, ClientRequestId.USE_ITEM);
    }
}
