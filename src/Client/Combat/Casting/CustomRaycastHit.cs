namespace JqClient.Fight;

/// <summary>What a ray or a collider has touched: the position, and the unit that was hit.</summary>
public struct CustomRaycastHit
{
    public float Distance;
    public Vector3 Normal, Point;
    public Transform? Transform;
    public Vector3 ColliderHitPoint;
    /// <summary>Whether the hit comes from two overlapping colliders instead of a ray.</summary>
    public bool IsColliderHit;
    public ulong HitId;
    public uint materialIndex;
    public bool reduceHurt, colliderEnter, colliderLeave;

    public void SetRaycastHit(RayHit hit, ulong hitId)
    {
        if (hit.Collider == null) return;
        (Distance, Normal, Point, Transform) = (hit.Distance, hit.Normal, hit.Point, hit.Transform);
        IsColliderHit = false;
        HitId = hitId;
    }

    public void SetColliderHit(Collider hit, float d, Vector3 colliderHitPoint, ulong hitId)
    {
        Transform = hit.Transform;
        (Distance, Normal) = (d, Transform.Up);
        Point = ColliderHitPoint = colliderHitPoint;
        IsColliderHit = true;
        HitId = hitId;
    }

    public override readonly string ToString() => string.Create(CultureInfo.InvariantCulture,
        $"CustomRaycastHit  Distance={Distance} Normal={Normal} Point={Point} Transform= {Transform} ColliderHitPoint={ColliderHitPoint}"
        + $" IsColliderHit={IsColliderHit} HitId={HitId} colliderEnter= {colliderEnter} colliderLeave={colliderLeave}");
}
