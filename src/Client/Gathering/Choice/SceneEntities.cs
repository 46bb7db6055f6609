namespace Mox.Manager;

partial class GatherMgr
{
    /// <summary>What the player can operate: furniture, a piece of the house, a resource, the own pet, a vehicle, an NPC.</summary>
    public const int SCENE_ENTITY_TYPE_1 = 1, SCENE_ENTITY_TYPE_2 = 2, SCENE_ENTITY_TYPE_3 = 3,
        SCENE_ENTITY_TYPE_4 = 4, SCENE_ENTITY_TYPE_5 = 5, SCENE_ENTITY_TYPE_6 = 6;
}

/// <summary>Something the player can operate when he is within its range.</summary>
public sealed class SceneEntityTFInfo
{
    public long id;
    /// <summary><see cref="GatherMgr.SCENE_ENTITY_TYPE_1"/> and the following.</summary>
    public int entityType;
    public Transform? entityTransform;
    public float objRangeSquare;
}

/// <summary>All of these in the scene, by their numbers.</summary>
sealed class SceneEntities
{
    const float NoRange = 0.000001f;

    readonly Dictionary<long, SceneEntityTFInfo> all = [];

    public SceneEntityTFInfo? this[long id] => all.GetValueOrDefault(id);

    /// <summary>A known one is changed in place, so that it stays chosen.</summary>
    public void Add(long id, Transform? transform, int type, float range)
    {
        if (id <= 0 || transform == null || range <= NoRange) return;
        if (!all.TryGetValue(id, out var entity)) all[id] = entity = new SceneEntityTFInfo { id = id };
        entity.entityType = type;
        entity.entityTransform = transform;
        entity.objRangeSquare = range * range;
    }

    /// <summary>The nearest of those that have the point within their range; of two equally near the older.</summary>
    public SceneEntityTFInfo? Nearest(Vector3 point, Predicate<SceneEntityTFInfo> counts)
    {
        SceneEntityTFInfo? best = null;
        var least = float.MaxValue;
        foreach (var entity in all.Values)
        {
            if (!entity.entityTransform.Alive()) continue;
            var distance = Vector3.DistanceSquared(point, entity.entityTransform.Position);
            if (distance < least && distance <= entity.objRangeSquare && counts(entity)) (best, least) = (entity, distance);
        }
        return best;
    }

    public Dictionary<long, SceneEntityTFInfo>.ValueCollection All => all.Values;

    public bool Remove(long id) => all.Remove(id);
    public void Clear() => all.Clear();
}
