namespace Mox.AI;

/// <summary>The way that somebody goes, for one who follows him: the straight one may lead through a house.</summary>
sealed class Trail
{
    const int MostPlaces = 40;
    /// <summary>Metres between two places, and how near to one the follower must come to have passed it.</summary>
    const float Stride = 1, Passed = 1.5f;

    readonly List<Vector3> places = [];

    public void Clear() => places.Clear();

    public void Add(Vector3 place)
    {
        if (places.Count > 0 && Vector3.Distance(places[^1], place) < Stride) return;
        places.Add(place);
        if (places.Count > MostPlaces) places.RemoveAt(0);
    }

    public Vector3? Oldest(Predicate<Vector3> suits) => places.FindIndex(suits) is >= 0 and var at ? places[at] : null;

    /// <summary>Where to go next, to get from one place to where he is now.</summary>
    public Vector3 Next(Vector3 from, Vector3 to)
    {
        Add(to);
        var passed = places.Count;
        while (passed > 0 && Vector3.Distance(places[passed - 1], from) >= Passed) passed--;
        places.RemoveRange(0, passed);
        return places.Count > 0 ? places[0] : to;
    }
}
