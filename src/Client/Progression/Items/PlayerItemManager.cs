/*
 * Rebuilds the client's copy of the bag from each bag that the server sends. ReceiveUpdateBag is
 * the way in, also at login: Rebuild empties the lists and reads the text line by line,
 * SplitItemAdd cuts each line into stacks, and File puts these into the full list and that of
 * their category. ReceiveUpdateBag sends its events only after the lists are filled and sorted, so
 * listeners find the finished bag.
 */
using static Mox.Constants.ItemCategryConstants;

namespace Mox.Game;

/// <summary>The player's bag, in stacks sorted by category. These lists are refilled but never replaced, so references stay valid.</summary>
public sealed partial class PlayerItemManager : Singleton<PlayerItemManager>
{
    readonly List<PackItem> packItems = [], commonItems = [], equipItems = [], furnitureItems = [], drawingItems = [];
    int playerLoad;

    /// <summary>All stacks. The lists below hold those of one category.</summary>
    public List<PackItem> PackItems => packItems;
    public List<PackItem> CommonItems => commonItems;
    public List<PackItem> EquipItems => equipItems;
    public List<PackItem> FurnitureItems => furnitureItems;
    public List<PackItem> DrawingItems => drawingItems;
    public int PlayerLoad => playerLoad;

    /// <summary>The largest stack of that item. Its <c>m_ItemTotalCount</c> says how many the player has altogether.</summary>
    public PackItem? GetItem(int itemId) => packItems.Find(entry => entry.m_ItemID == itemId);

    /// <summary>
    /// The total over all stacks counts, so stacks of 20 and 5 satisfy a demand for 25. An item
    /// that isn't in the bag fails even for a count of 0.
    /// </summary>
    public bool CheckBagHaveItem(int itemID, int itemCount) =>
        packItems.Exists(entry => entry.m_ItemID == itemID && entry.m_ItemTotalCount >= itemCount);

    public void LoginReceive(LoginResponse reply)
    {
        if (reply.userHeroBag == null) return;
        ReceiveUpdateBag(reply.userHeroBag, true);
        ListenToCoolDowns();
    }

    public void ReceiveUpdateBag(UserItemsResp userBag, bool isLogin)
    {
        BagsReceived++;
        // Must be taken before Rebuild empties equipItems. The sets are compared without regard to
        // order, so after login a bag in which only food has changed starts no check of the
        // equipment.
        var equipmentBefore = EquipmentIds();
        Rebuild(userBag.items);
        EventConstants.MESSAGE_RESET_COMMON_BAG_CELL.Send();
        EventConstants.MESSAGE_FurnitureLogo_Update.Send();
        if (!isLogin) Controller.GuideController.Instance.UpdateAndCheckState();
        if (isLogin || !equipmentBefore.SetEquals(EquipmentIds())) EquipmentMgr.Instance.CheckEquipTip(isLogin);
        if (userBag.useItemId > 0) AddNewCD(userBag.useItemId);
    }

    HashSet<int> EquipmentIds() => [.. equipItems.Select(entry => entry.m_EquipUUID)];

    void Rebuild(string text)
    {
        foreach (var list in StackLists) list.Clear();
        InitBuildingItem();
        playerLoad = 0;
        foreach (var line in ItemText.Lines(text, nameof(PlayerItemManager), formOwner: "ItemDataMgr", expectsStrangers: true))
        {
            UpdateBuildingItem(line);
            // Counted before the line is split, so that each item adds its load once: 3 with a
            // load of 2 add 6.
            playerLoad += line.m_ItemCount * (int)line.m_ItemLoad;
            SplitItemAdd(line);
        }
        ResetDatasOrder();
        RefreshBuildingListItems();
    }

    public void SplitItemAdd(PackItem newData) => ItemText.Stacks(newData, packItems.Count).ForEach(File);

    /// <summary>
    /// Both lists get the same object, so a change to a stack shows in each. A category without a
    /// list leaves it in packItems only.
    /// </summary>
    void File(PackItem entry)
    {
        packItems.Add(entry);
        ListOf(entry)?.Add(entry);
    }

    List<PackItem>[] StackLists => [packItems, commonItems, equipItems, furnitureItems, drawingItems];

    List<PackItem>? ListOf(PackItem entry) => entry.m_ItemCategry switch
    {
        ItemCategry_1 => commonItems,
        ItemCategry_2 => equipItems,
        ItemCategry_3 => furnitureItems,
        ItemCategry_7 => drawingItems,
        _ => null,
    };

    public void CopyBaseData(PackItem newData, ItemConfig tableData) => ItemText.Fill(newData, tableData);
    public int PackItemCompare(PackItem a, PackItem b) => ItemText.Compare(a, b);
    public void ResetDataOrder(List<PackItem> list) => list.Sort(PackItemCompare);

    /// <summary>
    /// GetItem takes the first match, so it finds the largest stack only once the lists are sorted.
    /// </summary>
    public void ResetDatasOrder()
    {
        foreach (var list in StackLists) ResetDataOrder(list);
        ResetDataOrder(buildingItems);
    }
}
