namespace Mox.Manager;

// What the server tells about the world in any scene: neighbours, vehicles, places that are open for some time, the next enemies at home.
public sealed partial class WorldMapMgr
{
    readonly Dictionary<uint, SharedUserInfo> neighborDataDic = [];
    readonly List<int> ownVehicleIdList = [];
    readonly Dictionary<int, common.Timer> _raidTimingDic = [];

    public List<TimingRaid> worldTimingRaidList = [];

    /// <summary>Whether enemies have reached the player's home.</summary>
    public bool HomeEnemyArrived;
    /// <summary>When the next enemies come, by the server's clock, and how many.</summary>
    public int HomeEnemyNextTime, HomeEnemyNextCount;

    /// <summary>Takes the news of the next enemies, and plans a notification for their attack and one for each of the next days.</summary>
    public void ExpectEnemies(bool arrived, int nextTime, int nextCount)
    {
        (HomeEnemyArrived, HomeEnemyNextTime, HomeEnemyNextCount) = (arrived, nextTime, nextCount);
        if (nextTime <= Data.GetClientSeconds()) return;
        for (var id = PushConfig.ZOMBIECOMING1; id <= PushConfig.ZOMBIECOMING5; id++)
            PushMgr.Instance.Replace(id, nextTime + (id - PushConfig.ZOMBIECOMING1) * Day);
    }

    /// <summary>Replaces all neighbours. Each belongs to a raid; of two with the same raid, the first counts.</summary>
    public void AddNeighbor(List<SharedUserInfo> neighbors)
    {
        neighborDataDic.Clear();
        foreach (var neighbor in neighbors) neighborDataDic.TryAdd((uint)neighbor.bindRaidId, neighbor);
    }

    /// <summary>The map learns new names only when it is built anew. A neighbour whom the player meets may have another one by then.</summary>
    internal void NoteName(UserHero met)
    {
        foreach (var neighbor in neighborDataDic.Values) if (neighbor.uid == met.userId) neighbor.name = met.name;
    }

    public bool IsRaidNeighbor(uint raidId) => neighborDataDic.ContainsKey(raidId);
    public ulong GetNeoghborPlayerId(uint raidId) => (ulong)(neighborDataDic.GetValueOrDefault(raidId)?.uid ?? 0);
    public string GetNeighborName(uint raidId) => neighborDataDic.GetValueOrDefault(raidId)?.name ?? "";

    /// <summary>How somebody's home is called.</summary>
    internal static string NameOfHome(string owner) => LanguageString.GetLang("1009018", [owner]);

    /// <summary>The raid that stands on this player's map for somebody's home; 0 when his map doesn't show it.</summary>
    public uint GetHomeRaid(ulong player) =>
        player == Data.myId ? RaidConfig.Home : (uint)(neighborDataDic.Values.FirstOrDefault(neighbor => (ulong)neighbor.uid == player)?.bindRaidId ?? 0);

    /// <summary>Whose home a raid of this player's map is; 0 if it is nobody's.</summary>
    public ulong GetOwnerOfHome(uint raidId) => raidId == RaidConfig.Home ? Data.myId : GetNeoghborPlayerId(raidId);

    /// <summary>Where a neighbour's home stands on the map; null when the map doesn't show it.</summary>
    internal Transform? HomeOf(long player) =>
        neighborDataDic.Values.FirstOrDefault(neighbor => neighbor.uid == player) is { } found ? GetWorldCityById(found.bindRaidId)?.Node : null;

    public bool IsInNeighborHome() => IsRaidNeighbor(Data.CurrentRaidId);

    public void RefreshOwnVehicleList(List<int> vehicles)
    {
        ownVehicleIdList.Clear();
        ownVehicleIdList.AddRange(vehicles.Distinct());
    }

    public bool CheckOwnVehicle(int vehicleId) => ownVehicleIdList.Contains(vehicleId);

    /// <summary>Replaces the list of open places. The old list is emptied first, since scripts may still hold it.</summary>
    public void HandleWorldInfoPush(List<TimingRaid> raids)
    {
        LogUtils.Debug("HandleWorldInfoPush");
        worldTimingRaidList.Clear();
        worldTimingRaidList = raids;
    }

    /// <summary>Updates the timers of these raids. Those of other raids stay. The raid where the hero is has one only when he soon has to leave it.</summary>
    public void HandleRaidTimingList(List<common.Timer> timers)
    {
        foreach (var timer in timers) _raidTimingDic[timer.id] = timer;
        if (GetRaidTimer((int)Data.CurrentRaidId) is { } own) EventConstants.MESSAGE_ROUND_ENDS.Send(own.end);
    }

    public common.Timer? GetRaidTimer(int raidId) => _raidTimingDic.GetValueOrDefault(raidId);
    public void DestroyRaidTimer(int raidId) => _raidTimingDic.Remove(raidId);
}
