namespace Mox.Build;

/// <summary>
/// A door of a home. While the owner is there, it opens for every hero, and otherwise only for a guest on his way out.
/// </summary>
public class BuildingDoor(PlayerBuilding record) : BuildingWall(record)
{
    const string Sound = "door";
    /// <summary>How many metres behind a door the hero stops when he is sent through it.</summary>
    const float Step = 1;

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

    /// <summary>Whether the door keeps out the player's hero. It's then as solid as a wall.</summary>
    internal bool IsLocked { get; private set; }

    /// <summary>Called in every frame with the player's hero.</summary>
    public void OnCheckDoorUpdate(BaseUnit unit)
    {
        if (!_isCheckOpen) return;
        var isLocked = !OpensFor(unit);
        if (isLocked != IsLocked)
        {
            IsLocked = isLocked;
            CollisionManager.Instance.UpdateStaticElement((uint)GetBuildingId(), this);
        }
        if (!_animator.Alive()) return;
        // While the player drags the door elsewhere, it stays shut.
        if (!IsPosHaveChanged() && HeroAtDoor() is { } hero) OnOpen(hero);
        else OnClose();
    }

    /// <summary>A hero near the door, if it opens for him.</summary>
    BaseUnit? HeroAtDoor()
    {
        foreach (var unit in Data.playerUnits.GetUnits())
            if (unit is PlayerUnit { ClientData.Type: EntityType.Player } hero && Vector3.Distance(hero.LocalPosition, _buildingObj!.Transform.Position) <= _openTriggerRadius
                && OpensFor(hero)) return hero;
        return null;
    }

    bool OpensFor(BaseUnit hero) => BuildingManager.IsOwnerHere || IsInDoorway(hero) || LeadsOutFrom(hero.LocalPosition);

    /// <summary>Whether the hero is so close that the shut door would push him aside. One who is kept out stays farther away.</summary>
    bool IsInDoorway(BaseUnit hero)
    {
        const float Touch = 0.05f;
        var way = hero.LocalPosition - Middle;
        var (along, across) = Side.RunsAlongX() ? (way.X, way.Z) : (way.Z, way.X);
        return MathF.Abs(across) < hero.BodyRadius + Touch && MathF.Abs(along) < GameConfig.GridLength * 0.5f;
    }

    protected virtual bool LeadsOutFrom(Vector3 place) => Room.IsLeftByDoors(place);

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
    internal bool Opens => _isCheckOpen && !IsLocked;

    /// <summary>Whether the unit is so close to the door that nobody else gets past.</summary>
    internal bool IsBlockedBy(BaseUnit unit) => _isCheckOpen && BaseUnitUtils.GetXZDistance(unit.LocalPosition, Middle) < Step;

    /// <summary>The step that takes a unit from the doorway to the other side. A unit outside is led in, even from behind the house.</summary>
    internal Vector3 StepThrough(BaseUnit unit)
    {
        var step = (IsUnitInFront(unit) ? Step : -Step) * (Side.RunsAlongX() ? Vector3.UnitZ : -Vector3.UnitX);
        return Room.ClosesIn(Middle - step) && !Room.ClosesIn(unit.LocalPosition) ? -step : step;
    }

    /// <summary>A place behind the door where the unit touches nobody: where it is, if it has just come through, and otherwise near the end of that step.</summary>
    internal Vector3 Behind(BaseUnit unit, Vector3 step)
    {
        const float Least = 0.95f;
        var ground = CollisionManager.Instance;
        return ground.SpotsBesideUnits(unit, unit.LocalPosition).Take(1).Where(spot => Vector3.Distance(spot, Middle) < 2 * Step).Concat(ground.SpotsBesideUnits(unit, Middle + step))
            .FirstOrDefault(spot => Vector3.Dot(spot - Middle, step) > Least && ground.IsFree(unit, spot, spot), Middle + step);
    }

    public bool IsUnitInFront(BaseUnit unit) => Side.RunsAlongX() ? Middle.Z > unit.LocalPosition.Z : Middle.X < unit.LocalPosition.X;

    Vector3 Middle => GetPosition(GetBuildingData.x, GetBuildingData.z, Side);
}
