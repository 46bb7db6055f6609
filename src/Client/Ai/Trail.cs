namespace Mox.AI;

/// <summary>The last places on a unit's way. A pet that has lost its master is put to one of them.</summary>
sealed class Trail
{
    const int MostPlaces = 40;
    const float Stride = 1;

    readonly List<Vector3> places = [];

    public void Add(Vector3 place)
    {
        if (places.Count > 0 && Vector3.Distance(places[^1], place) < Stride) return;
        places.Add(place);
        if (places.Count > MostPlaces) places.RemoveAt(0);
    }

    public Vector3? Oldest(Predicate<Vector3> suits) => places.FindIndex(suits) is >= 0 and var at ? places[at] : null;
}
