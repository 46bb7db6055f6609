namespace Nerrin.Server;

/// <summary>The kinds of pieces that houses are built of. The numbers are those of the item table.</summary>
public enum PlaceableKind { Floor = 1, Wall, Door, Fence }

/// <summary>An item that a house can be built of.</summary>
public sealed record Placeable(int Item, PlaceableKind Kind)
{
    const uint PieceCategory = 4;

    /// <summary>The materials that the piece costs if the player has none in his bag. Empty if the piece can't be made while building.</summary>
    public IReadOnlyList<ItemCount> Recipe { get; init; } = [];

    /// <summary>The item that the piece is upgraded to, 0 at the highest level, and the price of the upgrade.</summary>
    public int Next { get; init; }
    public IReadOnlyList<ItemCount> Upgrade { get; init; } = [];

    /// <summary>The cells and sides where a new player's house already has such pieces.</summary>
    public IReadOnlyList<(int X, int Z, int Side)> Born { get; init; } = [];

    public bool CanBeTaken { get; init; } = true;

    /// <summary>Whether the householder can walk through it: a door, or a gate in a fence.</summary>
    public bool IsDoor { get; init; }

    /// <summary>What building the piece costs: one from the bag, or else the materials; null if the bag has neither.</summary>
    internal IReadOnlyList<ItemCount>? PriceFor(string bag)
    {
        if (ItemText.Count(bag, Item) > 0) return [new ItemCount(Item, 1)];
        return Recipe.Count > 0 && ItemText.Holds(bag, Recipe) ? Recipe : null;
    }

    internal static IEnumerable<Placeable> FromTables()
    {
        for (var i = 0; i < ItemConfig.count; i++)
        {
            var item = ConfigLoader.GetItemConfigByIndex(i);
            if (item.Categry != PieceCategory || GeneralBuildingConfig.GetConfig(item.RelatedId) is not { } row) continue;
            yield return new Placeable((int)item.Id, (PlaceableKind)item.Type)
            {
                Recipe = RecipeOf(item),
                Next = (int)row.NextLevelId,
                Upgrade = ItemCount.Parse(row.UpgradeStuff),
                Born = row.IsBornBuilt == 0 ? [] : [.. ItemCount.Entries(row.BornPos, 3).Select(at => (at[0], at[1], at[2]))],
                CanBeTaken = row.CanRetrieve,
                IsDoor = row.IsDoor,
            };
        }
    }

    static IReadOnlyList<ItemCount> RecipeOf(ItemConfig item) => BlueprintConfig.GetConfig(item.BluePrintId) is { } print
        ? [.. print.Raw.Zip(print.Num, (raw, count) => new ItemCount((int)raw, (int)count))]
        : [];
}
