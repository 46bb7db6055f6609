/*
 * Keeps the recipes that the player can see and marks those he has learned. TakeRecipes builds the
 * lists from the table at login; after that, UnlockBluePrintHandle and ResetBluePrintHandle change
 * only what is learned, and send an event for the panel. What is learned is kept twice, in
 * bluePrintUnlockList and as a flag in each entry, and both must change together. The blueprints
 * that lie in furniture are kept apart from this, in a map that is refilled one piece of furniture
 * at a time.
 */
namespace Mox.Manager;

// The recipes, which the tables call blueprints, and which of them the player has learned.
public partial class HeroMgr
{
    /// <summary>
    /// WeaponRecipe and DrawingCategory are both 1 but don't clash: the first three are compared
    /// with m_Type, the last with m_Category.
    /// </summary>
    const int WeaponRecipe = 1, EquipmentRecipe = 2, BuildingRecipe = 3, DrawingCategory = 1;
    const int MoveDrawing = 6;
    const string SomethingNew = "1001811";

    List<int> bluePrintUnlockList = [];

    // A recipe is in the list of all recipes and in those of its categories, as the same object.
    readonly List<BluePrintItem> _BluePrintList = [], _BPBuildingList = [], _BPEquipList = [], _BPWeaponList = [], _BPDrawingList = [];
    readonly Dictionary<int, List<ItemSpec>> _BPDrawingMap = [];

    public List<BluePrintItem> BluePrintList => _BluePrintList;
    public List<BluePrintItem> BPBuildingList => _BPBuildingList;
    public List<BluePrintItem> BPEquipList => _BPEquipList;
    public List<BluePrintItem> BPWeaponList => _BPWeaponList;
    public List<BluePrintItem> BPDrawingList => _BPDrawingList;

    /// <summary>The blueprints that lie in furniture, by the furniture's id.</summary>
    public Dictionary<int, List<ItemSpec>> BPDrawingMap => _BPDrawingMap;

    /// <summary>
    /// Login clears these lists and ResetDataOrder sorts them, so a list missing here would keep
    /// its old entries at the next login.
    /// </summary>
    List<BluePrintItem>[] RecipeLists => [_BluePrintList, _BPBuildingList, _BPEquipList, _BPWeaponList, _BPDrawingList];

    public bool IsBluePrintUnlocked(int itemID) => bluePrintUnlockList.Contains(itemID);

    void TakeRecipes(LoginResponse reply)
    {
        foreach (var list in RecipeLists) list.Clear();
        // Must be set before the loop, which asks IsBluePrintUnlocked about each row.
        bluePrintUnlockList = reply.userBluePrints;
        foreach (var row in BlueprintConfig.All)
        {
            // Hidden rows are always left out; in a review package, so are those with another
            // UnlockType than UnlockedByLevel. Their ids can still be in bluePrintUnlockList.
            if (!row.IsShow || Data.IsReviewPkg && row.UnlockType != UnlockedByLevel) continue;
            BluePrintItemAdd(new BluePrintItem
            {
                m_ItemID = (int)row.Id, m_IsUnocaked = IsBluePrintUnlocked((int)row.Id),
                m_Type = (int)row.Type, m_OrderID = row.Order, m_Category = (int)row.Category,
            });
        }
        ResetDataOrder();
        _BPDrawingMap.Clear();
        reply.userBlueprintBoxList.ForEach(RefreshBluePrintDrawingItemData);
    }

    /// <summary>
    /// Type and category are independent: an entry with 1 for both goes into the full, the weapon
    /// and the drawing list. It is only appended, so ResetDataOrder has to follow.
    /// </summary>
    public void BluePrintItemAdd(BluePrintItem entry)
    {
        _BluePrintList.Add(entry);
        var ofItsType = entry.m_Type switch { BuildingRecipe => _BPBuildingList, EquipmentRecipe => _BPEquipList, WeaponRecipe => _BPWeaponList, _ => null };
        ofItsType?.Add(entry);
        if (entry.m_Category == DrawingCategory) _BPDrawingList.Add(entry);
    }

    public void ResetDataOrder() => Array.ForEach(RecipeLists, list => list.Sort(ItemCompare));
    /// <summary>
    /// The higher order number comes first, 30 before 10.
    /// </summary>
    public int ItemCompare(BluePrintItem a, BluePrintItem b) => b.m_OrderID.CompareTo(a.m_OrderID);

    /// <summary>
    /// Replaces all that was known of this furniture. "1001,3;1002,1" gives two entries; parts that
    /// don't yield exactly two numbers are dropped, and if none is left, the id gets an empty list.
    /// </summary>
    public void RefreshBluePrintDrawingItemData(UserBoxItemsResp data) => _BPDrawingMap[data.furnitureId] =
    [
        .. data.items.Split(';').Select(ItemText.Numbers).Where(numbers => numbers is [_, _])
            .Select(pair => new ItemSpec { itemId = pair![0], itemCount = pair[1] }),
    ];

    public void ReceiveUpdateBluePrintDrawingItemData(UserBoxItemsResp data)
    {
        RefreshBluePrintDrawingItemData(data);
        EventConstants.MESSAGE_BLUE_DETAIL_REFRESH.Send();
    }

    public void UnlockBluePrintHandle(List<int> addItem)
    {
        foreach (var id in addItem)
            if (Unlock(id) is { } fault) LogUtils.Error($"[HeroMgr] UnlockBluePrintHandle {fault} : {id}");
        RefreshBluePanel();
    }

    /// <returns>What is wrong; null when the recipe was unlocked.</returns>
    string? Unlock(int id)
    {
        if (BlueprintConfig.GetConfig((uint)id) == null) return "id not in table";
        if (IsBluePrintUnlocked(id)) return "repeat id";
        // Added before the search below, so a recipe that isn't shown counts as learned although a
        // fault is returned.
        bluePrintUnlockList.Add(id);
        if (_BluePrintList.Find(entry => entry.m_ItemID == id) is not { } shown) return "lack of data in _BluePrintList";
        shown.m_IsUnocaked = true;
        return null;
    }

    /// <summary>Makes the player forget all recipes except those with the given ids.</summary>
    public void ResetBluePrintHandle(List<int> reservedID)
    {
        // Unlock adds to this list later, so it gets its own copy and the caller's stays
        // unchanged.
        bluePrintUnlockList = [.. reservedID];
        foreach (var entry in _BluePrintList) entry.m_IsUnocaked = IsBluePrintUnlocked(entry.m_ItemID);
        RefreshBluePanel();
    }

    /// <summary>Tells the player what these recipes make.</summary>
    public void OnAutoEquipTips(List<int> bluePrints)
    {
        foreach (var id in bluePrints)
            if (BlueprintConfig.GetConfig((uint)id) is { } recipe && ItemConfig.GetConfig(recipe.ProductId) is { } product)
                GuiUtils.ShowNews(SomethingNew, LanguageString.GetLang(product.Name));
    }

    public void RefreshBluePanel() => EventConstants.BC_MESSAGE_BLUE_OPERATION_CALLBACK.Send();

    /// <param name="operationType">The number of the operation, as scripts and the server know it.</param>
    public void SendBluePrintMessage(int bpID, int operationType) =>
        Data.SendData(new ItemReq { item = new ItemSpec { itemId = bpID, itemCount = operationType } }, ClientRequestId.BLUEPRINT_OPT);

    public void BluePrintMoveDrawing(int targetID, int itemID, int itemCount) => FurnitureItemMgr.SendMove(
        new MoveItemReq { itemTo = targetID, optType = MoveDrawing, item = { new ItemSpec { itemId = itemID, itemCount = itemCount } } });
}
