using common;
using Mox.GUI;

namespace Mox.Manager;

/// <summary>
/// The world map: its cities, where the player stands among them, and what the server tells about the wide land.
/// The map's interface belongs to the scripts; they hang their widgets on the nodes that they are told.
/// </summary>
public sealed partial class WorldMapMgr : Singleton<WorldMapMgr>
{
    const string WORLD_MAP_TICK = "WORLD_MAP_TICK";

    /// <summary>In the order in which they were added.</summary>
    readonly OrderedDictionary<string, WorldCity> _worldCityMap = [];

    static GameDataMgr Data => GameDataMgr.Instance;

    internal static void Hud(string function, params object?[] args) => GuiMgr.Instance.CallLuaUIMgrParamFunction("worldHudPanel", function, args);

    /// <summary>Of two with one name the first stays.</summary>
    public void AddCity(WorldCity city) => _worldCityMap.TryAdd(city.Name, city);

    public WorldCity? GetWorldCity(string? name) => string.IsNullOrEmpty(name) ? null : _worldCityMap.GetValueOrDefault(name);
    public WorldCity? GetWorldCityById(int raidId) => Find(city => city.raidId == raidId);
    public WorldCity? GetClanRaid() => Find(city => city.raidId == GameConfig.ClanRaidId);

    WorldCity? Find(Predicate<WorldCity> fits)
    {
        foreach (var city in _worldCityMap.Values) if (fits(city)) return city;
        return null;
    }

    WorldCity? MyHome => Find(city => city.IsMyHome && city.cityTransform.Alive());

    /// <summary>Where the player stands on the map.</summary>
    WorldCity? Current =>
        Data.LastRaidId is var at && (at == 0 || at == RaidConfig.Home) ? MyHome : Find(city => city.raidId == at && !city.IsMyHome && city.cityTransform.Alive());

    /// <summary>The zero vector when there is none.</summary>
    public Vector3 GetMyHomePos() => MyHome?.cityTransform?.Position ?? default;

    public string GetCurrentCityName()
    {
        if (Current is { } city) return city.Name;
        LogUtils.Error("GetCurrentCityName is null");
        return "";
    }

    /// <summary>A place that is open for some time only may have closed, which the player is told.</summary>
    public bool CheckCanEnter(uint raidId) => raidId != 0 && Find(city => city.raidId == raidId) is { } city && city.CanEnter();

    public bool IsInClanRaid() => CheckIsClanRaid(Data.CurrentRaidId);
    public bool CheckIsClanRaid(uint raidId) => raidId == GameConfig.ClanRaidId;

    public void UpdateAllRaidShow() { foreach (var name in _worldCityMap.Keys) Hud("UpdateWorldHud", name); }

    /// <summary>The scene and its cities stand: labels, lines, and the tick that keeps them up to date.</summary>
    public void CreateWorldHud()
    {
        foreach (var (name, city) in _worldCityMap)
        {
            Hud("AddWorldHud", name);
            if (city.raidId == RaidConfig.Home && city.cityTransform.Alive()) Hud("RefreshZombieHome", HomeEnemyArrived, city.cityTransform);
            if (city.raidId == GameConfig.WorldGuideRaidId) ShowGuideTipOnce(city);
        }
        InitWorldLines();
        InitWorldZombieLine();
        InitAllOtherWorldMoveLine();
        // TODO LoginActMgr.CreateLoginActMoveLine
        if (TimeManager.Instance is { } timers && timers.SearchTimerByName(WORLD_MAP_TICK) == null)
            timers.RegisterTimer(WORLD_MAP_TICK, WORLD_MAP_TICK, 1, 0, true, EventConstants.WORLD_TICK, EventConstants.BC_NONE);
    }

    static void ShowGuideTipOnce(WorldCity city)
    {
        var key = $"NewerGuideWorldMapTip_{Data.myId}";
        if (Prefs.GetInt(key) != 0) return;
        Prefs.SetInt(key, 1);
        Prefs.Save();
        if (city.cityTransform.Alive()) Hud("RefreshGuideTip", city.cityTransform);
    }

    void OnWorldTick(Message message)
    {
        foreach (var city in _worldCityMap.Values) city.OnTick();
        // The view may have been turned or zoomed by something else than a finger.
        UpdateArrow();
        // TODO LoginActMgr.CanShowLine: UpdateSevenDayCountDown, and Update7DayArrow
    }

    /// <summary>What belongs to the map's scene goes; what the server told about the land stays.</summary>
    public void OnSwitchScene()
    {
        RemoveGestureEvents();
        showGuide = false;
        if (TimeManager.Instance is { } timers && timers.SearchTimerByName(WORLD_MAP_TICK) != null) timers.UnregisterTimer(WORLD_MAP_TICK);
        DestroyWorldMoveLine(true);
        DestroyWorldZombieMoveLine();
        ClearOtherWorldMoveLineDic(true);
        _raidTimingDic.Clear();
        foreach (var city in _worldCityMap.Values) city.DestroyCity();
        _worldCityMap.Clear();
        (Data._worldCityLayer, Data._worldLineLayer) = (null, null);
    }
}
