namespace Nerrin.Server;

/// <summary>A place that a hero can be in, with the point where he enters.</summary>
/// <param name="Edge">How far from the centre the hero can get.</param>
/// <param name="IsPublic">Whether players meet there: everyone, or a host and his guests. In any other raid, each visitor gets his own copy.</param>
public sealed record Raid(int Id, int SceneId = 0, float X = 0, float Z = 0, float Angle = 0, float Edge = 100, bool IsPublic = false)
{
    /// <summary>How many metres beyond the field's edge the client lets its hero go.</summary>
    public const float Overstep = 1;

    /// <summary>The distance from the centre to the field's edge, beyond which a hero leaves for the map.</summary>
    public float Field => Edge - Overstep;

    /// <summary>Bodies lie, and returning heroes appear, at least this many metres inside the field's edge.</summary>
    const float Margin = 2;

    /// <summary>The point of the field that is nearest to this one, but not too close to the edge.</summary>
    public Vector2 Inside(Vector2 at) => Vector2.Clamp(at, new(Margin - Field), new(Field - Margin));

    /// <summary>Whose home this is: 1 for the player's first neighbour, 2 for his second, and so on; 0 for other places.</summary>
    public int Neighbor { get; init; }

    /// <summary>The level that a hero needs to travel there.</summary>
    public int Level { get; init; }

    /// <summary>The item needed to travel to the raid; 0 for none.</summary>
    public int Gear { get; init; }

    /// <summary>Whether it can be reached only by motorbike.</summary>
    public bool IsRiddenTo { get; init; }

    public bool IsNeighborHome => Neighbor > 0;

    /// <summary>Whether each clan has its own copy. Players without a clan can't go there.</summary>
    public bool IsForClans { get; init; }

    /// <summary>Seconds from the first visitor's arrival until all have to leave; 0 where players may stay.</summary>
    public int RoundTime { get; init; }

    /// <summary>How many players may take part in a round.</summary>
    public int Room { get; init; }

    /// <summary>The obstacles that creatures walk around. Nobody is pushed into them.</summary>
    public Scenery Scenery { get; init; } = Scenery.None;

    /// <summary>Seconds after which the place on the map closes and another one like it opens; 0 for a permanent place.</summary>
    public int OpenTime { get; init; }
}
