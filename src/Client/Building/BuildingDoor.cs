using response;

namespace Mox.Build;

/// <summary>A wall that opens for whoever comes near, at home.</summary>
public class BuildingDoor(PlayerBuilding record) : BuildingWall(record)
{
    const string Sound = "door";

    string[] openClips = [], closeClips = [];
    float openTriggerRadius;
    bool isCheckOpen, isOpenInFront;

    public bool IsOpen { get; private set; }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        (isCheckOpen, IsOpen) = (false, false);
        if (!RaidUtils.CheckInHomeRaid(GameDataMgr.Instance.CurrentRaidId) || Row is not { IsDoor: true } row) return;
        openTriggerRadius = row.OpenDoorRadius;
        openClips = Names(row.OpenDoorAnimation);
        closeClips = Names(row.CloseDoorAnimation);
        isCheckOpen = _buildingState != BUILDING_STATE.BUILDING_STATE_DESTROYED;
    }

    /// <summary>Two movements: for who comes from the front, and for who comes from behind.</summary>
    static string[] Names(string? text) => (text ?? "").Split(';', StringSplitOptions.TrimEntries);

    /// <summary>After a step of somebody. The door stays open as long as anybody stands before it.</summary>
    public void OnCheckDoorUpdate(BaseUnit unit)
    {
        if (!isCheckOpen || _animator == null) return;
        if (IsNear(unit)) OnOpen(unit);
        else if (IsOpen && !GameDataMgr.Instance.playerUnits.GetUnits().Exists(u => u is PlayerUnit other && IsNear(other))) OnClose();
    }

    bool IsNear(BaseUnit unit) =>
        Vector3.DistanceSquared(unit.LocalPosition, _buildingObj!.Transform.Position) <= openTriggerRadius * openTriggerRadius;

    /// <summary>Away from who comes.</summary>
    public void OnOpen(BaseUnit unit)
    {
        if (IsOpen) return;
        IsOpen = true;
        isOpenInFront = IsUnitInFront(unit);
        Swing(openClips);
    }

    public void OnClose()
    {
        if (!IsOpen) return;
        IsOpen = false;
        Swing(closeClips);
    }

    void Swing(string[] clips)
    {
        Play(isOpenInFront ? clips[0] : clips[^1]);
        var audio = AudioManager.Instance;
        audio.PlayAudio(Sound, Sound, audio.OtherSoundInstance, _buildingObj.OrNull()?.Transform, audio.AudioVolume);
    }

    public bool IsUnitInFront(BaseUnit unit)
    {
        var (door, other) = (_buildingObj!.Transform.Position, unit.LocalPosition);
        return (BUILDING_SIDE)GetBuildingData.side is BUILDING_SIDE.LEFT or BUILDING_SIDE.RIGHT ? door.X < other.X : door.Z > other.Z;
    }
}

/// <summary>Needs no floor. One that is a gate opens as a door does.</summary>
public sealed class BuildingFence(PlayerBuilding record) : BuildingDoor(record)
{
    protected override bool Holds(int x, int z) => BuildingUtils.IsGridInMap(x, z);
    protected override string HoldFault => "发送创建栅栏消息时检测有问题！！！";

    // TODO GatherMgr.GetPointGatherResGlobalId: IsSpanned by a resource as well
}
