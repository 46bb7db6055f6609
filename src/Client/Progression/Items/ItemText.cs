namespace Mox.Game;

/// <summary>
/// Reads the text in which the server sends the content of a bag, chest or pack: "1001,25;7" means 25 of item 1001, and the piece with the id 7.
/// An entry that can't be read is logged, and the others count.
/// </summary>
public static class ItemText
{
    /// <summary>The most stacks that a list is split into. No bag or chest has room for more, but a server may send any count.</summary>
    const int MostStacks = 1000;

    /// <summary>Whether an id is that of a blueprint. All others belong to equipment.</summary>
    public static bool IsDrawing(int instanceId) => instanceId is >= 1000002 and <= 2000000;

    /// <summary>Reads the content as stacks, sorted as the bag shows them.</summary>
    /// <param name="owner">A name for the start of log lines, in brackets.</param>
    /// <param name="split">Whether entries are split into stacks. If not, each entry stays one, however many items it holds.</param>
    public static List<PackItem> Parse(string? text, string owner, bool split = true)
    {
        var entries = new List<PackItem>();
        foreach (var line in Lines(text, owner))
        {
            if (split) entries.AddRange(Stacks(line, entries.Count));
            else entries.Add(line);
        }
        entries.Sort(Compare);
        return entries;
    }

    /// <summary>Reads the content, with one entry for each in the text, in the same order, and completed from the item's row.</summary>
    /// <param name="formOwner">The name for log lines about malformed entries, if it differs.</param>
    /// <param name="expectsStrangers">Whether unknown ids of pieces are normal rather than an error.</param>
    public static IEnumerable<PackItem> Lines(string? text, string owner, string? formOwner = null, bool expectsStrangers = false)
    {
        var lines = (text ?? "").Split(';');
        for (var index = 0; index < lines.Length; index++)
        {
            if (lines[index] == "") continue;
            PackItem? entry = null;
            switch (Numbers(lines[index]))
            {
                case [var item, var count]: entry = new PackItem { m_ItemID = item, m_ItemCount = count }; break;
                case [var id] when (entry = Instance(id)) != null: break;
                case [var id]:
                    var complaint = $"[{owner}] there is no {(IsDrawing(id) ? "blueprint" : "equipment")} {id}";
                    if (expectsStrangers) LogUtils.Debug(complaint);
                    else LogUtils.Error(complaint);
                    break;
                default: LogUtils.Error($"[{formOwner ?? owner}] {index} {lines[index]}"); break;
            }
            if (entry == null) continue;
            entry.m_ItemTotalCount = entry.m_ItemCount;
            if (ItemConfig.GetConfig((uint)entry.m_ItemID) is { } row) yield return Fill(entry, row);
            else LogUtils.Error($"[{owner}] the table Item has no row {entry.m_ItemID}");
        }
    }

    /// <summary>Reads the content of a store with one slot: an item and its count. Without a row for the item only those two are set.</summary>
    public static PackItem? Cell(string? text, string owner)
    {
        if (Numbers((text ?? "").Split(';')[0]) is not [var item, var count]) return null;
        var cell = new PackItem { m_ItemID = item, m_ItemCount = count };
        if (ItemConfig.GetConfig((uint)item) is { } row) return Fill(cell, row);
        LogUtils.Error($"[{owner}] the table Item has no row {item}");
        return cell;
    }

    /// <summary>The entry's numbers; null unless all of its parts are integers.</summary>
    internal static int[]? Numbers(string line)
    {
        var parts = line.Split(',');
        var numbers = new int[parts.Length];
        for (var i = 0; i < parts.Length; i++)
            if (!int.TryParse(parts[i], CultureInfo.InvariantCulture, out numbers[i])) return null;
        return numbers;
    }

    static PackItem? Instance(int id)
    {
        if (FindInstance(id) is not var (item, durability)) return null;
        var entry = new PackItem { m_ItemID = item, m_ItemCount = 1, m_EquipUUID = id };
        entry.m_ItemValueMap[(uint)MoxItemValueType.EEndure] = durability;
        return entry;
    }

    internal static (int Item, int Durability)? FindInstance(int id)
    {
        if (IsDrawing(id)) return BuildingBlueprintMgr.Instance.GetBuildingEquipById(id) is { } drawing ? (drawing.itemId, drawing.durability) : null;
        return EquipmentMgr.Instance.GetEquipById(id) is { } piece ? (piece.itemId, piece.durability) : null;
    }

    /// <summary>Writes "5 × Roast", or just "Roast" for a single one.</summary>
    internal static string Counted(string name, int count) => count > 1 ? $"{count} × {name}" : name;

    /// <summary>Describes a table's "1706,3;1704,2" as "3 × Roast, 2 × Water".</summary>
    internal static string Describe(string? goods) => string.Join(", ",
        from entry in (goods ?? "").Split(';', StringSplitOptions.RemoveEmptyEntries)
        let numbers = Numbers(entry)
        where numbers is [_, _, ..]
        select Counted(LanguageString.GetLang(ItemConfig.GetConfig((uint)numbers[0])?.Name), numbers[1]));

    /// <summary>Splits an entry into stacks: first the full ones, then the rest. Each stack also holds the count of the whole entry.</summary>
    /// <param name="before">How many stacks the list already has.</param>
    public static List<PackItem> Stacks(PackItem line, int before)
    {
        var stacks = new List<PackItem>();
        line.m_ItemTotalCount = line.m_ItemCount;
        if (line.m_StackLimit < 1) LogUtils.Error($"item {line.m_ItemID} has no StackNum");
        else if (ItemConfig.GetConfig((uint)line.m_ItemID) is { } row)
            for (; line.m_ItemCount > line.m_StackLimit && before + stacks.Count < MostStacks - 1; line.m_ItemCount -= line.m_StackLimit)
                stacks.Add(Fill(new() { m_ItemID = line.m_ItemID, m_ItemCount = line.m_StackLimit, m_ItemTotalCount = line.m_ItemTotalCount }, row));
        stacks.Add(line);
        return stacks;
    }

    public static PackItem Fill(PackItem entry, ItemConfig row)
    {
        (entry.m_ItemCategry, entry.m_ItemType) = (row.Categry, row.Type);
        (entry.m_ItemName, entry.m_ItemDesc, entry.m_IconPath) = (row.Name, row.Desc, row.Icon);
        (entry.m_ItemLoad, entry.m_OrderID, entry.m_RelatedID, entry.m_StackLimit) = (row.Weight, row.Order, row.RelatedId, row.StackNum);
        return entry;
    }

    /// <summary>Sorts by the items' order, then by count. Ids decide the rest, so that everything keeps its place when the list is rebuilt.</summary>
    public static int Compare(PackItem a, PackItem b) =>
        (b.m_OrderID, b.m_ItemCount, a.m_ItemID, a.m_EquipUUID).CompareTo((a.m_OrderID, a.m_ItemCount, b.m_ItemID, b.m_EquipUUID));
}
