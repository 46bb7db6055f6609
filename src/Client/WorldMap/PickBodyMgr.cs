namespace Mox.Manager;

/// <summary>When the player's body can be fetched from a raid, in seconds since 1970.</summary>
public sealed class PickBodyData(int raidId, int startTime, int endTime)
{
    public int raidId = raidId, startTime = startTime, endTime = endTime;
}

/// <summary>Shows the player where he has died and left his things: for a while, there is a light and a countdown on the map, and a sign at his home.</summary>
public sealed class PickBodyMgr : Singleton<PickBodyMgr>
{
    public const string PICK_BODY_TICK = "PICK_BODY_TICK";

    /// <summary>Whether the server has enabled these marks. Until then, none of them appears or disappears.</summary>
    public bool SwitchPickBody;

    readonly Dictionary<int, PickBodyData> pickBodyInfoDic = [];
    readonly Ticker ticker;

    public PickBodyMgr()
    {
        ticker = new(PICK_BODY_TICK, EventConstants.PICK_BODY_TICK, OnTick);
        PlayerChange.Clears(() =>
        {
            pickBodyInfoDic.Clear();
            ticker.Stop();
        });
    }

    /// <summary>The place where the player will lose his things first; null if he has nothing to fetch.</summary>
    internal PickBodyData? MostUrgent => pickBodyInfoDic.Count == 0 ? null : pickBodyInfoDic.Values.MinBy(window => window.endTime);
    public int GetPickBodyDataCount() => pickBodyInfoDic.Count;
    public PickBodyData? GetPickBodyDataByRaidId(int raidId) => pickBodyInfoDic.GetValueOrDefault(raidId);

    /// <summary>Stores when the body can be fetched from each raid, as the server says. Raids that are already known keep their times.</summary>
    public void SyncPickBodyInfoResponse(List<TimingRaid>? raids)
    {
        if (raids is not { Count: > 0 } || !SwitchPickBody) return;
        foreach (var raid in raids) pickBodyInfoDic.TryAdd(raid.raidId, new(raid.raidId, raid.start, raid.end));
        ticker.Start();
    }

    public void OnTick(Message message)
    {
        var now = Data.GetClientSeconds();
        var windows = pickBodyInfoDic.Values.ToArray();
        foreach (var window in windows.Where(window => now < window.endTime))
        {
            ShowTime(window.raidId, TimeUtils.GetTimeDesc(window.endTime - (int)now));
            EventConstants.MESSAGE_PICK_BODY_COUNT_DOWN.Send(window.raidId);
        }
        foreach (var window in windows.Where(window => now >= window.endTime)) StopPickBodyInfo(window.raidId);
    }

    public void StopPickBodyInfo(int raidId)
    {
        if (!SwitchPickBody || !pickBodyInfoDic.ContainsKey(raidId)) return;
        ShowTime(raidId, null);
        CityInSight(raidId)?.HidePickBodyLightEffect();
        EventConstants.MESSAGE_PICK_BODY_DELETE.Send(raidId);
        pickBodyInfoDic.Remove(raidId);
        if (pickBodyInfoDic.Count > 0) return;
        ticker.Stop();
        if (RaidUtils.CheckInHomeRaid(Data.CurrentRaidId)) GatherMgr.Instance.RemoveHomePickBodyGather();
    }

    static World.WorldCity? CityInSight(int raidId) => RaidUtils.CheckInWorldRaid(Data.CurrentRaidId) ? WorldMapMgr.Instance.GetWorldCityById(raidId) : null;

    static void ShowTime(int raidId, string? left)
    {
        if (CityInSight(raidId) is { } city) WorldMapMgr.Hud("OnPickBodyWorldHudTick", city.Name, left);
    }
}
