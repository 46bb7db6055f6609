namespace Mox.Manager;

// The marches of other players, and the enemies on their way to the player's home.
public sealed partial class WorldMapMgr
{
    const int Day = 86400;

    /// <summary>The marches by raid and player. Each leads either from a raid or to one.</summary>
    readonly OrderedDictionary<(int Raid, long Player), WorldMoveResp> _otherWorldMoveLineDataDic = [];
    readonly Dictionary<(int Raid, long Player), OtherWorldMoveLine> _otherWorldMoveLineDic = [];
    ZombieWorldMoveLine? _zombieWorldMoveLine;

    public void HandleOtherWorldMoveLinePush(List<WorldMoveResp> marches)
    {
        var now = Data.GetClientSeconds();
        foreach (var march in marches)
        {
            var raid = march.fromRaidId != 0 ? march.fromRaidId : march.toRaidId;
            if (now < march.endTime) _otherWorldMoveLineDataDic[(raid, march.uid)] = march;
        }
        // If the cities don't exist yet, CreateWorldHud draws the marches later.
        if (_worldCityMap.Count > 0) InitAllOtherWorldMoveLine();
    }

    public void InitAllOtherWorldMoveLine()
    {
        ClearOtherWorldMoveLineDic(false);
        foreach (var (key, march) in _otherWorldMoveLineDataDic)
        {
            if ((march.fromRaidId == 0) == (march.toRaidId == 0))
                LogUtils.Error($"the march of player {march.uid} needs either a fromRaidId or a toRaidId, not {march.fromRaidId} and {march.toRaidId}");
            else if (march.uid != 0 && march.endTime > Data.GetClientSeconds()) InitOtherWorldLine(key.Raid, key.Player);
        }
    }

    void InitOtherWorldLine(int raid, long playerId)
    {
        if (!_otherWorldMoveLineDataDic.TryGetValue((raid, playerId), out var march)) return;
        var line = NewLine<OtherWorldMoveLine, OtherWorldMoveLineWalk>($"otherWorldMoveLine-{raid}-{playerId}", march,
            WorldMoveLineType.OtherWorldMoveLineTypeRun, WorldMoveLineType.OtherWorldMoveLineTypeWalk, WorldMoveLineType.OtherWorldMoveLineTypeMotor);
        (line.playerId, line.playerName, line.playerLevel, line.otherEndRaidId) = (march.uid, march.uname, march.ulevel, march.otherEndRaidId);
        if (line.InitData(_otherWorldMoveLineDic.Keys.Count(key => key.Raid == raid) + 1)) _otherWorldMoveLineDic[(raid, playerId)] = line;
        else line.Remove();
    }

    /// <param name="isContainData">Whether to forget the march as well, so that it isn't drawn again.</param>
    public void DestroyOtherWorldMoveLine(int raid, long playerId, bool isContainData)
    {
        if (_otherWorldMoveLineDic.Remove((raid, playerId), out var line)) line.OrNull()?.Remove();
        if (isContainData) _otherWorldMoveLineDataDic.Remove((raid, playerId));
    }

    void ClearOtherWorldMoveLineDic(bool isContainData)
    {
        foreach (var line in _otherWorldMoveLineDic.Values) line.OrNull()?.Remove();
        _otherWorldMoveLineDic.Clear();
        if (isContainData) _otherWorldMoveLineDataDic.Clear();
    }

    /// <summary>Shows the enemies who are on their way. They set out a day before their attack.</summary>
    void InitWorldZombieLine()
    {
        DestroyWorldZombieMoveLine();
        if ((int)Data.GetClientSeconds() >= HomeEnemyNextTime) return;
        var line = _zombieWorldMoveLine = NewLineObject("24Hzombiecoming").AddComponent<ZombieWorldMoveLine>();
        line.lineType = WorldMoveLineType.WorldMoveLineTypeZombie;
        line.startTs = HomeEnemyNextTime - Day;
        line.endTs = HomeEnemyNextTime;
        line.startPos = Above(new Vector3(GameConfig.ZombieComingStart));
        line.endPos = Above(GetMyHomePos() + new Vector3(GameConfig.ZombieComingEnd));
        line.InitData();
    }

    public void DestroyWorldZombieMoveLine()
    {
        Hud("RefreshZombieComing", false, null, null);
        _zombieWorldMoveLine.OrNull()?.Remove();
        _zombieWorldMoveLine = null;
    }
}
