namespace Nerrin.Server;

/// <summary>
/// The work of a workbench, done on its record. Materials are in slots 1 to 4, and are used up when a product is finished. Fuel is in slot 5, and
/// keeps burning once it is lit. Work that is stopped starts over.
/// </summary>
sealed class Bench(UserFurniture record)
{
    public const int Fuel = 5, Product = 6;

    static readonly ItemCount Nothing = new(0, 0);

    FurnitureConfig Row => Furnishings.Row(record.itemId)!;
    IEnumerable<FurnitureFormulaConfig> Formulas => (Row.Formula ?? []).Select(FurnitureFormulaConfig.GetConfig).OfType<FurnitureFormulaConfig>();

    public FurnitureFormulaConfig? Running => record.endTime > 0 ? FurnitureFormulaConfig.GetConfig((uint)record.formulaId) : null;
    /// <summary>The byproducts of the work. The record has no slot for them, so the player gets them with the product.</summary>
    public IReadOnlyList<ItemCount> Byproducts => ItemCount.Parse(record.byproducts);
    public bool IsEmpty => Enumerable.Range(1, Product).All(slot => this[slot] == Nothing);

    public ItemCount this[int slot]
    {
        get => ItemCount.Parse(new[] { record.inItem1, record.inItem2, record.inItem3, record.inItem4, record.inItem5, record.outItem }[slot - 1]) is [var held] ? held : Nothing;
        set
        {
            var text = ItemText.Change("", value.Item, value.Count);
            _ = slot switch
            {
                1 => record.inItem1 = text, 2 => record.inItem2 = text, 3 => record.inItem3 = text, 4 => record.inItem4 = text,
                Fuel => record.inItem5 = text, _ => record.outItem = text,
            };
        }
    }

    /// <summary>What the formula needs in one of the slots 1 to 4. A support material replaces the second material.</summary>
    static ItemCount Need(FurnitureFormulaConfig formula, int slot)
    {
        var (item, count) = slot switch
        {
            1 => (formula.Raw, formula.Num),
            2 => formula.Raw2 != 0 ? (formula.Raw2, formula.Num2) : (formula.Support, formula.SupportNum),
            3 => (formula.Raw3, formula.Num3),
            _ => (formula.Raw4, formula.Num4),
        };
        return new ItemCount((int)item, (int)count);
    }

    static IEnumerable<int> MaterialSlots(FurnitureFormulaConfig formula) => Enumerable.Range(1, Fuel - 1).Where(slot => Need(formula, slot).Count > 0);

    public bool Takes(int slot, int item) => Formulas.Any(formula => slot == Fuel ? BurnTime(formula, item) > 0 : Need(formula, slot).Item == item);
    public long Room(int slot) => slot == Fuel ? Row.SupportUplimit : Row.RawUplimit;

    static int BurnTime(FurnitureFormulaConfig formula, int item) =>
        (int)(formula.FuelItemId ?? []).Zip(formula.FuelAddTime ?? []).FirstOrDefault(fuel => fuel.First == item).Second;

    static bool NeedsFuel(FurnitureFormulaConfig formula) => formula.FuelItemId is [> 0, ..];

    /// <summary>How many products can be made from the materials that are there, and fit in the product's slot.</summary>
    public int Rounds(FurnitureFormulaConfig formula)
    {
        if (this[Product] != Nothing && this[Product].Item != formula.ProductId) return 0;
        return MaterialSlots(formula).Select(slot => this[slot].Item == Need(formula, slot).Item ? this[slot].Count / Need(formula, slot).Count : 0)
            .Append(((int)Row.ProductUplimit - this[Product].Count) / Math.Max(1, (int)formula.ProductNum)).Min();
    }

    /// <summary>Catches up on all work that is due, and begins whatever can be done next. Returns true if the record has changed.</summary>
    public bool CatchUp(int now, Random chance)
    {
        var before = (record.beginTime, record.endTime, record.fuelEndTime);
        if (record.endTime > 0 && (Running is not { } begun || Rounds(begun) < 1 || !Furnishings.Works(record))) Stop();
        while (Running is { } formula)
        {
            var runsOut = NeedsFuel(formula) && record.fuelEndTime < record.endTime;
            var next = runsOut ? record.fuelEndTime : record.endTime;
            if (next > now) break;
            if (!runsOut) Finish(formula, next, chance);
            else if (!Light(formula, next)) Stop();
        }
        if (record.fuelEndTime <= now) record.fuelBeginTime = record.fuelEndTime = 0;
        if (Running == null) Begin(now);
        return before != (record.beginTime, record.endTime, record.fuelEndTime);
    }

    /// <summary>Makes the product, unless the work fails, and begins the next one.</summary>
    public void Finish(FurnitureFormulaConfig formula, int at, Random chance)
    {
        foreach (var slot in MaterialSlots(formula)) this[slot] = this[slot] with { Count = this[slot].Count - Need(formula, slot).Count };
        if (Succeeds(formula.Prob))
        {
            this[Product] = new ItemCount((int)formula.ProductId, this[Product].Count + Math.Max(1, (int)formula.ProductNum));
            if (formula.ProductId2 != 0 && Succeeds(formula.Prob2)) Add(formula.ProductId2, formula.ProductNum2);
            if (formula.ProductId3 != 0 && Succeeds(formula.Prob3)) Add(formula.ProductId3, formula.ProductNum3);
        }
        Stop();
        Begin(at);

        bool Succeeds(uint percent) => percent == 0 || chance.Next(100) < percent;
        void Add(uint item, uint count) => record.byproducts = ItemText.Change(record.byproducts, (int)item, Math.Max(1, (int)count));
    }

    /// <summary>Takes out that many of the product, and all byproducts.</summary>
    public void Take(int count)
    {
        this[Product] = this[Product] with { Count = this[Product].Count - count };
        record.byproducts = "";
    }

    void Begin(int at)
    {
        if (!Furnishings.Works(record) || Formulas.FirstOrDefault(formula => Rounds(formula) > 0) is not { } next) return;
        if (NeedsFuel(next) && record.fuelEndTime <= at && !Light(next, at)) return;
        (record.formulaId, record.beginTime, record.endTime, record.isBeginCountDown) = ((int)next.Id, at, at + (int)next.Time, true);
    }

    void Stop() => (record.beginTime, record.endTime, record.isBeginCountDown) = (0, 0, false);

    bool Light(FurnitureFormulaConfig formula, int at)
    {
        if (BurnTime(formula, this[Fuel].Item) is not (> 0 and var seconds)) return false;
        this[Fuel] = this[Fuel] with { Count = this[Fuel].Count - 1 };
        (record.fuelBeginTime, record.fuelEndTime) = (at, at + seconds);
        return true;
    }
}
