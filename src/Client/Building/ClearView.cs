namespace Mox.Build;

/// <summary>
/// Lowers walls and fences and lifts roofs while they hide the hero, his dog, or something useful on a floor near him. A thing doesn't count if it is in a closed
/// room and the hero isn't, or the other way round.
/// </summary>
public sealed class ClearView : Component
{
    const int FramesBetweenLooks = 8;
    /// <summary>
    /// In metres: how far from the hero things count; the height of their middle; and how near to a thing a wall no longer hides it.
    /// </summary>
    const float Around = 5, Middle = 0.7f, Close = 0.5f;
    internal const float WallHeight = 2.3f;
    const float FenceHeight = 1.1f;
    const float SinkSeconds = 0.22f, Sunk = 0.14f;

    static readonly List<Vector3> wanted = [], usable = [];
    /// <summary>The pieces that aren't at their full height. Those that hide something go on sinking; the others come up again.</summary>
    static readonly HashSet<Building> lowered = [];
    readonly HashSet<Building> sinking = [];
    int frames;

    public override void OnDisable()
    {
        wanted.Clear();
        lowered.Clear();
    }

    public override void LateStep()
    {
        if (frames-- <= 0)
        {
            frames = FramesBetweenLooks;
            LookAround();
            sinking.Clear();
            foreach (var placed in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
                if (placed is Building piece and not BuildingFloor && IsHiddenBy(SpaceOf(piece))) sinking.Add(piece);
            lowered.UnionWith(sinking);
        }
        foreach (var piece in lowered) Raise(piece, sinking.Contains(piece) ? -Clock.Delta : Clock.Delta);
        lowered.RemoveWhere(piece => !sinking.Contains(piece) && piece.GetBuildingGO()?.Transform is not { LocalScale.Y: < 1 });
    }

    /// <summary>Whether one of the room's walls is lowered. A roof on top would float.</summary>
    internal static bool HasLowered(Room room)
    {
        foreach (var piece in lowered)
            if (room.Touches(piece)) return true;
        return false;
    }

    /// <summary>The space that a piece takes up. The bounds of its model are too large when that is turned or moves.</summary>
    static Bounds SpaceOf(Building piece)
    {
        var (middle, size, _) = piece.Ground;
        var half = new Vector3(size.X / 2, 0, size.Y / 2);
        return new(middle - half, middle + half with { Y = piece is BuildingFence ? FenceHeight : WallHeight });
    }

    static void Raise(Building piece, float seconds)
    {
        if (piece.GetBuildingGO()?.Transform is not { } model) return;
        var height = Math.Clamp(model.LocalScale.Y + seconds * (1 - Sunk) / SinkSeconds, Sunk, 1);
        if (height != model.LocalScale.Y) model.LocalScale = model.LocalScale with { Y = height };
    }

    static void LookAround()
    {
        wanted.Clear();
        if (Data.myPlayerUnit is not { CanUseRes: true } hero) return;
        if (BuildModeMgr.Instance is { InBuildMode: true, CurBuildMode: var mode, EnterShareMode: var isPhoto })
        {
            // Furniture is dropped onto floors, so the player has to see them.
            if (mode != BUILD_MODE.BUILD_FURNITURE || isPhoto) return;
            foreach (var placed in FurnitureAndBuildingMgr.Instance._allFurnitureAndBuildings.Values)
                if (placed is BuildingFloor { Ground.Middle: var middle }) Want(middle);
            return;
        }
        Want(hero.LocalPosition);
        if (Data.GetPlayerPet(Data.myId) is { CanUseRes: true } dog) Want(dog.LocalPosition);
        GatherMgr.Instance.FindUsable(hero.LocalPosition, Around, usable);
        foreach (var place in usable)
            if (BuildingManager.Instance.GroundAt(place) != 0 && !Roof.IsBetweenHeroAnd(place)) Want(place);
        usable.Clear();
    }

    static void Want(Vector3 foot) => wanted.Add(foot + Vector3.UnitY * Middle);

    internal static bool IsHiddenBy(Bounds thing)
    {
        if (wanted.Count == 0 || Data.MainCamera is not { } camera || !camera.Alive()) return false;
        var eye = camera.Transform.Position;
        foreach (var place in wanted)
        {
            var way = place - eye;
            if (new Ray(eye, Vector3.Normalize(way)).Hits(thing, out var distance) && distance < way.Length() - Close) return true;
        }
        return false;
    }
}
