namespace Mox.Manager;

// The player's own march. The server decides how long it takes. When he has arrived, he has to ask separately to enter the place.
public sealed partial class WorldMapMgr
{
    /// <summary>The kinds of march. Any other number means riding a vehicle.</summary>
    const int Run = 1, Walk = 2;

    /// <summary>How far above the cities the lines of marches are drawn.</summary>
    public static float MoveLineOffsetY = 2;

    WorldMoveResp? _myWorLdMoveLineData;
    WorldMoveLine? _myWorldMoveLine;

    public bool IsMarching => _myWorldMoveLine.Alive();

    internal bool IsAtHome => !IsMarching && Current?.IsMyHome == true;

    /// <summary>Sets out for a place. If players can fight each other there, it first opens a warning, whose button calls this method again.</summary>
    /// <param name="type">1 run, 2 walk, 3 ride.</param>
    public void BeginGoToRaid(string cityName, int type)
    {
        if (GetWorldCity(cityName) is not { } city || !CheckCanEnter(city.raidId)) return;
        if (city.IsPvp && !IsRaidNeighbor(city.raidId) && IsFirstTime($"worldPvpWaringPanel{city.raidId}_{Data.myId}"))
            PanelManager.CheckShow(PanelId.PVP_RAID_TIP, new object[] { cityName, type });
        // If the player clicks the place's card again while the warning is still loading, he can't have read it yet.
        else if (!PanelManager.IsLoading(PanelId.PVP_RAID_TIP)) SendMove((int)city.raidId, type);
    }

    /// <summary>Changes how the player travels the rest of the way.</summary>
    public void ChangeGoToRaid(int type)
    {
        if (_myWorldMoveLine.Alive()) SendMove(_myWorldMoveLine.toRaidId, type);
    }

    static void SendMove(int raidId, int type) =>
        Data.SendData(new WorldMoveReq { toRaidId = raidId, toRaidType = type }, ClientRequestId.SCENE_MOVE_TO_RAID);

    /// <summary>The raid that the player is marching to; -1 if there is none.</summary>
    public int GetWorldMoveTargetID() => _myWorldMoveLine.OrNull()?.toRaidId ?? -1;

    public void HandleWorldMovePush(WorldMoveResp? march)
    {
        if (march is not { startTime: > 0 }) return;
        Data.NotePast(march.startTime);
        // If the player has set out from home by vehicle, he now has it with him.
        if (march.toRaidType is not (Run or Walk)) VehicleManager.Instance.MyCurrentVehicleDBId = VehicleManager.Instance.VehicleForMarch;
        _myWorLdMoveLineData = march;
        // If the cities don't exist yet, CreateWorldHud draws the march later.
        if (_worldCityMap.Count > 0) InitWorldLines();
    }

    public void InitWorldLines()
    {
        if (_myWorLdMoveLineData is not { } march) return;
        DestroyWorldMoveLine(false);
        if (GetWorldCityById(march.fromRaidId)?.Node is not { } from || GetWorldCityById(march.toRaidId)?.Node is not { } to)
        {
            LogUtils.Error($"the journey from raid {march.fromRaidId} to raid {march.toRaidId} can't be shown, because one of them isn't on the map");
            return;
        }
        _myWorldMoveLine = NewOwnLine(march, from, to);
        _myWorldMoveLine.InitData();

        PushMgr.Instance.Replace(PushConfig.ARRIVED, march.endTime);
        if (shouldShowNext)
        {
            shouldShowNext = false;
            CoroutineMgr.Instance.StartCoroutine(showNextGuide(0.5f));
        }
        EventConstants.MESSAGE_START_MOVE_TO_RAID.Send(march.toRaidId);
    }

    static WorldMoveLine NewOwnLine(WorldMoveResp march, Transform from, Transform to)
    {
        var line = NewLine<WorldMoveLine, WorldMoveLineWalk>($"{from.Name}-{to.Name}", march,
            WorldMoveLineType.WorldMoveLineTypeRun, WorldMoveLineType.WorldMoveLineTypeWalk, WorldMoveLineType.WorldMoveLineTypeMotor);
        (line.startPos, line.endPos) = (Above(from.Position), Above(to.Position));
        (line.fromRaid, line.toRaid) = (from.Name, to.Name);
        return line;
    }

    static T NewLine<T, TWalk>(string name, WorldMoveResp march, WorldMoveLineType running, WorldMoveLineType walking, WorldMoveLineType riding)
        where T : WorldMoveLineBase, new() where TWalk : T, new()
    {
        var go = NewLineObject(name);
        var line = march.toRaidType == Walk ? go.AddComponent<TWalk>() : go.AddComponent<T>();
        line.lineType = march.toRaidType switch { Run => running, Walk => walking, _ => riding };
        (line.startTs, line.endTs) = (march.startTime, march.endTime);
        (line.fromRaidId, line.toRaidId) = (march.fromRaidId, march.toRaidId);
        return line;
    }

    static SceneObject NewLineObject(string name) => new(name, Data.WorldLineLayer.Transform);
    internal static Vector3 Above(Vector3 place) => place + new Vector3(0, MoveLineOffsetY, 0);

    /// <param name="isContainData">Whether to forget the march as well, so that it isn't drawn again.</param>
    public void DestroyWorldMoveLine(bool isContainData)
    {
        WorldMoveLine.HideWidget();
        _myWorldMoveLine.OrNull()?.Remove();
        _myWorldMoveLine = null;
        if (isContainData) _myWorLdMoveLineData = null;
    }

    /// <summary>Cancels the notification about the arrival, because the player has seen it or has gone somewhere else.</summary>
    internal static void ForgetArrival() => PushMgr.Instance.CancelNotification((int)PushConfig.ARRIVED);
}
