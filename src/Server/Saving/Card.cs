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

    /// <summary>The accounts on other platforms that are linked to this one, each as platform and id.</summary>
    public List<string> Bound { get; init; } = [];

    /// <summary>The name and the linked accounts. No two players can share them, so <see cref="Store.OwnerOf"/> can find an account by any of them.</summary>
    public IEnumerable<string> Marks() => Bound.Append(MarkOf(Name));

    /// <summary>The mark of a name. Upper and lower case are treated alike.</summary>
    public static string MarkOf(string name) => $"name {name.ToUpperInvariant()}";
}
