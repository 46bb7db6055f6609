/*
 * Works out which materials a new building or piece of furniture takes, and reports a fault
 * wherever repairing it from nothing would take more of some material. Check first fills newParts
 * from the blueprints, then extends it to upgraded things, and compares only when both are done.
 * Things for which no cost was found are skipped. Costs are keyed by item id, while repair and
 * upgrade columns are in the detail tables, so Things pairs the two.
 */
using System;
using System.Collections.Generic;
using System.Linq;

namespace Nerrin.World;

/// <summary>
/// Rejects things at home that cost more to repair than to make again. Manufactured materials, such as planks, are also compared by what they are made of.
/// </summary>
public sealed class RepairPrices(Job job, TableSources sources, List<PackedTable> packed)
{
    private readonly Dictionary<uint, Dictionary<uint, float>> newParts = [];

    public void Check()
    {
        foreach (var row in Rows("Blueprint"))
            if (Number("Blueprint", row, "ProductId") is var product and > 0) newParts[product] = Sum(Recipe(row));
        // An upgrade costs what its predecessor costs plus UpgradeStuff. The predecessor must
        // already be in newParts, so a chain of upgrades depends on the order of the items. TryAdd
        // keeps a cost that a blueprint has set.
        foreach (var name in (string[])["Building", "Furniture"])
            foreach (var (item, row) in Things(name))
                if (newParts.TryGetValue(item, out var old) && Number(name, row, "NextLevelId") is var better and > 0)
                    newParts.TryAdd(better, Sum(old.Select(part => (part.Key, part.Value)).Concat(Listed(name, row, "UpgradeStuff"))));
        foreach (var name in (string[])["Building", "Furniture"])
            foreach (var (item, row) in Things(name))
                if (newParts.TryGetValue(item, out var parts)) Compare(name, row, parts);
    }

    private void Compare(string name, object?[] row, Dictionary<uint, float> parts)
    {
        // Repairs come in whole portions: a FixPercent of 0.3 gives 1 / 0.3 = 3.33, so 4 portions.
        // Without a value, one portion is enough.
        var portions = MathF.Ceiling(1 / (Table(name).Cell(row, "FixPercent") as float? ?? 1));
        // A material that a new one doesn't take counts as 0 there, so any amount of it is a
        // fault.
        foreach (var (material, count) in Listed(name, row, "FixMaterial"))
            if (count * portions > parts.GetValueOrDefault(material))
                job.Fault(sources.Rows(name)[PackedTable.IdOf(row)],
                    $"{name} {PackedTable.IdOf(row)}, FixMaterial: a ruin would take {count * portions} of item {material}, and a new one {parts.GetValueOrDefault(material)}");
    }

    /// <summary>The rows of a table of things, each with the item that it belongs to.</summary>
    private IEnumerable<(uint Item, object?[] Row)> Things(string name)
    {
        var category = name == "Building" ? 4u : 3u;
        var rows = Rows(name).ToDictionary(PackedTable.IdOf);
        foreach (var item in Rows("Item").Where(item => Number("Item", item, "Categry") == category))
            if (rows.TryGetValue(Number("Item", item, "RelatedId"), out var row)) yield return (PackedTable.IdOf(item), row);
    }

    private Dictionary<uint, float> Sum(IEnumerable<(uint Item, float Count)> goods)
    {
        var sum = new Dictionary<uint, float>();
        foreach (var (item, count) in goods.SelectMany(WithRaw)) sum[item] = sum.GetValueOrDefault(item) + count;
        return sum;
    }

    /// <summary>
    /// Returns the good itself and its raw materials, one level deep. If 2 raw make 4 planks, 10
    /// planks also count as 10 * 2 / 4 = 5 raw.
    /// </summary>
    private IEnumerable<(uint Item, float Count)> WithRaw((uint Item, float Count) good)
    {
        yield return good;
        foreach (var row in Rows("FurnitureFormula").Where(row => Number("FurnitureFormula", row, "ProductId") == good.Item && Number("FurnitureFormula", row, "Raw") != good.Item))
            yield return (Number("FurnitureFormula", row, "Raw"), good.Count * Number("FurnitureFormula", row, "Num") / Math.Max(1, Number("FurnitureFormula", row, "ProductNum")));
    }

    private IEnumerable<(uint, float)> Recipe(object?[] row) =>
        (Table("Blueprint").Cell(row, "Raw") as uint[] ?? []).Zip(Table("Blueprint").Cell(row, "Num") as uint[] ?? [], (raw, count) => (raw, (float)count));

    /// <summary>
    /// Reads "1001,3;1002,1" as 3 of 1001 and 1 of 1002; entries of any other form are passed over
    /// without a fault.
    /// </summary>
    private IEnumerable<(uint Item, float Count)> Listed(string name, object?[] row, string column)
    {
        foreach (var part in (Table(name).Cell(row, column) as string ?? "").Split(';'))
            if (part.Split(',') is [var item, var count] && uint.TryParse(item, out var id) && uint.TryParse(count, out var number)) yield return (id, number);
    }

    private PackedTable Table(string name) => packed.Find(table => table.Name == name)!;
    private IEnumerable<object?[]> Rows(string name) => Table(name).Rows;
    private uint Number(string name, object?[] row, string column) => Table(name).Cell(row, column) as uint? ?? 0;
}
