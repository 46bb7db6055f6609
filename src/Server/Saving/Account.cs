using System.Text.Json.Serialization;

namespace Nerrin.Server;

/// <summary>
/// What is saved of a player. Features add no members here: they save their own state with <see cref="Saved"/>, and keep as notes what need not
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

    /// <summary>The yaw to which the hero looks, in degrees.</summary>
    public float Angle { get; set; }

    /// <summary>The names of the features that have given the player their first gifts.</summary>
    public HashSet<string> WelcomedBy { get; init; } = [];

    [JsonIgnore]
    public Shelf Shelf { get; set; } = null!;

    /// <summary>
    /// Notes of the <see cref="Store"/>: the text that it last wrote for this record, and the number of the first save after the account's last use.
    /// As long as its player is logged in, that is the next save.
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
