/*
 * Holds a player's possessions: the pack with its money and cooldowns, the equipment, and records
 * for single items and loot. Lists and arrays of the player's parts start empty rather than null,
 * so they can be looped over at once.
 */
namespace Jq.Game;

public class PlayerInfoItem
{
    public PackItem[] ItemList = [];
    public BuyBackPackItem[] BuyBackItemList = [];
    public ItemCdData[] ItemCdExpireList = [], ItemTypeCdExpireList = [];
    public uint Money, BindingMoney, Gold, EquipDrugItemTemplateId;
}

/// <summary>
/// A struct, so a local variable holds a copy: a new Cd must be written to the array element itself
/// to take effect there.
/// </summary>
public struct ItemCdData
{
    public uint ItemId;
    public long Cd;
    public uint ItemSubType;
}

public class PlayerInfoEquip
{
    public PackItem[] EquipList = [];
    public List<EquipSlotInfo> EquipSlotInfos = [];
    public uint MainWeaponId;
    public List<uint> SubWeaponIdList = [];
    public uint MainWeaponEnhanceId;
    public List<uint> SubWeaponEnhanceIdList = [];
}

/// <summary>
/// A class, so one object placed in both ItemList and EquipList is shared, and a change shows in
/// both.
/// </summary>
public class PackItem
{
    public int m_ItemID, m_ItemCount;
    public uint m_WarehouseType, m_ItemCategry, m_ItemType;
    public string? m_ItemName, m_ItemDesc, m_IconPath, m_ModelPath;
    public float m_ItemLoad;
    public uint m_RelatedID;
    public int m_EquipUUID;
    public uint m_OrderID;
    public int m_StackLimit, m_ItemTotalCount;
    public Dictionary<uint, float> m_ItemValueMap = [];
}

public class BluePrintItem
{
    public int m_ItemID;
    public bool m_IsUnocaked;
    public int m_Type, m_OrderID, m_Category;
}

public class ItemCountInfo
{
    public uint ItemId, Count;
}

public class LootItem
{
    public ulong Id;
    public uint ItemTemplateId, ItemCount;
    public double ExpireTime;
    public ulong OwnerId;
    public Vector3 Position;
    public uint Quality;
    /// <summary>
    /// Holds 0, which is no member of ItemType, until it is set.
    /// </summary>
    public ItemType Type;
    public bool IsHalf;
    public ulong ReleaserId;
    public DropItemType DropItemType;
}

public class BuyBackPackItem;

public class EquipSlotInfo;
