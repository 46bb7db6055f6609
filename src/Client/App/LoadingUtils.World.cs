namespace Mox.Utils;

// Builds the world map for the loading scripts. The map doesn't show the hero; his object is kept for the next place.
public static partial class LoadingUtils
{
    public static void CreateWorld()
    {
        if (Data.LivingHero(Data.myId) == null)
        {
            CreateHero();
            MoxMain.DetachHero();
        }
        var map = WorldMapMgr.Instance;
        List<WorldCity> cities = [.. LastingCities(map), .. TimedCities(map)];
        foreach (var city in cities) map.AddCity(city);

        // If the player comes from a place that has no city on the map, the map opens at his home.
        var lookAt = cities.FindLast(city => city.raidId == Data.LastRaidId) ?? cities.Find(city => city.raidId == RaidConfig.Home);
        new SceneObject("Manager").AddComponent<InputManager>();
        Data.gameViewManager?.SetGameViewByRaid(0, false);
        Data.cameraManager?.InitViewTarget(lookAt?.cityTransform, true);
        Data.cameraManager?.InitOnceTarget(lookAt?.cityTransform);
        Data.cameraManager?.SetCameraParamsByRaid(Data.CurrentRaidId);
        map.RegisterGestureEvents();
    }

    public static void CreateWorldHud() => WorldMapMgr.Instance.CreateWorldHud();

    static IEnumerable<WorldCity> LastingCities(WorldMapMgr map)
    {
        foreach (var city in WorldMapConfig.All)
        {
            if (RaidConfig.GetConfig(city.RaidId) is not { } raid) continue;
            if (Data.IsReviewPkg && !raid.IsOpen) continue;
            var owner = raid.Id == RaidConfig.Home ? Data.myId : map.GetNeoghborPlayerId(raid.Id);
            // An empty neighbouring plot is left off the map, since the server lets nobody enter it.
            if (owner == 0 && (raid.Id == RaidConfig.neighbor1 || raid.Id == RaidConfig.neighbor2)) continue;
            yield return new WorldCity(raid.Id, owner == 0 ? CITY_TYPE.CITY_TYPE_RAID : CITY_TYPE.CITY_TYPE_PLAYER, PlaceOf(raid), owner);
        }
    }

    static IEnumerable<WorldCity> TimedCities(WorldMapMgr map)
    {
        foreach (var timed in map.worldTimingRaidList)
            if (RaidConfig.GetConfig((uint)timed.raidId) is { } raid)
                yield return new WorldCity(raid.Id, CITY_TYPE.CITY_TYPE_TIMING, PlaceOf(raid), timingRaid: timed);
    }

    static Vector3 PlaceOf(RaidConfig raid) => raid.PosNew is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;
}
