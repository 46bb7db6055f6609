using System.Collections;
using System.Globalization;
using common;
using JqClient.Constants;

namespace Mox.World;

public enum CITY_TYPE
{
    /// <summary>A player's home.</summary>
    CITY_TYPE_PLAYER = 1,
    CITY_TYPE_RAID = 2,
    /// <summary>A place that is open for some time only.</summary>
    CITY_TYPE_TIMING = 3,
}

/// <summary>A place on the world map. Its name is its key, also for the scripts.</summary>
public sealed partial class WorldCity
{
    readonly TimingRaid? _timingRaid;

    /// <summary>Gone when the scene is left.</summary>
    public Transform? cityTransform;

    public WorldCity(uint raidId, CITY_TYPE cityType, Vector3 position, ulong playerId = 0, TimingRaid? timingRaid = null)
    {
        (this.raidId, this.cityType, this.playerId, _timingRaid) = (raidId, cityType, playerId, timingRaid);
        var owner = cityType == CITY_TYPE.CITY_TYPE_PLAYER ? playerId : raidId;
        cityTransform = new SceneObject($"{cityType}_{owner}", GameDataMgr.Instance.WorldCityLayer.Transform).Transform;
        cityTransform.Position = GetPosTempMethod(position);
        CoroutineMgr.Instance.StartCoroutine(LoadModel());
        // TODO PickBodyMgr.GetPickBodyDataByRaidId: with an entry, ShowPickBodyLightEffect
    }

    public uint raidId { get; }
    public CITY_TYPE cityType { get; }
    public ulong playerId { get; }
    public string Name => cityTransform.Alive() ? cityTransform.Name : "error";
    internal bool IsMyHome => cityType == CITY_TYPE.CITY_TYPE_PLAYER && playerId == GameDataMgr.Instance.myId;

    RaidConfig? Row => RaidConfig.GetConfig(raidId);

    /// <summary>The centre of the raid's first block of cells, where that lies on the map; else the given place.</summary>
    Vector3 GetPosTempMethod(Vector3 otherwise)
    {
        if (Row is not { GridPos: { Length: > 0 } text } raid || text.Split(';')[0].Trim().Split(',') is not [var x, var z]) return otherwise;
        var (length, width) = ((int)raid.Length, (int)raid.Width);
        return int.TryParse(x, NumberStyles.Integer, CultureInfo.InvariantCulture, out var gridX) && int.TryParse(z, NumberStyles.Integer, CultureInfo.InvariantCulture, out var gridZ)
            && WorldMapUtils.IsGridInMap(gridX, gridZ, length, width) ? WorldMapUtils.GetWorldPosByGrid(gridX, gridZ, length, width, otherwise.Y) : otherwise;
    }

    IEnumerator LoadModel()
    {
        if (Row is not { } raid) yield break;
        var load = ResourceMgr.Instance.Load<SceneObject>(string.Format(CultureInfo.InvariantCulture, BundleConsts.WORLD_BUNDLE_PATH_FORMATTER, raid.Mod));
        yield return load;
        if (!cityTransform.Alive() || load.Resource is not SceneObject template) yield break;
        var model = template.Clone(cityTransform);
        (model.Transform.LocalPosition, model.Transform.LocalEulerAngles) = (Vector3.Zero, new Vector3(0, raid.Rotation % 360, 0));
        model.SetActive(true);
        // What a finger finds.
        if (model.GetComponent<BoxCollider>() is { } box) (box.Object.Tag, box.Object.Layer) = ("Furniture", LayerConstants.Furniture);
    }

    /// <summary>Once a second: tells the scripts how much time is left.</summary>
    public void OnTick()
    {
        var now = (int)GameDataMgr.Instance.GetClientSeconds();
        if (_timingRaid is { } window) WorldMapMgr.Hud("OnTickWorldHud", Name, now < window.end ? TimeUtils.GetTimeDesc(window.end - now) : null);
        else if (cityType == CITY_TYPE.CITY_TYPE_RAID && Row is { RaidType: 2 } raid)
        {
            var timer = WorldMapMgr.Instance.GetRaidTimer((int)raidId);
            if (timer != null && now < timer.end) WorldMapMgr.Hud("UpdatePVPRaidTime", Name, $"{timer.para1}/{raid.Weight}", TimeUtils.GetTimeDesc(timer.end - now));
            else
            {
                WorldMapMgr.Instance.DestroyRaidTimer((int)raidId);
                WorldMapMgr.Hud("UpdatePVPRaidTime", Name, null, null);
            }
        }
    }

    /// <summary>Says so to the player when it is too late.</summary>
    public bool CanEnter()
    {
        if (_timingRaid == null || (int)GameDataMgr.Instance.GetClientSeconds() < _timingRaid.end) return true;
        GuiUtils.ShowNotice("1001833");
        return false;
    }

    public void DestroyCity()
    {
        if (!cityTransform.Alive()) return;
        WorldMapMgr.Hud("RemoveWorldHud", Name);
        cityTransform.Object.Destroy();
        cityTransform = null;
    }
}
