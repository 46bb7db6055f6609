namespace Nerrin.Server;

/// <summary>A store other than the bag that items can be moved into and out of: a chest, a pack, a bowl.</summary>
/// <param name="Items">The store's contents, in the form of <see cref="Bag.Items"/>.</param>
/// <param name="Keep">Saves the store's new contents, and tells the client.</param>
sealed record Hold(string Items, long Slots, Action<string> Keep)
{
    /// <summary>Whether an item may be put into the store.</summary>
    public Func<int, bool> Takes { get; init; } = _ => true;

    public static long SlotsOf(uint weight) => weight / GameConfig.StandardWeight;

    /// <summary>What is in a store that has only one slot.</summary>
    public static ItemCount? First(string? items) => ItemCount.Parse(items).FirstOrDefault();
}
