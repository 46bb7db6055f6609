namespace Mox.AI;

/// <summary>Remembers where a unit has walked recently. A pet that has lost its master is moved to one of these places.</summary>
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
