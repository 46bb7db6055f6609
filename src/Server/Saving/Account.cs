using System.Text.Json.Serialization;

namespace Nerrin.Server;

/// <summary>
/// What is saved of a player. Features don't add members here: they save their state with <see cref="Saved"/>, and keep anything that
/// needn't outlive the server as notes.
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

    /// <summary>The hero's yaw in degrees.</summary>
    public float Angle { get; set; }

    /// <summary>The names of the features that have given the player their first gifts.</summary>
    public HashSet<string> WelcomedBy { get; init; } = [];

    [JsonIgnore]
    public Shelf Shelf { get; set; } = null!;

    /// <summary>
    /// For the <see cref="Store"/>: the text that it last wrote for this record, and the number of the first save after the account was last used.
    /// While the player is logged in, that is always the next save.
    /// </summary>
    [JsonIgnore]
    public string? Written { get; set; }

    [JsonIgnore]
    public int UsedAt { get; set; }

    /// <summary>The state that a feature has saved for this account under that class.</summary>
    public T Saved<T>() where T : class, new() => Shelf.Get<T>();

    public void PutAtEntrance(Raid raid)
    {
        RaidId = raid.Id;
        X = raid.X;
        Z = raid.Z;
        Angle = raid.Angle;
    }
}
