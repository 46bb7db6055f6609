namespace Nerrin.Server;

/// <summary>A place that a hero can be in, with the point where he enters.</summary>
/// <param name="Edge">How far from the middle the hero can get.</param>
/// <param name="IsPublic">Whether players meet there: all of them, or somebody and his guests. Of any other raid each visitor gets a copy of his own.</param>
public sealed record Raid(int Id, int SceneId = 0, float X = 0, float Z = 0, float Angle = 0, float Edge = 100, bool IsPublic = false)
{
    /// <summary>Metres that the client lets its hero step beyond the field's edge.</summary>
    public const float Overstep = 1;

    /// <summary>The distance from the middle to the field's edge, beyond which a hero leaves for the map.</summary>
    public float Field => Edge - Overstep;

    /// <summary>Metres that a body and a hero who comes back keep from the field's edge.</summary>
    const float Margin = 2;

    /// <summary>The point of the field that is nearest to that one, and not too near to the edge.</summary>
    public Vector2 Inside(Vector2 at) => Vector2.Clamp(at, new(Margin - Field), new(Field - Margin));

    /// <summary>Whose home this is: 1 for the player's first neighbour, 2 for his second, and so on; 0 for other places.</summary>
    public int Neighbor { get; init; }

    /// <summary>The level that a hero needs to set out for there.</summary>
    public int Level { get; init; }

    /// <summary>The item without which nobody can set out for the raid; 0 for none.</summary>
    public int Gear { get; init; }

    /// <summary>Whether only who rides his motorbike gets there.</summary>
    public bool IsRiddenTo { get; init; }

    public bool IsNeighborHome => Neighbor > 0;

    /// <summary>Whether each clan has a copy of its own. Players without a clan can't go there.</summary>
    public bool IsForClans { get; init; }

    /// <summary>Seconds from the first visitor's arrival until all have to leave; 0 where players may stay.</summary>
    public int RoundTime { get; init; }

    /// <summary>How many players may take part in a round.</summary>
    public int Room { get; init; }

    /// <summary>The obstacles that creatures walk around, and that nobody is pushed into.</summary>
    public Scenery Scenery { get; init; } = Scenery.None;

    /// <summary>Seconds after which the place on the map closes and another like it opens; 0 for a place that stays.</summary>
    public int OpenTime { get; init; }
}
