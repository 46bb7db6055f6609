namespace Nerrin.Server;

/// <summary>A store beside the bag that items can be moved to and from: a chest, a pack, a bowl.</summary>
/// <param name="Items">In the form of <see cref="Bag.Items"/>.</param>
/// <param name="Keep">Saves its new content, and tells the client.</param>
sealed record Hold(string Items, long Slots, Action<string> Keep)
{
    /// <summary>Which items may go in.</summary>
    public Func<int, bool> Takes { get; init; } = _ => true;

    public static long SlotsOf(uint weight) => weight / GameConfig.StandardWeight;

    /// <summary>The content of a store that has only one slot.</summary>
    public static ItemCount? First(string? items) => ItemCount.Parse(items).FirstOrDefault();
}
