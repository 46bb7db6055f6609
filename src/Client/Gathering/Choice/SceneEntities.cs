namespace Mox.Manager;

partial class GatherMgr
{
    /// <summary>The kinds of things that the player can use: furniture, a piece of the house, a resource, his pet, a vehicle, an NPC.</summary>
    public const int SCENE_ENTITY_TYPE_1 = 1, SCENE_ENTITY_TYPE_2 = 2, SCENE_ENTITY_TYPE_3 = 3,
        SCENE_ENTITY_TYPE_4 = 4, SCENE_ENTITY_TYPE_5 = 5, SCENE_ENTITY_TYPE_6 = 6;
}

/// <summary>The kinds of things that the player can use, by names that say what they are.</summary>
static class Usable
{
    /// <summary>A wall, door or fence, which can be repaired.</summary>
    public const int Piece = GatherMgr.SCENE_ENTITY_TYPE_2;
    public const int Furniture = GatherMgr.SCENE_ENTITY_TYPE_1, Resource = GatherMgr.SCENE_ENTITY_TYPE_3,
        Pet = GatherMgr.SCENE_ENTITY_TYPE_4, Vehicle = GatherMgr.SCENE_ENTITY_TYPE_5;
    /// <summary>Everything that the client lists as an NPC: people to talk to, herbs, and things that quests ask for.</summary>
    public const int Person = GatherMgr.SCENE_ENTITY_TYPE_6;
    /// <summary>Loot, a plate or grass. It has no number, but an action of its own.</summary>
    public const int Spot = 7;
}

/// <summary>A thing that the player can use when his hero is within its range.</summary>
public sealed class SceneEntityTFInfo
{
    public long id;
    /// <summary>The kind of the thing: one of the constants of <see cref="Usable"/>.</summary>
    public int entityType;
    public Transform? entityTransform;
    public float objRangeSquare;
    internal string icon = "";
    internal Action? use;
    internal float ringRadius;
}

/// <summary>All things in the scene that the player can use, by their numbers.</summary>
sealed class SceneEntities
{
    const float NoRange = 0.000001f;

    readonly Dictionary<long, SceneEntityTFInfo> all = [];

    public SceneEntityTFInfo? this[long id] => all.GetValueOrDefault(id);

    /// <summary>Adds a thing. If the thing is already known, its record is updated rather than replaced, so that it stays chosen.</summary>
    public void Add(long id, Transform? transform, int type, float range)
    {
        if (id <= 0 || transform == null || range <= NoRange) return;
        if (!all.TryGetValue(id, out var entity)) all[id] = entity = new SceneEntityTFInfo { id = id };
        entity.entityType = type;
        entity.entityTransform = transform;
        entity.objRangeSquare = range * range;
    }

    /// <summary>Of all things that count and have the first point in their range, the one nearest to the second point.</summary>
    public SceneEntityTFInfo? Nearest(Vector3 point, Vector3 to, Predicate<SceneEntityTFInfo> counts) => all.Values
        .Where(thing => thing.entityTransform.Alive() && Vector3.DistanceSquared(point, thing.entityTransform.Position) <= thing.objRangeSquare && counts(thing))
        .MinBy(thing => Vector3.DistanceSquared(to, thing.entityTransform!.Position));

    public Dictionary<long, SceneEntityTFInfo>.ValueCollection All => all.Values;

    public bool Remove(long id) => all.Remove(id);
    public void Clear() => all.Clear();
}
