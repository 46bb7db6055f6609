namespace Mox.Manager;

/// <summary>The kinds of things that the player can operate, by the numbers that scripts know.</summary>
public static class SceneEntityType
{
    public const int Furniture = 1, Piece = 2, Resource = 3, OwnPet = 4, Vehicle = 5, Npc = 6;
}

/// <summary>Something the player can operate when he is within its range.</summary>
public sealed class SceneEntityTFInfo
{
    public long id;
    /// <summary>A <see cref="SceneEntityType"/>.</summary>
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

    public bool Remove(long id) => all.Remove(id);
    public void Clear() => all.Clear();
}
