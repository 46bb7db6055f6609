namespace Mox.Engine;

public class CreationForceData
{
    public float Time;
    public Vector3 Position, Direction;
    /// <summary>How the reach of the force is measured: with 0 it is Area, with 1 half of the largest side of Bounds.</summary>
    public uint Shape;
    public float Area;
    public Bounds Bounds;
    public float ExpPower, FoliageSpeed = 0.8f;
    public uint Damage = 1;
}

/// <summary>What a hit does to objects near it: it damages breakable ones, and throws loose pieces. This component ends with the scene.</summary>
public sealed class PhysicsManager : Component
{
    static PhysicsManager? _instance;

    [NotData] public readonly List<CreationForceData> forceList = [];
    public float expPower = 300;
    public int desLayer = 1 << LayerConstants.Destroyable;

    readonly Collider[] colliders = new Collider[15];
    /// <summary>Broken pieces near the hit. Spared ones belong to objects that explode by themselves, and aren't pushed; loose ones are.</summary>
    readonly List<Collider> spared = [], loose = [];

    public static PhysicsManager Instance => _instance = _instance.OrNull() ?? new SceneObject(nameof(PhysicsManager)).AddComponent<PhysicsManager>();

    public override void OnDestroy()
    {
        if (_instance == this) _instance = null;
    }

    public void AddExplosionForce(float ExpPower, Vector3 explosionPos, float Radius, uint Damage, int layer)
    {
        Break(explosionPos, Radius, layer, Damage, piecesFly: false);
        foreach (var piece in loose) piece.GetComponent<RigidBody>()?.AddExplosion(ExpPower * Clock.FixedDelta, explosionPos, Radius);
    }

    public void AddForce(Vector3 force, Vector3 targetPosition, float Radius, int layer, uint Damage)
    {
        Break(targetPosition, Radius, layer, Damage, piecesFly: true);
        foreach (var piece in loose) piece.GetComponent<RigidBody>()?.AddImpulse(force);
    }

    public void HitObjects(Vector3 hitPosition, uint CreationId)
    {
        if (CreationId != 0 && CreationConfig.GetConfig(CreationId) is { } row)
            AddExplosionForce(expPower, hitPosition, Math.Max(row.DetectRadius, 0), row.SceneDestroyCount, desLayer);
    }

    /// <summary>Damages what is in front of an attacking unit. A creature or scenery in the way stops the attack.</summary>
    public void Strike(BaseUnit unit)
    {
        const float height = 0.75f, radius = 0.5f, step = 0.45f;
        const int steps = 4;
        var inTheWay = desLayer | 1 << LayerConstants.Enemy | 1 << LayerConstants.Decoration;
        for (var i = 1; i <= steps; i++)
        {
            var at = unit.LocalPosition + Vector3.UnitY * height + unit.Forward * step * i;
            if (!Queries.CheckSphere(at, radius, inTheWay)) continue;
            AddForce(unit.Forward * step * steps, at, 2 * radius, desLayer, 1);
            return;
        }
    }

    /// <summary>Damages all objects within the radius, and lists the pieces to be pushed afterwards.</summary>
    /// <param name="piecesFly">Whether all pieces of a broken object are pushed, even those outside the radius.</param>
    void Break(Vector3 center, float radius, int layer, uint damage, bool piecesFly)
    {
        spared.Clear();
        loose.Clear();
        foreach (var found in Overlap())
        {
            if (found.GetComponent<BreakableObjects>() is not { } thing) continue;
            thing.Damage(damage);
            if (thing is { broken: true, Type: BreakableType.Explosion }) thing.Object.CollectComponents(spared, includeInactive: false);
            else if (thing.broken && piecesFly) thing.Object.CollectComponents(loose, includeInactive: false);
        }
        // The search is repeated, since objects that have just been broken have released new pieces.
        foreach (var found in Overlap())
            if (!loose.Contains(found) && !spared.Contains(found)) loose.Add(found);

        Span<Collider> Overlap() => colliders.AsSpan(0, Queries.OverlapSphere(center, radius, colliders, layer));
    }

    public override void LateStep()
    {
        for (var i = forceList.Count - 1; i >= 0; i--)
        {
            var blast = forceList[i];
            if (blast.Time > Clock.RealNow) continue;
            forceList.RemoveAt(i);
            var extents = blast.Bounds.Size / 2;
            var radius = blast.Shape == 0 ? blast.Area : Math.Max(extents.X, Math.Max(extents.Y, extents.Z)) / 2;
            if (blast.Shape <= 1) AddExplosionForce(blast.ExpPower, blast.Position, radius, blast.Damage, desLayer);
        }
    }
}
