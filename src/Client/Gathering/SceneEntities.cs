namespace Mox.Manager;

/// <summary>Something the player can operate when he is within its range.</summary>
public sealed class SceneEntityTFInfo
{
    public long id;
    /// <summary>1 furniture, 2 a piece of the house, 3 a resource, 4 the own pet, 5 a vehicle, 6 an NPC.</summary>
    public int entityType;
    public Transform? entityTransform;
    public float objRangeSquare;
}

/// <summary>All of these in the scene, by their numbers. Who gives up a place or a model reports it here.</summary>
sealed class SceneEntities
{
    const float Nothing = 0.000001f;

    readonly Dictionary<long, SceneEntityTFInfo> all = [];

    public SceneEntityTFInfo? this[long id] => all.GetValueOrDefault(id);
    public IEnumerable<SceneEntityTFInfo> InOrder => all.Values;

    /// <summary>A known one is changed in place, so that it stays chosen.</summary>
    public void Add(long id, Transform? transform, int type, float range)
    {
        if (id <= 0 || transform == null || range <= Nothing) return;
        if (!all.TryGetValue(id, out var entity)) all[id] = entity = new SceneEntityTFInfo { id = id };
        (entity.entityType, entity.entityTransform, entity.objRangeSquare) = (type, transform, range * range);
    }

    public bool Remove(long id) => all.Remove(id);
    public void Clear() => all.Clear();
}
