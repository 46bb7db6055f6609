using System;
using System.Collections.Generic;
using System.Globalization;
using System.Linq;
using Jq.ConfigGen;

namespace Nerrin.Server;

public enum PlaceableKind { Floor = 1, Wall, Door, Fence, Furniture }

/// <summary>Items and how many of each.</summary>
public sealed record ItemCount(int Item, int Count)
{
    /// <summary>"1001,4;1002,2"</summary>
    public static IReadOnlyList<ItemCount> Parse(string? text) =>
        [.. Entries(text, 2).Select(entry => new ItemCount(entry[0], entry[1]))];

    /// <summary>What is not made of so many numbers is left out.</summary>
    internal static IEnumerable<int[]> Entries(string? text, int length)
    {
        foreach (var entry in (text ?? "").Split(';'))
        {
            var parts = entry.Split(',');
            var numbers = new int[length];
            if (parts.Length == length && parts.Select((n, i) => int.TryParse(n, NumberStyles.AllowLeadingSign, CultureInfo.InvariantCulture, out numbers[i])).All(ok => ok)) yield return numbers;
        }
    }
}

/// <summary>An item that can stand at home.</summary>
public sealed record Placeable(int Item, PlaceableKind Kind)
{
    /// <summary>What it is made of, when there is none in the bag. Empty: it can't be made on the spot.</summary>
    public IReadOnlyList<ItemCount> Recipe { get; init; } = [];

    /// <summary>The item it becomes when it is upgraded, 0 at the highest level, and what that takes.</summary>
    public int Next { get; init; }
    public IReadOnlyList<ItemCount> Upgrade { get; init; } = [];

    /// <summary>Where a new player finds it: cell and side.</summary>
    public IReadOnlyList<(int X, int Z, int Side)> Born { get; init; } = [];

    /// <summary>What it makes, when it is a workbench.</summary>
    public IReadOnlyList<Formula> Formulas { get; init; } = [];

    public bool CanBeTaken { get; init; } = true;

    /// <summary>The floors that furniture may stand on, 0 for the bare ground.</summary>
    public IReadOnlyList<int> Grounds { get; init; } = [0];

    /// <summary>In cells, for furniture.</summary>
    public int Width { get; init; } = 1;
    public int Length { get; init; } = 1;

    const uint FurnitureCategory = 3, PieceCategory = 4;

    internal static IEnumerable<Placeable> FromTables()
    {
        for (var i = 0; i < ItemConfig.count; i++)
        {
            var item = ConfigLoader.GetItemConfigByIndex(i);
            if (item.Categry is not (FurnitureCategory or PieceCategory) || GeneralBuildingConfig.GetConfig(item.RelatedId) is not { } row) continue;
            yield return new Placeable((int)item.Id, item.Categry == FurnitureCategory ? PlaceableKind.Furniture : (PlaceableKind)item.Type)
            {
                Recipe = Recipe(item), Next = (int)row.NextLevelId, Upgrade = ItemCount.Parse(row.UpgradeStuff),
                Born = row.IsBornBuilt == 0 ? [] : [.. ItemCount.Entries(row.BornPos, 3).Select(at => (at[0], at[1], at[2]))],
                Grounds = [.. (row.PlaceCond ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries).Select(id => int.Parse(id, CultureInfo.InvariantCulture))],
                Formulas = item.Categry == FurnitureCategory ? [.. (row.Formula ?? []).Select(FurnitureFormulaConfig.GetConfig).OfType<FurnitureFormulaConfig>().Select(Formula)] : [],
                CanBeTaken = row.CanRetrieve, Width = (int)row.Width, Length = (int)row.Length,
            };
        }

        static Formula Formula(FurnitureFormulaConfig row) => new((int)row.Id,
            [.. new[] { (row.Raw, row.Num), (row.Raw2, row.Num2), (row.Raw3, row.Num3), (row.Raw4, row.Num4), (row.Support, row.SupportNum) }
                .Where(need => need is { Item1: > 0, Item2: > 0 }).Select(need => new ItemCount((int)need.Item1, (int)need.Item2))],
            new ItemCount((int)row.ProductId, (int)row.ProductNum), (int)row.Time);

        static IReadOnlyList<ItemCount> Recipe(ItemConfig item) =>
            BlueprintConfig.GetConfig(item.BluePrintId) is { } print ? [.. print.Raw.Zip(print.Num, (raw, num) => new ItemCount((int)raw, (int)num))] : [];
    }
}
