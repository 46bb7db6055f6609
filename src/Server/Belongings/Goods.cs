namespace Nerrin.Server;

/// <summary>A price or a reward. No amount is below 0.</summary>
sealed record Goods
{
    public static Goods None { get; } = new();

    public IReadOnlyList<ItemCount> Items { get; init; } = [];

    /// <summary>The game's only currency, which some texts call diamonds. Prices are paid from earned gold first, then from bought gold.</summary>
    public long Gold { get; init; }

    /// <summary>Gold that counts as bought. Only rewards can contain it.</summary>
    public long PaidGold { get; init; }

    /// <summary>Only rewards can contain experience.</summary>
    public int Exp { get; init; }

    /// <summary>How much durability the equipment in a reward has lost.</summary>
    public int Wear { get; init; }

    public bool IsSound => Items.All(entry => entry.Count >= 0) && Gold >= 0 && PaidGold >= 0 && Exp >= 0;

    public bool IsNothing => Items.Count == 0 && Gold == 0 && PaidGold == 0 && Exp == 0;

    public static Goods Of(int item, int count = 1) => new() { Items = [new ItemCount(item, count)] };

    public static Goods Of(IEnumerable<ItemCount> items) => new() { Items = [.. items] };

    public static Goods Of(IEnumerable<ItemSpec> items) => Of(items.Select(spec => new ItemCount(spec.itemId, spec.itemCount)));

    /// <summary>Reads a table's "1001,4;1002,2".</summary>
    public static Goods Parse(string? items) => Of(ItemCount.Parse(items));

    public IEnumerable<ItemSpec> Specs() => Items.Select(entry => new ItemSpec { itemId = entry.Item, itemCount = entry.Count });

    public static Goods operator +(Goods a, Goods b) => new()
    {
        Items = [.. a.Items, .. b.Items], Gold = a.Gold + b.Gold, PaidGold = a.PaidGold + b.PaidGold, Exp = a.Exp + b.Exp,
    };
}
