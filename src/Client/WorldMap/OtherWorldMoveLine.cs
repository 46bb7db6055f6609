namespace Mox.World;

/// <summary>
/// Another player's march from or to a raid. The other end is his home, unless the server names a place. If the map doesn't show his home, a point near the
/// raid stands for it.
/// </summary>
public class OtherWorldMoveLine : WorldMoveLineBase
{
    [NotData] public long playerId;
    [NotData] public string playerName = "";
    [NotData] public int playerLevel;
    /// <summary>The raid at the other end; 0 if the server doesn't name it.</summary>
    [NotData] public int otherEndRaidId;

    int _randomPosIndex;
    object?[] notice = [];

    int Raid => fromRaidId == 0 ? toRaidId : fromRaidId;

    /// <param name="posIndex">Which of the points around the raid stands for the player's home, counted from 1.</param>
    /// <returns>False if there is no such point. The march then isn't shown.</returns>
    public bool InitData(int posIndex)
    {
        _randomPosIndex = posIndex;
        if (!CalcStartAndEndPos()) return false;
        Begin();
        OnUpdateNotice();
        return true;
    }

    bool CalcStartAndEndPos()
    {
        var map = WorldMapMgr.Instance;
        if (map.GetWorldCityById(Raid)?.Node is not { } city) return false;
        var other = map.GetWorldCityById(otherEndRaidId)?.Node ?? map.HomeOf(playerId);
        if ((other?.Position ?? PlaceAround(city.Position)) is not { } otherEnd) return false;
        startPos = WorldMapMgr.Above(fromRaidId == 0 ? otherEnd : city.Position);
        endPos = WorldMapMgr.Above(fromRaidId == 0 ? city.Position : otherEnd);
        return true;
    }

    /// <summary>
    /// The point that stands for the other player's home, on a circle around the raid with room for all players. Point 0 is this player's own home.
    /// </summary>
    Vector3? PlaceAround(Vector3 city)
    {
        if (RaidConfig.GetConfig((uint)Raid) is not { } raid || _randomPosIndex < 1 || _randomPosIndex >= raid.Weight) return null;
        var spoke = WorldMapMgr.Instance.GetMyHomePos() - city;
        var (sin, cos) = MathF.SinCos(MathF.Tau * _randomPosIndex / raid.Weight);
        return city + new Vector3(spoke.X * cos - spoke.Z * sin, spoke.Y, spoke.X * sin + spoke.Z * cos);
    }

    protected override void InitMaterialInfo() => SetMaterialInfo("World_Run_Other", size: 4, speed: 2.5f);

    protected override void OnNextSecond() => notice = [Raid, playerId, Marker, TimeLeft, playerName, playerLevel];
    protected override void OnUpdateNotice() => WorldMapMgr.Hud("UpdateOtherPlayerPos", notice);
    protected override void OnArrivingNotice() => WorldMapMgr.Instance.DestroyOtherWorldMoveLine(Raid, playerId, true);
    public override void OnDestroy() => WorldMapMgr.Hud("RemoveOtherPlayerPos", Raid, playerId);
}

public sealed class OtherWorldMoveLineWalk : OtherWorldMoveLine
{
    protected override void InitMaterialInfo() => SetMaterialInfo("World_Walk_Other", size: 2, speed: 1);
}
