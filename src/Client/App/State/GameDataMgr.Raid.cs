namespace Mox.Engine;

// The scene where the player is (scenes away from home are called raids), and what is remembered from the way there.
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
    /// <summary>When the server opened the hero's current place. While this stays the same, the place is as he left it.</summary>
    public long PlaceSince => myPlayerSceneInfo?.placeSince ?? 0;
    public WeatherType currentWeatherType
    {
        get;
        set
        {
            field = value;
            if (value == WeatherType.Snow) Controller.ChatBubbleController.Instance.ShowWhenSeen(ChatConfig.SNOW);
        }
    }

    public List<uint> memPortals = [];
    public uint currentMiniGameId;
    public bool isMiniGamePassed, isAwesomeSkillReady;
    public uint startFearFactorId, lastFearFactorId;

    /// <summary>Called when the player leaves a raid. A second call within a second is ignored.</summary>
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

    /// <summary>Whether other players are in the same place as the player.</summary>
    internal bool HasCompany => playerUnits.GetUnits().Exists(static unit => unit is PlayerUnit { ClientData.Type: EntityType.Player, State.IsMe: false });

    /// <summary>Whether other players are at the player's home.</summary>
    internal bool HasGuests => CurrentRaidId == RaidConfig.Home && HasCompany;

    /// <summary>Whether the player is in a place where players meet, or has guests.</summary>
    public bool IsAmongPlayers => IsInPvpRaid || HasGuests;

    public bool IsMiniGamePassed { get => isMiniGamePassed; set => isMiniGamePassed = value; }
    public bool IsPortalVisited(uint id) => memPortals.Contains(id);

    /// <summary>Sets the portals. The caller's list itself is kept, not a copy.</summary>
    public void SetMemPortals(List<uint> portals) => memPortals = portals;

    void OnPlayerLeaveRaid()
    {
        var raid = RaidConfig.GetConfig(currentRaidId);
        LogUtils.Debug($"PlayerLeaveRaid raidId={raid?.Id} raidType={raid?.Type} raidSubType={raid?.SubType}");
        if (raid?.SubType == LocalRaid) LocalServer.Instance.Stop();
    }
}
