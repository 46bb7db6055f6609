namespace Mox.World;

/// <summary>The own march, at a run or on wheels.</summary>
public class WorldMoveLine : WorldMoveLineBase
{
    [NotData] public int fromRaidId, toRaidId;
    /// <summary>Names of the two cities.</summary>
    [NotData] public string fromRaid = "", toRaid = "";

    readonly object?[] news = [true, null, null, null, null];

    protected override (string, float, float, float) Look => ("World_Run", 4, 4, 2.5f);

    public void InitData()
    {
        Begin();
        OnInitNotice();
    }

    protected virtual void OnInitNotice()
    {
        WorldMapMgr.Hud("HideCurrentRaidInfo");
        OnUpdateNotice();
    }

    protected override void OnNextSecond()
    {
        var map = WorldMapMgr.Instance;
        (news[1], news[2], news[3], news[4]) = (Marker, TimeLeft, map.GetGotoRaidLeftEnergy(toRaid), map.GetGotoRaidLeftOil(toRaid));
    }

    protected override void OnUpdateNotice() => WorldMapMgr.Hud("UpdateCurrentPos", news);

    /// <summary>The player stands there now, and may enter or go on.</summary>
    protected override void OnArrivingNotice()
    {
        var map = WorldMapMgr.Instance;
        GameDataMgr.Instance.LastRaidId = (uint)toRaidId;
        map.UpdateAllRaidShow();
        WorldMapMgr.Hud("ChoosedOneWorldHud", toRaid);
        map.DestroyWorldMoveLine(true);
        EventConstants.MESSAGE_END_MOVE_TO_RAID.Send(GameDataMgr.Instance.LastRaidId);
    }
}

public sealed class WorldMoveLineWalk : WorldMoveLine
{
    protected override (string, float, float, float) Look => ("World_Walk", 2, 2, 1);

    /// <summary>A walk can be sped up, so the scripts learn where it leads.</summary>
    protected override void OnInitNotice()
    {
        WorldMapMgr.Hud("HideCurrentRaidInfo", WorldMapMgr.Instance.GetWorldCity(toRaid)?.cityTransform);
        OnUpdateNotice();
    }
}

/// <summary>The dead on their way to the player's home, a day long.</summary>
public sealed class ZombieWorldMoveLine : WorldMoveLineBase
{
    protected override (string, float, float, float) Look => ("World_Zombie", 3, 3, 0.75f);

    public void InitData()
    {
        Begin();
        OnUpdateNotice();
    }

    protected override void OnUpdateNotice() => WorldMapMgr.Hud("RefreshZombieComing", true, Marker, TimeLeft);

    protected override void OnArrivingNotice()
    {
        var map = WorldMapMgr.Instance;
        map.DestroyWorldZombieMoveLine();
        if (!map.HomeEnemyArrived && map.GetWorldCityById((int)RaidConfig.Home)?.cityTransform is { } home) WorldMapMgr.Hud("RefreshZombieHome", true, home);
    }
}
