namespace Mox.Build;

/// <summary>
/// A door of a home, which opens for its owner and, while he is there, for his guests. <see cref="CollisionManager"/> decides who may walk through.
/// </summary>
public class BuildingDoor(PlayerBuilding record) : BuildingWall(record)
{
    const string Sound = "door";
    /// <summary>How many metres behind a door the hero stops when he is sent through it.</summary>
    internal const float Step = 1;

    /// <summary>The clips that open and close the door: first the one for a hero who comes from the front, then the one for a hero from behind.</summary>
    string[] openClips = [], closeClips = [];
    float _openTriggerRadius;
    bool _isCheckOpen, _isOpenInFront;

    public bool IsOpen { get; private set; }

    protected override void OnLoadedModel()
    {
        base.OnLoadedModel();
        _isCheckOpen = IsOpen = false;
        if (BuildingManager.Householder == 0 || Row is not { IsDoor: true } row) return;
        _openTriggerRadius = row.OpenDoorRadius;
        openClips = Names(row.OpenDoorAnimation);
        closeClips = Names(row.CloseDoorAnimation);
        _isCheckOpen = _buildingState != BUILDING_STATE.BUILDING_STATE_DESTROYED;
    }

    static string[] Names(string? text) => (text ?? "").Split(';', StringSplitOptions.TrimEntries);

    /// <summary>Called after a hero's step.</summary>
    public void OnCheckDoorUpdate(BaseUnit unit)
    {
        if (!_isCheckOpen || !_animator.Alive()) return;
        var door = _buildingObj!.Transform.Position;
        if (BuildingManager.IsOwnerHere && Data.playerUnits.GetUnits().Find(hero => hero is PlayerUnit && Vector3.Distance(hero.LocalPosition, door) <= _openTriggerRadius) is BaseUnit near)
            OnOpen(near);
        else OnClose();
    }

    public void OnOpen(BaseUnit unit)
    {
        if (IsOpen) return;
        IsOpen = true;
        _isOpenInFront = IsUnitInFront(unit);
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
        if (clips.Length > 0) Play(_isOpenInFront ? clips[0] : clips[^1]);
        var audio = AudioManager.Instance;
        audio.PlayAudio(Sound, Sound, audio.OtherSoundInstance, GetBuildingGO()?.Transform, audio.AudioVolume);
    }

    /// <summary>Whether the player's hero can go through this door.</summary>
    internal bool Opens => _isCheckOpen && Data.myPlayerUnit is { } me && Walker.Of(me) is { PassesDoors: true };

    /// <summary>The place a step behind the door, as seen from the unit. A unit outside is led in, even from behind the house.</summary>
    internal Vector3 Behind(BaseUnit unit)
    {
        var door = GetPosition(GetBuildingData.x, GetBuildingData.z, Side);
        var step = (IsUnitInFront(unit) ? Step : -Step) * (Side.RunsAlongX() ? Vector3.UnitZ : -Vector3.UnitX);
        return Room.ClosesIn(door - step) && !Room.ClosesIn(unit.LocalPosition) ? door - step : door + step;
    }

    public bool IsUnitInFront(BaseUnit unit)
    {
        var door = GetPosition(GetBuildingData.x, GetBuildingData.z, Side);
        return Side.RunsAlongX() ? door.Z > unit.LocalPosition.Z : door.X < unit.LocalPosition.X;
    }
}
