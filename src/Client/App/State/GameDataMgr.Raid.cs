using map;

namespace Mox.Engine;

// The scene the player is in (scenes away from home are raids), and what is remembered of the way there.
partial class GameDataMgr
{
    /// <summary>The sub type of raids that run without the server.</summary>
    const uint LocalRaid = 4;

    public uint currentRaidId, lastRaidId, raidType;
    public bool IsInPvpRaid, IsLeaveScene, isAskLeaveRaid, IsRaidCompleted, IsHasLevelUpInRaid;
    public uint LevelBeforeEnterRaid;
    public long ExpBeforeEnterRaid;
    public ulong IgnorePreRaidPid, LadderEnemyId;
    public RaidRewardInfo? raidRewardInfo;
    public S2C_sceneInfo? myPlayerSceneInfo;
    public WeatherType currentWeatherType;

    public List<uint> memPortals = [];
    public uint currentMiniGameId;
    public bool isMiniGamePassed, isAwesomeSkillReady;
    public uint startFearFactorId, lastFearFactorId;

    /// <summary>Called when the player leaves a raid; twice within a second counts once.</summary>
    public Action PlayerLeaveRaid;

    public uint LastRaidId { get => lastRaidId; set => lastRaidId = value; }

    public uint CurrentRaidId
    {
        get => currentRaidId;
        set
        {
            currentRaidId = value;
            IsInPvpRaid = RaidConfig.GetConfig(value) is { } raid && (raid.RaidType == RaidTypes.Pvp || value == GameConfig.ClanRaidId);
        }
    }

    public bool IsMiniGamePassed { get => isMiniGamePassed; set => isMiniGamePassed = value; }
    public bool IsPortalVisited(uint id) => memPortals.Contains(id);

    /// <summary>Keeps the caller's list itself.</summary>
    public void SetMemPortals(List<uint> portals) => memPortals = portals;

    void OnPlayerLeaveRaid()
    {
        var raid = RaidConfig.GetConfig(currentRaidId);
        LogUtils.Debug($"PlayerLeaveRaid raidId={raid?.Id} raidType={raid?.Type} raidSubType={raid?.SubType}");
        if (raid?.SubType == LocalRaid) LocalServer.Instance.Stop();
    }
}
