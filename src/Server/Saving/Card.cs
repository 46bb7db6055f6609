namespace Nerrin.Server;

/// <summary>
/// What the server knows of an account without reading it from the file, for lists of all players. <see cref="Feature.FillCard"/> adds to it.
/// </summary>
sealed class Card
{
    public long Uid { get; init; }
    public string Name { get; init; } = "";
    public int RegisteredAt { get; init; }
    public int Level { get; init; }
    public long Exp { get; init; }
    public int Strength { get; set; }

    public int Won { get; set; }

    /// <summary>The accounts on other platforms that the player has bound to this one, each as platform and id.</summary>
    public List<string> Bound { get; init; } = [];

    /// <summary>
    /// The name and the bound accounts, which no two players can share, so that <see cref="Store.OwnerOf"/> finds the player's account by them.
    /// </summary>
    public IEnumerable<string> Marks() => Bound.Append(MarkOf(Name));

    /// <summary>The mark of a name. Capitals make no difference.</summary>
    public static string MarkOf(string name) => $"name {name.ToUpperInvariant()}";
}
