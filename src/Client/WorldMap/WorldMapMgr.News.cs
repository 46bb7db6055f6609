using common;

namespace Mox.Manager;

// What the server tells about the world, in any scene: neighbours, vehicles, places that are open for some time, the next zombie attack.
public sealed partial class WorldMapMgr
{
    readonly Dictionary<uint, SharedUserInfo> neighborDataDic = [];
    readonly List<int> ownVehicleIdList = [];
    readonly Dictionary<int, common.Timer> _raidTimingDic = [];

    public List<TimingRaid> worldTimingRaidList = [];

    /// <summary>Zombies have reached the home.</summary>
    public bool HomeEnemyArrived;
    /// <summary>When the next ones come, in server seconds, and how many.</summary>
    public int HomeEnemyNextTime, HomeEnemyNextCount;

    /// <summary>Replaces all neighbours. Each is bound to a raid; of two with the same raid the first stays.</summary>
    public void AddNeighbor(List<SharedUserInfo> neighbors)
    {
        neighborDataDic.Clear();
        foreach (var neighbor in neighbors) neighborDataDic.TryAdd((uint)neighbor.bindRaidId, neighbor);
    }

    public bool IsRaidNeighbor(uint raidId) => neighborDataDic.ContainsKey(raidId);
    public ulong GetNeoghborPlayerId(uint raidId) => (ulong)(neighborDataDic.GetValueOrDefault(raidId)?.uid ?? 0);
    public string GetNeighborName(uint raidId) => neighborDataDic.GetValueOrDefault(raidId)?.name ?? "";

    /// <summary>Where a player's home stands on the map; null when that doesn't show it.</summary>
    internal Transform? HomeOf(long player)
    {
        foreach (var (raid, neighbor) in neighborDataDic)
            if (neighbor.uid == player) return GetWorldCityById((int)raid)?.Node;
        return null;
    }

    public bool IsInNeighborHome() => IsRaidNeighbor(Data.CurrentRaidId);

    public void RefreshOwnVehicleList(List<int> vehicles)
    {
        ownVehicleIdList.Clear();
        foreach (var id in vehicles)
            if (!ownVehicleIdList.Contains(id)) ownVehicleIdList.Add(id);
    }

    public bool CheckOwnVehicle(int vehicleId) => ownVehicleIdList.Contains(vehicleId);

    /// <summary>The old list is emptied, for the scripts that still hold it.</summary>
    public void HandleWorldInfoPush(List<TimingRaid> raids)
    {
        LogUtils.Debug("HandleWorldInfoPush");
        worldTimingRaidList.Clear();
        worldTimingRaidList = raids;
    }

    /// <summary>Timers of other raids stay.</summary>
    public void HandleRaidTimingList(List<common.Timer> timers)
    {
        foreach (var timer in timers) _raidTimingDic[timer.id] = timer;
    }

    public common.Timer? GetRaidTimer(int raidId) => _raidTimingDic.GetValueOrDefault(raidId);
    public void DestroyRaidTimer(int raidId) => _raidTimingDic.Remove(raidId);
}
