namespace Mox.Manager;

// Where loot lands: near the place where it dropped, but not on other loot, not inside anything, and not where the hero would leave the field to get it.
partial class DropMgr
{
    const float MIN_DISTANCE = 1.8f, BASE_RANGE = 3, RangePerLoot = 0.1f;
    const int Tries = 50, WidestBonus = 10;

    Vector3 FreePlaceAround(Vector3 source)
    {
        for (var bonus = 0; bonus <= WidestBonus; bonus++)
        {
            var place = GetRandomPositionNoOverlap(source, 0, CalculateMaxRange(bonus), out var failed);
            if (!failed) return place;
        }
        return source;
    }

    public float CalculateMaxRange(float bonusRange) => droppedMap.Count * RangePerLoot + BASE_RANGE + bonusRange;

    /// <summary>A free place for loot near a source; the source itself when none is found.</summary>
    public Vector3 GetRandomPositionNoOverlap(Vector3 sourcePoint, float minRadius, float maxRadius, out bool randomFailed)
    {
        randomFailed = false;
        for (var i = 0; i < Tries; i++)
        {
            var place = GetRandomPositionNoDoor(sourcePoint, minRadius, maxRadius);
            if (Field.IsClearOfEdge(place) && HasRoomForHero(place) && droppedMap.Values.All(item => Vector3.Distance(item.loot.Position, place) >= MIN_DISTANCE)) return place;
        }
        randomFailed = true;
        return sourcePoint;
    }

    static bool HasRoomForHero(Vector3 place) => Data.myPlayerUnit is not { } me || CollisionManager.Instance.IsFree(me, place, place);

    public Vector3 GetRandomPositionNoDoor(Vector3 sourcePoint, float minRadius, float maxRadius) =>
        sourcePoint + Angles.Direction(Chance.Between(0, 360)) * Chance.Between(minRadius, maxRadius);
}
