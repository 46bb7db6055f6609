namespace Nerrin.Server;

/// <summary>A place a hero can be in, with the point where one enters.</summary>
/// <param name="Edge">How far from the middle a hero can get.</param>
/// <param name="Shared">Everybody meets there; of any other raid each visitor gets a copy of his own.</param>
public sealed record Raid(int Id, int SceneId = 0, float X = 0, float Z = 0, float Angle = 0, float Edge = 100, bool Shared = false)
{
    /// <summary>The client lets its hero step a little beyond the field's edge.</summary>
    public const float Overstep = 1;

    /// <summary>From the middle to the field's edge, beyond which a hero leaves for the map.</summary>
    public float Field => Edge - Overstep;

    /// <summary>The home of the first, second … of the player's neighbours; 0 for other places.</summary>
    public int Neighbor { get; init; }

    /// <summary>Below it no hero may set out for there.</summary>
    public int Level { get; init; }

    public bool IsNeighborHome => Neighbor > 0;

    /// <summary>Each clan has a copy of its own, and who is in none can't go there.</summary>
    public bool IsForClans { get; init; }

    /// <summary>Seconds from the first visitor's coming until all have to leave; 0 where one may stay.</summary>
    public int RoundTime { get; init; }

    /// <summary>How many may be there in a round.</summary>
    public int Room { get; init; }

    /// <summary>What creatures walk around, and nobody is pushed into.</summary>
    public Scenery Scenery { get; init; } = Scenery.None;

    /// <summary>Seconds after which the place on the map closes and another like it opens; 0 for one that stays.</summary>
    public int OpenTime { get; init; }
}
