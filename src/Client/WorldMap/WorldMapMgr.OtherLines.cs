using response;

namespace Mox.Manager;

// Other players' marches, and the dead on their way to the player's home.
public sealed partial class WorldMapMgr
{
    const int Day = 86400;

    /// <summary>A march leads from a raid or to one; that raid and the player are its key.</summary>
    readonly Dictionary<(int Raid, long Player), WorldMoveResp> _otherWorldMoveLineDataDic = [];
    readonly Dictionary<(int Raid, long Player), OtherWorldMoveLine> _otherWorldMoveLineDic = [];
    ZombieWorldMoveLine? _zombieWorldMoveLine;

    public void HandleOtherWorldMoveLinePush(List<WorldMoveResp> marches)
    {
        var now = Data.GetClientSeconds();
        foreach (var march in marches)
            if (now < march.endTime) _otherWorldMoveLineDataDic[(march.fromRaidId != 0 ? march.fromRaidId : march.toRaidId, march.uid)] = march;
        if (_worldCityMap.Count > 0) InitAllOtherWorldMoveLine();
    }

    public void InitAllOtherWorldMoveLine()
    {
        ClearOtherWorldMoveLineDic(false);
        foreach (var (key, march) in _otherWorldMoveLineDataDic)
        {
            if (march.fromRaidId == 0 == (march.toRaidId == 0)) LogUtils.Error("起始点只能有一个为0，且另一个必须不为0！！！");
            else if (march.uid != 0 && march.endTime > Data.GetClientSeconds()) InitOtherWorldLine(key, march);
        }
    }

    void InitOtherWorldLine((int Raid, long Player) key, WorldMoveResp march)
    {
        var go = NewLine($"otherWorldMoveLine-{key.Raid}-{key.Player}");
        var line = march.toRaidType == 2 ? go.AddComponent<OtherWorldMoveLineWalk>() : go.AddComponent<OtherWorldMoveLine>();
        line.lineType = march.toRaidType switch { 1 => WorldMoveLineType.OtherWorldMoveLineTypeRun, 2 => WorldMoveLineType.OtherWorldMoveLineTypeWalk, _ => WorldMoveLineType.OtherWorldMoveLineTypeMotor };
        (line.startTs, line.endTs, line.fromRaidId, line.toRaidId) = (march.startTime, march.endTime, march.fromRaidId, march.toRaidId);
        (line.playerId, line.playerName, line.playerLevel) = (march.uid, march.uname, march.ulevel);
        var place = 1;
        foreach (var other in _otherWorldMoveLineDic.Keys) if (other.Raid == key.Raid) place++;
        if (line.InitData(place)) _otherWorldMoveLineDic[key] = line;
        else go.Destroy();
    }

    public void DestroyOtherWorldMoveLine(int raid, long playerId, bool isContainData)
    {
        if (_otherWorldMoveLineDic.Remove((raid, playerId), out var line) && line.Alive()) line.Object.DestroyNow();
        if (isContainData) _otherWorldMoveLineDataDic.Remove((raid, playerId));
    }

    void ClearOtherWorldMoveLineDic(bool isContainData)
    {
        // At once: a line that is drawn anew would lose its widget to the end of the old one.
        foreach (var line in _otherWorldMoveLineDic.Values) if (line.Alive()) line.Object.DestroyNow();
        _otherWorldMoveLineDic.Clear();
        if (isContainData) _otherWorldMoveLineDataDic.Clear();
    }

    /// <summary>They need the whole day before the attack.</summary>
    void InitWorldZombieLine()
    {
        DestroyWorldZombieMoveLine();
        if ((int)Data.GetClientSeconds() >= HomeEnemyNextTime) return;
        var line = _zombieWorldMoveLine = NewLine("24Hzombiecoming").AddComponent<ZombieWorldMoveLine>();
        line.lineType = WorldMoveLineType.WorldMoveLineTypeZombie;
        (line.startTs, line.endTs) = (HomeEnemyNextTime - Day, HomeEnemyNextTime);
        (line.startPos, line.endPos) = (Above(Place(GameConfig.ZombieComingStart)), Above(GetMyHomePos() + Place(GameConfig.ZombieComingEnd)));
        line.InitData();
        for (var id = PushConfig.ZOMBIECOMING1; id <= PushConfig.ZOMBIECOMING5; id++)
            PushMgr.Instance.Replace(id, HomeEnemyNextTime + (double)(id - PushConfig.ZOMBIECOMING1) * Day);

        static Vector3 Place(float[] p) => new(p[0], p[1], p[2]);
    }

    public void DestroyWorldZombieMoveLine()
    {
        if (_zombieWorldMoveLine.Alive())
        {
            Hud("RefreshZombieComing", false, null, null);
            _zombieWorldMoveLine.Object.DestroyNow();
        }
        _zombieWorldMoveLine = null;
    }
}
