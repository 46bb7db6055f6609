namespace Mox.World;

public enum CITY_TYPE
{
    CITY_TYPE_PLAYER = 1,
    CITY_TYPE_RAID = 2,
    /// <summary>A place that is only open for a while.</summary>
    CITY_TYPE_TIMING = 3,
}

/// <summary>A place on the world map. Scripts and the client find it by its name.</summary>
public sealed class WorldCity
{
    const string ClosedText = "1001833";
    const float FrameGap = 0.1f, FrameTurn = 45;

    readonly TimingRaid? firstOpening;
    readonly ModelMark _raidSelectObj, _raidPickBodyLightObj;

    public Transform? cityTransform;

    /// <param name="position">The position of the city, unless the raid's row names cells of the map's grid.</param>
    public WorldCity(uint raidId, CITY_TYPE cityType, Vector3 position, ulong playerId = 0, TimingRaid? timingRaid = null)
    {
        this.raidId = raidId;
        this.cityType = cityType;
        this.playerId = playerId;
        firstOpening = timingRaid;
        _raidSelectObj = new ModelMark(BundleConsts.WORLD_SELECT_BUNDLE_PATH, "World_select", () => Node,
            frame => frame.Object.GetComponent<FurnitureSelectAni>()?.Init(FrameGap, new Vector3(0, FrameTurn, 0)));
        _raidPickBodyLightObj = new ModelMark(BundleConsts.WORLD_PICK_BODY_LIGHT_BUNDLE_PATH, "World_Pick_Body_Light",
            () => Node, _ => { });

        var number = cityType == CITY_TYPE.CITY_TYPE_PLAYER ? playerId : raidId;
        cityTransform = new SceneObject($"{cityType}_{number}", Data.WorldCityLayer.Transform).Transform;
        cityTransform.Position = GetPosTempMethod(position);
        CoroutineMgr.Instance.StartCoroutine(LoadModel());
        if (PickBodyMgr.Instance.GetPickBodyDataByRaidId((int)raidId) != null) ShowPickBodyLightEffect();
    }

    public uint raidId { get; }
    public CITY_TYPE cityType { get; }
    public ulong playerId { get; }
    public string Name => Node?.Name ?? "error";

    /// <summary>The city's object; null after it has been destroyed.</summary>
    internal Transform? Node => cityTransform.OrNull();
    internal bool IsMyHome => cityType == CITY_TYPE.CITY_TYPE_PLAYER && playerId == Data.myId;
    internal bool IsPvp => Row?.RaidType == (uint)RaidType.Pvp;

    /// <summary>When the place opens and closes; null if it is always open. The server may announce the next opening at any time.</summary>
    TimingRaid? _timingRaid => firstOpening == null ? null : WorldMapMgr.Instance.worldTimingRaidList.Find(raid => raid.raidId == firstOpening.raidId) ?? firstOpening;

    RaidConfig? Row => RaidConfig.GetConfig(raidId);
    static int Now => (int)Data.GetClientSeconds();

    /// <summary>The centre of the raid's cells if they are on the map, or else the given position.</summary>
    Vector3 GetPosTempMethod(Vector3 fallback) =>
        Row is { } raid && WorldMapUtils.TryReadCell(raid.GridPos, out var x, out var z)
        && WorldMapUtils.IsGridInMap(x, z, (int)raid.Length, (int)raid.Width)
            ? WorldMapUtils.GetWorldPosByGrid(x, z, (int)raid.Length, (int)raid.Width, fallback.Y)
            : fallback;

    IEnumerator LoadModel()
    {
        if (Row is not { } raid) yield break;
        // All players' homes look the same, both here and from inside.
        var look = playerId is 0 or SharedUserInfo.Mara ? raid : RaidConfig.GetConfig(RaidConfig.Home) ?? raid;
        var path = string.Format(CultureInfo.InvariantCulture, BundleConsts.WORLD_BUNDLE_PATH_FORMATTER, look.Mod);
        var load = ResourceMgr.Instance.Load<SceneObject>(path);
        yield return load;
        if (Node == null || load.Resource is not SceneObject template) yield break;
        var model = template.Clone(Node);
        model.Transform.LocalPosition = Vector3.Zero;
        model.Transform.LocalEulerAngles = new Vector3(0, raid.Rotation % 360, 0);
        model.SetActive(true);
        if (model.GetComponent<BoxCollider>() is null) yield break;
        // When the player taps, the map only finds objects on the layer Furniture.
        model.Tag = "Furniture";
        model.Layer = LayerConstants.Furniture;
    }

    /// <summary>Called once a second. Tells scripts how much time is left.</summary>
    public void OnTick()
    {
        if (_timingRaid != null) WorldMapMgr.Hud("OnTickWorldHud", Name, TimeUntil(_timingRaid.end));
        else if (cityType == CITY_TYPE.CITY_TYPE_RAID && IsPvp) TickRaidTimer();
    }

    void TickRaidTimer()
    {
        var map = WorldMapMgr.Instance;
        if (map.GetRaidTimer((int)raidId) is { } timer && TimeUntil(timer.end) is { } left)
        {
            WorldMapMgr.Hud("UpdatePVPRaidTime", Name, $"{timer.para1}/{Row!.Weight}", left);
            return;
        }
        map.DestroyRaidTimer((int)raidId);
        WorldMapMgr.Hud("UpdatePVPRaidTime", Name, null, null);
    }

    /// <summary>The time left until the end, as text; null if it has passed.</summary>
    static string? TimeUntil(int end) => end - Now is > 0 and var left ? TimeUtils.GetTimeDesc(left) : null;

    /// <summary>Whether the place is open. If it has closed, the player is told so.</summary>
    public bool CanEnter()
    {
        if (_timingRaid == null || Now < _timingRaid.end) return true;
        GuiUtils.ShowNotice(ClosedText);
        return false;
    }

    internal bool IsChosen => _raidSelectObj.IsWanted;
    public void ShowSelectObj() => _raidSelectObj.Show();
    public void HideSelectObj() => _raidSelectObj.Hide();
    internal void ShowPickBodyLightEffect() => _raidPickBodyLightObj.Show();
    public void HidePickBodyLightEffect() => _raidPickBodyLightObj.Hide();

    public void DestroyCity()
    {
        if (Node is not { } node) return;
        WorldMapMgr.Hud("RemoveWorldHud", Name);
        node.Object.Destroy();
        cityTransform = null;
    }
}
