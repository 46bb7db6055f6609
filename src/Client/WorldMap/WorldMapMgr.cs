namespace Mox.Manager;

/// <summary>The world map: its cities, the player's position, and the server's news. Scripts attach the interface to its nodes.</summary>
public sealed partial class WorldMapMgr : Singleton<WorldMapMgr>
{
    const string WORLD_MAP_TICK = "WORLD_MAP_TICK";

    /// <summary>The cities by name, in the order in which they were added.</summary>
    readonly OrderedDictionary<string, WorldCity> _worldCityMap = [];

    /// <summary>Calls a function of the map's interface, which is a script.</summary>
    internal static void Hud(string function, params object?[] args) =>
        GuiMgr.Instance.CallLuaUIMgrParamFunction("worldHudPanel", function, args);

    /// <summary>Adds a city. If two have the same name, the first one counts.</summary>
    public void AddCity(WorldCity city) => _worldCityMap.TryAdd(city.Name, city);

    public WorldCity? GetWorldCity(string? name) => string.IsNullOrEmpty(name) ? null : _worldCityMap.GetValueOrDefault(name);
    public WorldCity? GetWorldCityById(int raidId) => Find(city => city.raidId == raidId);
    public WorldCity? GetClanRaid() => Find(city => city.raidId == GameConfig.ClanRaidId);

    WorldCity? Find(Func<WorldCity, bool> fits) => _worldCityMap.Values.FirstOrDefault(fits);
    WorldCity? MyHome => Find(city => city.IsMyHome && city.Node != null);

    WorldCity? Current => Data.LastRaidId == 0 || Data.LastRaidId == RaidConfig.Home
        ? MyHome
        : Find(city => city.raidId == Data.LastRaidId && !city.IsMyHome && city.Node != null);

    /// <summary>The position of the player's home; zero if it isn't on the map.</summary>
    public Vector3 GetMyHomePos() => MyHome?.Node?.Position ?? Vector3.Zero;
    internal Vector3 GetCurrentPos() => Current?.Node?.Position ?? Vector3.Zero;

    public string GetCurrentCityName()
    {
        if (Current is { } city) return city.Name;
        LogUtils.Error("the place where the player is isn't on the map");
        return "";
    }

    /// <summary>Whether the player can enter the raid. If it has closed, he is told so.</summary>
    public bool CheckCanEnter(uint raidId) => raidId != 0 && Find(city => city.raidId == raidId) is { } city && city.CanEnter();

    public bool IsInClanRaid() => CheckIsClanRaid(Data.CurrentRaidId);
    public bool CheckIsClanRaid(uint raidId) => raidId == GameConfig.ClanRaidId;

    public void UpdateAllRaidShow()
    {
        foreach (var name in _worldCityMap.Keys) Hud("UpdateWorldHud", name);
    }

    /// <summary>Shows the cities' names and all marches once the scene and its cities exist, and starts the timer that updates them.</summary>
    public void CreateWorldHud()
    {
        foreach (var (name, city) in _worldCityMap)
        {
            Hud("AddWorldHud", name);
            if (city.raidId == RaidConfig.Home && city.Node != null) Hud("RefreshZombieHome", HomeEnemyArrived, city.Node);
            if (city.raidId == GameConfig.WorldGuideRaidId && !HasOtherGoal(city.raidId) && IsFirstTime($"NewerGuideWorldMapTip_{Data.myId}") && city.Node != null)
                Hud("RefreshGuideTip", city.Node);
        }
        InitWorldLines();
        InitWorldZombieLine();
        InitAllOtherWorldMoveLine();
        LoginActMgr.Instance.CreateLoginActMoveLine();
        if (TimeManager.Instance is { } timers && timers.SearchTimerByName(WORLD_MAP_TICK) == null)
            timers.RegisterTimer(WORLD_MAP_TICK, WORLD_MAP_TICK, 1, 0, true, EventConstants.WORLD_TICK, EventConstants.BC_NONE);
    }

    void OnWorldTick(Message message)
    {
        foreach (var city in _worldCityMap.Values) city.OnTick();
        // The window may have been resized since the map was last moved.
        UpdateArrow();
        if (LoginActMgr.Instance.CanShowLine() && SevenDayTarget is { } cart)
        {
            Hud("UpdateSevenDayCountDown", true, cart, LoginActMgr.Instance.Countdown);
            return;
        }
        Hud("UpdateSevenDayCountDown", false, null, null);
        Hud("UpdateSevenDayArrow", false, null, null);
    }

    /// <summary>Removes everything that belongs to the map's scene. The server's news about the world stays.</summary>
    public void OnSwitchScene()
    {
        RemoveGestureEvents();
        showGuide = false;
        worldTipRaidId = 0;
        if (TimeManager.Instance is { } timers && timers.SearchTimerByName(WORLD_MAP_TICK) != null)
            timers.UnregisterTimer(WORLD_MAP_TICK);
        DestroyWorldZombieMoveLine();
        if (SevenDayTarget != null) Hud("UpdateSevenDayCountDown", false, null, null);
        ClearOtherWorldMoveLineDic(true);
        _raidTimingDic.Clear();
        foreach (var city in _worldCityMap.Values) city.DestroyCity();
        _worldCityMap.Clear();
        // The march is removed after the cities. Removing it updates all city names that are still shown, and these ask where the player is, which is an error
        // after a logout.
        DestroyWorldMoveLine(true);
        Data._worldCityLayer = Data._worldLineLayer = null;
    }
}
