namespace Mox.Utils;

// The world map, for the loading scripts. It shows no hero; his object waits for the next place.
public static partial class LoadingUtils
{
    public static void CreateWorld()
    {
        if (Data.myPlayerUnit == null)
        {
            CreateHero();
            MoxMain.DetachHero();
        }
        var map = WorldMapMgr.Instance;
        for (var row = 0; row < WorldMapConfig.count; row++)
        {
            if (RaidConfig.GetConfig(WorldMapConfig.GetConfigByIndex(row).RaidId) is not { } raid || Data.IsReviewPkg && !raid.IsOpen) continue;
            var owner = raid.Id == RaidConfig.Home ? Data.myId : map.GetNeoghborPlayerId(raid.Id);
            // Nobody lives there yet.
            if (owner == 0 && (raid.Id == RaidConfig.neighbor1 || raid.Id == RaidConfig.neighbor2)) continue;
            map.AddCity(new WorldCity(raid.Id, owner == 0 ? CITY_TYPE.CITY_TYPE_RAID : CITY_TYPE.CITY_TYPE_PLAYER, PlaceOf(raid), owner));
        }
        foreach (var window in map.worldTimingRaidList)
            if (RaidConfig.GetConfig((uint)window.raidId) is { } raid)
                map.AddCity(new WorldCity(raid.Id, CITY_TYPE.CITY_TYPE_TIMING, PlaceOf(raid), timingRaid: window));

        // Who stands at no city of this map looks at his home.
        var place = (map.GetWorldCityById((int)Data.LastRaidId) ?? map.GetWorldCityById((int)RaidConfig.Home))?.cityTransform;
        Data.gameViewManager?.SetGameViewByRaid(0, false);
        Data.cameraManager?.InitViewTarget(place, true);
        Data.cameraManager?.InitOnceTarget(place);
        Data.cameraManager?.SetCameraParamsByRaid(Data.CurrentRaidId);
        map.RegisterGestureEvents();
    }

    static Vector3 PlaceOf(RaidConfig raid) => raid.PosNew is [var x, var y, var z, ..] ? new Vector3(x, y, z) : Vector3.Zero;

    public static void CreateWorldHud() => WorldMapMgr.Instance.CreateWorldHud();
}
