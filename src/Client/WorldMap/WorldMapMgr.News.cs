namespace Mox.Manager;

// What the server reports about the world in any scene: neighbours, vehicles, places that are open for a while, the next enemies at home.
public sealed partial class WorldMapMgr
{
    readonly Dictionary<uint, SharedUserInfo> neighborDataDic = [];
    readonly List<int> ownVehicleIdList = [];
    readonly Dictionary<int, common.Timer> _raidTimingDic = [];

    public List<TimingRaid> worldTimingRaidList = [];

    /// <summary>Whether enemies have reached the player's home.</summary>
    public bool HomeEnemyArrived;
    /// <summary>When the next enemies arrive, by the server's clock, and how many.</summary>
    public int HomeEnemyNextTime, HomeEnemyNextCount;

    /// <summary>Stores the news about the next enemies, and schedules a notification for their attack and for each of the following days.</summary>
    public void ExpectEnemies(bool arrived, int nextTime, int nextCount)
    {
        (HomeEnemyArrived, HomeEnemyNextTime, HomeEnemyNextCount) = (arrived, nextTime, nextCount);
        if (nextTime <= Data.GetClientSeconds()) return;
        for (var id = PushConfig.ZOMBIECOMING1; id <= PushConfig.ZOMBIECOMING5; id++)
            PushMgr.Instance.Replace(id, nextTime + (id - PushConfig.ZOMBIECOMING1) * Day);
    }

    /// <summary>Replaces all neighbours. Each one belongs to a raid; if two have the same raid, the first one counts.</summary>
    public void AddNeighbor(List<SharedUserInfo> neighbors)
    {
        neighborDataDic.Clear();
        foreach (var neighbor in neighbors) neighborDataDic.TryAdd((uint)neighbor.bindRaidId, neighbor);
    }

    /// <summary>
    /// Updates the name of a neighbour whom the player has met, since he may have changed it. The map itself only gets new names when it is rebuilt.
    /// </summary>
    internal void NoteName(UserHero met)
    {
        foreach (var neighbor in neighborDataDic.Values) if (neighbor.uid == met.userId) neighbor.name = met.name;
    }

    public bool IsRaidNeighbor(uint raidId) => neighborDataDic.ContainsKey(raidId);
    public ulong GetNeoghborPlayerId(uint raidId) => (ulong)(neighborDataDic.GetValueOrDefault(raidId)?.uid ?? 0);
    public string GetNeighborName(uint raidId) => neighborDataDic.GetValueOrDefault(raidId)?.name ?? "";

    /// <summary>The name of somebody's home.</summary>
    internal static string NameOfHome(string owner) => LanguageString.GetLang("1009018", [owner]);

    /// <summary>The raid that stands for somebody's home on this player's map; 0 if the map doesn't show it.</summary>
    public uint GetHomeRaid(ulong player) =>
        player == Data.myId ? RaidConfig.Home : (uint)(neighborDataDic.Values.FirstOrDefault(neighbor => (ulong)neighbor.uid == player)?.bindRaidId ?? 0);

    /// <summary>The owner of the home that a raid stands for on this player's map; 0 if it isn't a home.</summary>
    public ulong GetOwnerOfHome(uint raidId) => raidId == RaidConfig.Home ? Data.myId : GetNeoghborPlayerId(raidId);

    /// <summary>The position of a neighbour's home on the map; null if the map doesn't show it.</summary>
    internal Transform? HomeOf(long player) =>
        neighborDataDic.Values.FirstOrDefault(neighbor => neighbor.uid == player) is { } found ? GetWorldCityById(found.bindRaidId)?.Node : null;

    public bool IsInNeighborHome() => IsRaidNeighbor(Data.CurrentRaidId);

    public void RefreshOwnVehicleList(List<int> vehicles)
    {
        ownVehicleIdList.Clear();
        ownVehicleIdList.AddRange(vehicles.Distinct());
    }

    public bool CheckOwnVehicle(int vehicleId) => ownVehicleIdList.Contains(vehicleId);

    /// <summary>Replaces the list of places that are open. The old list is emptied first, since scripts may still hold it.</summary>
    public void HandleWorldInfoPush(List<TimingRaid> raids)
    {
        LogUtils.Debug("HandleWorldInfoPush");
        worldTimingRaidList.Clear();
        worldTimingRaidList = raids;
    }

    /// <summary>Updates the timers of these raids, and leaves all others. The raid that the hero is in only has a timer if he has to leave it soon.</summary>
    public void HandleRaidTimingList(List<common.Timer> timers)
    {
        foreach (var timer in timers) _raidTimingDic[timer.id] = timer;
        if (GetRaidTimer((int)Data.CurrentRaidId) is { } own) EventConstants.MESSAGE_ROUND_ENDS.Send(own.end);
    }

    public common.Timer? GetRaidTimer(int raidId) => _raidTimingDic.GetValueOrDefault(raidId);
    public void DestroyRaidTimer(int raidId) => _raidTimingDic.Remove(raidId);
}
