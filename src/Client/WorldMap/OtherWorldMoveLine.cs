namespace Mox.World;

/// <summary>Somebody else's march between a raid and his home, which the map doesn't show: it is given a place around the raid.</summary>
public class OtherWorldMoveLine : WorldMoveLineBase
{
    /// <summary>One of the two is 0: his home.</summary>
    [NotData] public int fromRaidId, toRaidId;
    [NotData] public long playerId;
    [NotData] public string playerName = "";
    [NotData] public int playerLevel;

    int Raid => fromRaidId == 0 ? toRaidId : fromRaidId;

    protected override (string, float, float, float) Look => ("World_Run_Other", 4, 4, 2.5f);

    /// <param name="posIndex">Which of the homes around the raid is his, from 1.</param>
    /// <returns>False when there is no room for one more; then there is nothing to see.</returns>
    public bool InitData(int posIndex)
    {
        if (!CalcStartAndEndPos(posIndex)) return false;
        Begin();
        OnUpdateNotice();
        return true;
    }

    /// <summary>The own home, turned around the raid by the share of its capacity.</summary>
    bool CalcStartAndEndPos(int posIndex)
    {
        var map = WorldMapMgr.Instance;
        if (map.GetWorldCityById(Raid)?.cityTransform is not { } city || RaidConfig.GetConfig((uint)Raid) is not { } raid || posIndex >= raid.Weight) return false;
        var centre = city.Position;
        var mine = map.GetMyHomePos();
        var (sin, cos) = MathF.SinCos(posIndex * (360f / raid.Weight) * Angles.ToRadians);
        var (dx, dz) = (mine.X - centre.X, mine.Z - centre.Z);
        var home = WorldMapMgr.Above(new Vector3(centre.X + dx * cos - dz * sin, mine.Y, centre.Z + dx * sin + dz * cos));
        (startPos, endPos) = fromRaidId == 0 ? (home, WorldMapMgr.Above(centre)) : (WorldMapMgr.Above(centre), home);
        return true;
    }

    protected override void OnUpdateNotice() => WorldMapMgr.Hud("UpdateOtherPlayerPos", Raid, playerId, Marker, TimeLeft, playerName, playerLevel);
    protected override void OnArrivingNotice() => WorldMapMgr.Instance.DestroyOtherWorldMoveLine(Raid, playerId, true);
    public override void OnDestroy() => WorldMapMgr.Hud("RemoveOtherPlayerPos", Raid, playerId);
}

public sealed class OtherWorldMoveLineWalk : OtherWorldMoveLine
{
    protected override (string, float, float, float) Look => ("World_Walk_Other", 2, 2, 1);
}
