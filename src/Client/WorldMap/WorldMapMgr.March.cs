using Mox.GUI;
using Mox.Network;
using request;
using response;

namespace Mox.Manager;

// The own march. The server says how long it takes; entering the place at its end is a request of its own.
public sealed partial class WorldMapMgr
{
    const uint PlayersFight = 2;

    public static float MoveLineOffsetY = 2;

    WorldMoveResp? _myWorLdMoveLineData;
    WorldMoveLine? _myWorldMoveLine;

    /// <param name="type">1 run, 2 walk, 3 ride.</param>
    public void BeginGoToRaid(string cityName, int type)
    {
        if (GetWorldCity(cityName) is not { } city || !CheckCanEnter(city.raidId)) return;
        if (RaidConfig.GetConfig(city.raidId) is { RaidType: PlayersFight } && !IsWarned(city, type)) return;
        SendMove((int)city.raidId, type);
    }

    /// <summary>The first march to a place where players fight needs a word. The warning's own button asks again, while it is still open.</summary>
    static bool IsWarned(WorldCity city, int type)
    {
        var key = $"worldPvpWaringPanel{city.raidId}_{Data.myId}";
        if (Prefs.GetInt(key) != 0) return true;
        if (PanelManager.IsPanelOpened(PanelId.PVP_RAID_TIP))
        {
            Prefs.SetInt(key, 1);
            Prefs.Save();
            return true;
        }
        PanelManager.CheckShow(PanelId.PVP_RAID_TIP, new object[] { city.Name, type });
        return false;
    }

    /// <summary>Another pace for the rest of the way.</summary>
    public void ChangeGoToRaid(int type) { if (_myWorldMoveLine.Alive()) SendMove(_myWorldMoveLine.toRaidId, type); }

    static void SendMove(int raidId, int type) =>
        Data.SendData(new WorldMoveReq { toRaidId = raidId, toRaidType = type }, ClientRequestId.SCENE_MOVE_TO_RAID);

    /// <summary>-1 for who is not on the way.</summary>
    public int GetWorldMoveTargetID() => _myWorldMoveLine.OrNull()?.toRaidId ?? -1;

    public void HandleWorldMovePush(WorldMoveResp march)
    {
        if (march.startTime <= 0) return;
        _myWorLdMoveLineData = march;
        // Without cities it waits for them.
        if (_worldCityMap.Count > 0) InitWorldLines();
    }

    public void InitWorldLines()
    {
        if (_myWorLdMoveLineData is not { } march) return;
        DestroyWorldMoveLine(false);
        if (GetWorldCityById(march.fromRaidId) is not { cityTransform: { } start } from || GetWorldCityById(march.toRaidId) is not { cityTransform: { } end } to)
        {
            LogUtils.Error("创建自己行军线时起止点WorldCity找不到！！！");
            return;
        }
        var go = NewLine($"{from.Name}-{to.Name}");
        var line = march.toRaidType == 2 ? go.AddComponent<WorldMoveLineWalk>() : go.AddComponent<WorldMoveLine>();
        line.lineType = march.toRaidType switch { 1 => WorldMoveLineType.WorldMoveLineTypeRun, 2 => WorldMoveLineType.WorldMoveLineTypeWalk, _ => WorldMoveLineType.WorldMoveLineTypeMotor };
        (line.startTs, line.endTs) = (march.startTime, march.endTime);
        (line.startPos, line.endPos) = (Above(start.Position), Above(end.Position));
        (line.fromRaidId, line.toRaidId, line.fromRaid, line.toRaid) = (march.fromRaidId, march.toRaidId, from.Name, to.Name);
        _myWorldMoveLine = line;
        line.InitData();

        var time = (int)Math.Ceiling(line.endTs - Data.GetClientSeconds());
        if (shouldShowNext)
        {
            shouldShowNext = false;
            CoroutineMgr.Instance.StartCoroutine(showNextGuide(time + 0.5f));
        }
        PushMgr.Instance.Replace(PushConfig.ARRIVED, line.endTs);
        EventConstants.MESSAGE_START_MOVE_TO_RAID.Send(line.toRaidId);
    }

    internal static SceneObject NewLine(string name) => new(name, Data.WorldLineLayer.Transform);
    internal static Vector3 Above(Vector3 place) => place + new Vector3(0, MoveLineOffsetY, 0);

    public void DestroyWorldMoveLine(bool isContainData)
    {
        if (_myWorldMoveLine.Alive())
        {
            Hud("UpdateCurrentPos", false, null, null, 0, 0);
            // At once: in what is left of the frame it would report itself once more.
            _myWorldMoveLine.Object.DestroyNow();
        }
        _myWorldMoveLine = null;
        if (isContainData) _myWorLdMoveLineData = null;
    }
}
