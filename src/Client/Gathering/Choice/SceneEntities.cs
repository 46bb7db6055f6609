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
    /// <summary>Anything that the client keeps among its NPCs: people to talk to, herbs, and what quests ask for.</summary>
    public const int Person = GatherMgr.SCENE_ENTITY_TYPE_6;
}

/// <summary>A thing that the player can use when his hero is within its range.</summary>
public sealed class SceneEntityTFInfo
{
    public long id;
    /// <summary>The kind of the thing: one of the constants of <see cref="Usable"/>.</summary>
    public int entityType;
    public Transform? entityTransform;
    public float objRangeSquare;
    public GatherMgr.Rank rank;
}

/// <summary>All things in the scene that the player can use, by their numbers.</summary>
sealed class SceneEntities
{
    const float NoRange = 0.000001f;

    readonly Dictionary<long, SceneEntityTFInfo> all = [];

    public SceneEntityTFInfo? this[long id] => all.GetValueOrDefault(id);

    /// <summary>Adds a thing. The record of a thing that is known already is changed and not replaced, so that the thing stays chosen.</summary>
    public void Add(long id, Transform? transform, int type, float range, GatherMgr.Rank rank)
    {
        if (id <= 0 || transform == null || range <= NoRange) return;
        if (!all.TryGetValue(id, out var entity)) all[id] = entity = new SceneEntityTFInfo { id = id };
        entity.entityType = type;
        entity.entityTransform = transform;
        entity.objRangeSquare = range * range;
        entity.rank = rank;
    }

    /// <summary>
    /// The thing to choose for a hero at this point: of those in whose range he is, the highest rank, then the nearest, then the oldest.
    /// </summary>
    /// <param name="ahead">A point a little before him. What is nearest to it counts as the nearest, since he means what he faces.</param>
    public SceneEntityTFInfo? Best(Vector3 point, Vector3 ahead, Predicate<SceneEntityTFInfo> counts)
    {
        SceneEntityTFInfo? best = null;
        var least = float.MaxValue;
        foreach (var entity in all.Values)
        {
            if (!entity.entityTransform.Alive()) continue;
            var distance = Vector3.DistanceSquared(ahead, entity.entityTransform.Position);
            var isBetter = best == null || RankOf(entity) > RankOf(best) || RankOf(entity) == RankOf(best) && distance < least;
            if (isBetter && Vector3.DistanceSquared(point, entity.entityTransform.Position) <= entity.objRangeSquare && counts(entity)) (best, least) = (entity, distance);
        }
        return best;
    }

    /// <summary>The player's dog isn't always near when it stays at its house, so there it counts like anybody else.</summary>
    static GatherMgr.Rank RankOf(SceneEntityTFInfo entity) =>
        entity.entityType == Usable.Pet && Data.GetUnit((ulong)entity.id) is PetUnit { StaysAtHouse: true } ? GatherMgr.Rank.Usual : entity.rank;

    public Dictionary<long, SceneEntityTFInfo>.ValueCollection All => all.Values;

    public bool Remove(long id) => all.Remove(id);
    public void Clear() => all.Clear();
}
