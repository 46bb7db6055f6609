using System.Text.Json.Serialization;

namespace Nerrin.Server;

/// <summary>
/// What is kept of a player between two visits. Features add nothing here: they have <see cref="Saved"/>, and notes for what need not
/// outlive the server.
/// </summary>
sealed class Account : Noted
{
    public long Uid { get; init; }
    public string Name { get; set; } = "";
    public int RegisteredAt { get; init; }
    public UserHero Hero { get; set; } = new();

    public int RaidId { get; set; }
    public float X { get; set; }
    public float Z { get; set; }

    /// <summary>In degrees.</summary>
    public float Angle { get; set; }

    /// <summary>The names of the features that have given him their first gifts.</summary>
    public HashSet<string> WelcomedBy { get; init; } = [];

    [JsonIgnore]
    public Shelf Shelf { get; set; } = null!;

    /// <summary>For the <see cref="Store"/>: this record as it was last written, and the save before which it was last used.</summary>
    [JsonIgnore]
    public string? Written { get; set; }

    [JsonIgnore]
    public int UsedAt { get; set; }

    /// <summary>What is kept of that class for this account.</summary>
    public T Saved<T>() where T : class, new() => Shelf.Get<T>();

    public void PutAtEntrance(Raid raid)
    {
        RaidId = raid.Id;
        X = raid.X;
        Z = raid.Z;
        Angle = raid.Angle;
    }
}
