namespace Nerrin.Server;

/// <summary>What can be known of an account without reading it, for lists of all players. <see cref="Feature.FillCard"/> adds to it.</summary>
sealed class Card
{
    public long Uid { get; init; }
    public string Name { get; init; } = "";
    public int RegisteredAt { get; init; }
    public int Level { get; init; }
    public long Exp { get; init; }
    public int Strength { get; set; }

    public int Won { get; set; }

    /// <summary>The player's outside accounts, each as platform and id.</summary>
    public List<string> Bound { get; init; } = [];

    /// <summary>What only one account can have, so that <see cref="Store.OwnerOf"/> finds the account by it.</summary>
    public IEnumerable<string> Marks() => Bound.Append(MarkOf(Name));

    /// <summary>The mark of a name. Capitals make no difference.</summary>
    public static string MarkOf(string name) => $"name {name.ToUpperInvariant()}";
}
