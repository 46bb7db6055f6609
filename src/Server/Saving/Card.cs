namespace Nerrin.Server;

/// <summary>What everybody may ask of an account without its being read: for lists of all players. <see cref="Feature.FillCard"/> writes it.</summary>
sealed class Card
{
    public long Uid { get; init; }
    public string Name { get; init; } = "";
    public int RegisteredAt { get; init; }
    public int Level { get; init; }
    public long Exp { get; init; }
    public int Strength { get; set; }

    /// <summary>Duels.</summary>
    public int Won { get; set; }

    /// <summary>Outside accounts, each as platform and id.</summary>
    public List<string> Bound { get; init; } = [];

    /// <summary>What only one account may have, and is found by.</summary>
    public IEnumerable<string> Marks() => Bound.Append(MarkOf(Name));

    /// <summary>Capitals make no difference.</summary>
    public static string MarkOf(string name) => $"name {name.ToUpperInvariant()}";
}
