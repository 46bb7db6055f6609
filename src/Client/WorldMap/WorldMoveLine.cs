namespace Mox.World;

/// <summary>The player's own march, when he runs or rides.</summary>
public class WorldMoveLine : WorldMoveLineBase
{
    /// <summary>The names of the cities where the march begins and ends.</summary>
    [NotData] public string fromRaid = "", toRaid = "";

    /// <summary>The values that are passed to scripts in every frame. They change once a second.</summary>
    protected object?[] notice = [];

    public void InitData()
    {
        Begin();
        OnInitNotice();
    }

    protected override void InitMaterialInfo() => SetMaterialInfo("World_Run", size: 4, speed: 2.5f);

    protected virtual void OnInitNotice()
    {
        WorldMapMgr.Hud("HideCurrentRaidInfo");
        OnUpdateNotice();
    }

    protected override void OnNextSecond()
    {
        var map = WorldMapMgr.Instance;
        notice = [true, Marker, TimeLeft, map.GetGotoRaidLeftEnergy(toRaid), map.GetGotoRaidLeftOil(toRaid)];
    }

    protected override void OnUpdateNotice() => WorldMapMgr.Hud("UpdateCurrentPos", notice);

    internal static void HideWidget() => WorldMapMgr.Hud("UpdateCurrentPos", false, null, null, 0, 0);

    /// <summary>The player has arrived, and can enter the place or continue.</summary>
    protected override void OnArrivingNotice()
    {
        var map = WorldMapMgr.Instance;
        HideWidget();
        Data.LastRaidId = (uint)toRaidId;
        map.UpdateAllRaidShow();
        WorldMapMgr.Hud("ChoosedOneWorldHud", toRaid);
        map.DestroyWorldMoveLine(true);
        WorldMapMgr.ForgetArrival();
        EventConstants.MESSAGE_END_MOVE_TO_RAID.Send(Data.LastRaidId);
    }
}

public sealed class WorldMoveLineWalk : WorldMoveLine
{
    protected override void InitMaterialInfo() => SetMaterialInfo("World_Walk", size: 2, speed: 1);

    /// <summary>A player who is walking can switch to running, so scripts also get the march's destination.</summary>
    protected override void OnInitNotice()
    {
        WorldMapMgr.Hud("HideCurrentRaidInfo", WorldMapMgr.Instance.GetWorldCity(toRaid)?.Node);
        OnUpdateNotice();
    }
}

/// <summary>The enemies on their way to the player's home. Their march takes a day.</summary>
public sealed class ZombieWorldMoveLine : WorldMoveLine
{
    protected override void InitMaterialInfo() => SetMaterialInfo("World_Zombie", size: 3, speed: 0.75f);

    protected override void OnInitNotice() => OnUpdateNotice();
    protected override void OnNextSecond() => notice = [true, Marker, TimeLeft];
    protected override void OnUpdateNotice() => WorldMapMgr.Hud("RefreshZombieComing", notice);

    protected override void OnArrivingNotice()
    {
        var map = WorldMapMgr.Instance;
        map.DestroyWorldZombieMoveLine();
        if (!map.HomeEnemyArrived && map.GetWorldCityById((int)RaidConfig.Home)?.Node is { } home)
            WorldMapMgr.Hud("RefreshZombieHome", true, home);
    }
}
