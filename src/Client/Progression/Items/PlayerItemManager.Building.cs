using static Mox.Constants.ItemCategryConstants;

namespace Mox.Game;

// The pieces that the player can place in build mode. A placed piece leaves the bag at once, before the server has sent the changed bag.
public partial class PlayerItemManager
{
    /// <summary>One entry for every kind of piece, even for kinds that the player doesn't have.</summary>
    readonly List<PackItem> buildingItems = [];
    readonly List<PackItem> buildingListItems = [];

    /// <summary>The pieces that the player has, or can make at his level.</summary>
    public List<PackItem> BuildingItems => buildingListItems;

    /// <summary>How often the server has sent the bag. Each new bag again holds the pieces that build mode had taken out.</summary>
    internal int BagsReceived { get; private set; }

    public PackItem? GetBuildingItem(int itemId) => buildingItems.Find(entry => entry.m_ItemID == itemId);
    public bool CanBuildingItem() => buildingItems.Exists(entry => entry.m_ItemTotalCount >= 1);

    public void InitBuildingItem()
    {
        buildingItems.Clear();
        foreach (var id in GameConfig.BuildingList)
            if (ItemConfig.GetConfig(id) is { } row) buildingItems.Add(ItemText.Fill(new PackItem { m_ItemID = (int)id }, row));
    }

    public void UpdateBuildingItem(PackItem line)
    {
        if (GetBuildingItem(line.m_ItemID) is { } piece) piece.m_ItemCount = piece.m_ItemTotalCount = line.m_ItemCount;
    }

    public void RefreshBuildingListItems()
    {
        buildingListItems.Clear();
        buildingListItems.AddRange(buildingItems.FindAll(piece => piece.m_ItemCount >= 1 || piece.m_ItemTotalCount >= 1 || IsKnown(piece)));

        static bool IsKnown(PackItem piece) =>
            ItemConfig.GetConfig((uint)piece.m_ItemID) is { } item
            && BlueprintConfig.GetConfig(item.BluePrintId) is { UnlockType: HeroMgr.UnlockedByLevel } recipe
            && HeroMgr.Instance.MainHero?.level >= recipe.UnlockNum;
    }

    /// <summary>The first material that the player lacks for that piece; 0 when he has the piece, or all its materials.</summary>
    public int GetBuildLackItemId(int itemId)
    {
        if (Held(itemId) >= 1) return 0;
        if (ItemConfig.GetConfig((uint)itemId) is not { } item)
        {
            LogUtils.Error($"the table Item has no row {itemId}, so that piece can't be built");
            return 0;
        }
        foreach (var (material, count) in Materials(item))
            if (Held(material) - Promised(material) < count) return material;
        return 0;
    }

    static IEnumerable<(int Material, int Count)> Materials(ItemConfig piece) =>
        BlueprintConfig.GetConfig(piece.BluePrintId) is { Raw: { } raw, Num: { } needed } && raw.Length == needed.Length
            ? raw.Zip(needed, static (material, count) => ((int)material, (int)count)) : [];

    /// <summary>How much of a material is needed for pieces that the server hasn't placed yet. It stays in the bag until then.</summary>
    int Promised(int material) => BuildingManager.Instance.OnTheirWay
        .Where(piece => Held(piece.GetItemId()) < 1 && piece.Item != null)
        .Sum(piece => Materials(piece.Item!).Where(part => part.Material == material).Sum(static part => part.Count));

    int Held(int itemId) => GetItem(itemId)?.m_ItemTotalCount ?? 0;

    /// <summary>Takes one item of that kind out of the bag, because it is being placed.</summary>
    public void RemoveItem(int itemId)
    {
        if (GetBuildingItem(itemId) is { } piece) ChangePieces(piece, piece.m_ItemCount > 0 ? -1 : 0);
        else if (GetItem(itemId) is not { } entry) return;
        else if (entry.m_ItemTotalCount > 1) entry.m_ItemTotalCount--;
        else
        {
            packItems.Remove(entry);
            ListOf(entry)?.Remove(entry);
        }
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
    }

    /// <summary>Puts one item of that kind back into the bag, because it isn't placed after all. Does nothing for a piece that is made from materials.</summary>
    public void AddItem(int itemId)
    {
        if (GetBuildingItem(itemId) is { } piece) ChangePieces(piece, piece.m_ItemCount < Held(itemId) ? 1 : 0);
        else if (GetItem(itemId) is { } entry) entry.m_ItemTotalCount++;
        else if (ItemConfig.GetConfig((uint)itemId) is { } row) File(ItemText.Fill(new() { m_ItemID = itemId, m_ItemCount = 1, m_ItemTotalCount = 1 }, row));
        else return;
        ResetDatasOrder();
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
    }

    void ChangePieces(PackItem piece, int by)
    {
        piece.m_ItemCount += by;
        piece.m_ItemTotalCount += by;
        RefreshBuildingListItems();
    }

    /// <summary>Takes a blueprint out of the bag while it is being placed. Null for other categories.</summary>
    public PackItem? RemoveItemByUUID(int itemType, int uuid)
    {
        if (!IsDrawings(itemType) || drawingItems.Find(entry => entry.m_EquipUUID == uuid) is not { } drawing) return null;
        drawingItems.Remove(drawing);
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
        return drawing;
    }

    public void AddItemByUUID(int itemType, PackItem item)
    {
        if (IsDrawings(itemType)) drawingItems.Add(item);
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
    }

    static bool IsDrawings(int itemType) => itemType switch
    {
        ItemCategry_7 => true,
        >= ItemCategry_1 and <= ItemCategry_4 => false,
        _ => throw new ArgumentOutOfRangeException(nameof(itemType)),
    };
}
