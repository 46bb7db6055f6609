namespace common;

// A resource's record: what the tables say about its kind, what is in it, and how long only its owner may take the contents.
public partial class Resource
{
    /// <summary>Kinds of items that don't stack. Each entry is a single piece, and its number is the piece's durability.</summary>
    const uint Equipment = 2, Drawing = 7;

    readonly List<PackItem> _itemList = [];

    internal GatherConfig? Row => GatherConfig.GetConfig((uint)configId);

    /// <summary>How near the hero has to be to choose the resource, and how near to gather it.</summary>
    public float objRange => Row?.ObjRange ?? 1;
    public float gatherRange => Row?.GatherRange ?? 1;
    public float opCircleDiameter => Row?.OpCircleDiameter ?? 1;
    public int type => (int)(Row?.Type ?? 1);
    public uint gatherEffectId => Row?.GatherEffect ?? 0;
    /// <summary>Seconds from the start of a blow until it lands.</summary>
    public float disappearTime => Row?.DisappearTime ?? 0;
    public uint currentWeight => (uint)_itemList.Sum(Load);

    internal int LeftFreezeTime => Math.Max(0, TimeUtils.GetLeftSeconds(freezeExpireTime));

    public void Update(Resource res)
    {
        if (res.itemStr != itemStr)
        {
            itemStr = res.itemStr;
            ParseItemsFromString();
            EventConstants.MESSAGE_BOX_RESET_CELL.Send();
        }
        hp = res.hp;
    }

    /// <summary>The items in a box; always the same list.</summary>
    public List<PackItem> GetItems()
    {
        if (type == ResourceKind.Box && _itemList.Count == 0) ParseItemsFromString();
        return _itemList;
    }

    public int GetItemsLoadsFromString(string itemsStr) => Entries(itemsStr).Sum(Load);

    static int Load(PackItem item) => item.m_ItemCount * (int)item.m_ItemLoad;
    static IEnumerable<PackItem> Entries(string text) => text.Split(';').Select(ParseItemFromString).OfType<PackItem>();

    void ParseItemsFromString()
    {
        _itemList.Clear();
        foreach (var entry in Entries(itemStr)) SplitItemAdd(entry);
        PlayerItemManager.Instance.ResetDataOrder(_itemList);
    }

    /// <summary>Reads an item from a text "id,amount"; null for any other text.</summary>
    static PackItem? ParseItemFromString(string itemStr)
    {
        if (itemStr.Split(',') is not [var first, var second]) return null;
        var plain = CultureInfo.InvariantCulture;
        if (!int.TryParse(first, plain, out var id)) return Damaged(itemStr);
        if (Rows.Found(ItemConfig.GetConfig((uint)id), id) is not { } row) return null;
        if (row.Categry is not (Equipment or Drawing))
            return int.TryParse(second, plain, out var amount) ? Entry(row, amount) : Damaged(itemStr);
        if (!float.TryParse(second, plain, out var durability)) return Damaged(itemStr);
        var piece = Entry(row, 1);
        piece.m_ItemValueMap[(uint)MoxItemValueType.EEndure] = durability;
        return piece;
    }

    static PackItem? Damaged(string entry)
    {
        LogUtils.Error($"a resource contains '{entry}', which isn't an item");
        return null;
    }

    static PackItem Entry(ItemConfig row, int count) =>
        ItemText.Fill(new PackItem { m_ItemID = (int)row.Id, m_ItemCount = count, m_ItemTotalCount = count }, row);

    void SplitItemAdd(PackItem newData) => _itemList.AddRange(ItemText.Stacks(newData, _itemList.Count));

    public bool CanUseGatherBoxItems() => LeftFreezeTime == 0 || (ulong)uid == Data.myId;
    public string GetLeftFreezeTimeStr() => TimeUtils.GetTimeDesc(LeftFreezeTime);
    public float GetLeftFreezeTimeRate() => Row is { PVPFreezeTime: > 0 and var whole } ? LeftFreezeTime / whole : 0;
}
