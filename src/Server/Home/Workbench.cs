using System;
using System.Collections.Generic;
using System.Linq;
using request;
using response;

namespace Nerrin.Server;

/// <summary>What a workbench makes of what, in seconds.</summary>
public sealed record Formula(int Id, IReadOnlyList<ItemCount> Needs, ItemCount Product, int Seconds);

/// <summary>A workbench at work. Materials stay in their slots until the product is done. Nothing is kept before <see cref="Save"/>.</summary>
sealed class Workbench(UserFurniture bench)
{
    const int MostInSlot = 9999;

    // Five for materials, the last for the product.
    readonly ItemCount?[] slots = [.. new[] { bench.inItem1, bench.inItem2, bench.inItem3, bench.inItem4, bench.inItem5, bench.outItem }
        .Select(text => ItemCount.Parse(text).FirstOrDefault())];

    public IEnumerable<ItemCount> Contents => slots.OfType<ItemCount>().Where(item => item.Count > 0);

    /// <summary>Fills the slots that are named with what they shall hold, and tells what that takes out of the bag; below 0 it goes back.</summary>
    public IReadOnlyList<ItemCount> Fill(WorkbenchReq wanted)
    {
        var before = Contents.Select(item => item with { Count = -item.Count }).ToArray();
        var texts = new[] { wanted.inItem1, wanted.inItem2, wanted.inItem3, wanted.inItem4, wanted.inItem5, wanted.outItem };
        for (var i = 0; i < slots.Length; i++)
        {
            if (ItemCount.Parse(texts[i]) is not [{ Count: >= 0 and <= MostInSlot } item]) continue;
            // A product can only be taken.
            if (i < 5 || slots[i] is { } made && made.Item == item.Item && made.Count >= item.Count) slots[i] = item;
        }
        return [.. Contents.Concat(before).GroupBy(item => item.Item).Select(all => new ItemCount(all.Key, all.Sum(item => item.Count)))];
    }

    /// <summary>Ends what is due and begins what can be made.</summary>
    public void Work(IReadOnlyList<Formula> formulas, int now)
    {
        if (bench.isBeginCountDown && formulas.FirstOrDefault(f => f.Id == bench.formulaId) is { } running && CanMake(running))
        {
            if (now < bench.endTime) return;
            foreach (var need in running.Needs) Use(need);
            slots[5] = running.Product with { Count = running.Product.Count + (slots[5]?.Count ?? 0) };
        }
        var next = formulas.FirstOrDefault(CanMake);
        (bench.formulaId, bench.isBeginCountDown) = (next?.Id ?? 0, next != null);
        (bench.beginTime, bench.endTime) = next == null ? (0, 0) : (now, now + next.Seconds);
    }

    public void Save()
    {
        var texts = slots.Select(item => item is { Count: > 0 } ? FormattableString.Invariant($"{item.Item},{item.Count}") : "").ToArray();
        (bench.inItem1, bench.inItem2, bench.inItem3, bench.inItem4, bench.inItem5, bench.outItem) = (texts[0], texts[1], texts[2], texts[3], texts[4], texts[5]);
    }

    bool CanMake(Formula formula) =>
        formula.Needs.All(need => slots.Take(5).Sum(item => item?.Item == need.Item ? item.Count : 0) >= need.Count)
        && (slots[5] is not { Count: > 0 } made || made.Item == formula.Product.Item);

    void Use(ItemCount need)
    {
        var left = need.Count;
        for (var i = 0; i < 5; i++)
        {
            if (slots[i] is not { } item || item.Item != need.Item) continue;
            var used = Math.Min(left, item.Count);
            left -= used;
            slots[i] = item with { Count = item.Count - used };
        }
    }
}
