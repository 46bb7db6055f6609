namespace response;

// What the client adds to the server's record: the place where the player holds the furniture, and values read from the tables and from the slots'
// texts.
public partial class UserFurniture
{
    public const int FURNITURE_POS_ROTATION_DEFAULT = -999;
    const int Unset = FURNITURE_POS_ROTATION_DEFAULT, Nothing = -1;

    int pendingX = Unset, pendingZ = Unset, pendingRotation = Unset;

    public string Name = "";
    /// <summary>When the furniture can be used again, as worked out by this client; 0 once the server has sent the time.</summary>
    public int nextStartTimeClient;

    public int tmpX { get => Filled(ref pendingX, x); set => pendingX = value; }
    public int tmpZ { get => Filled(ref pendingZ, z); set => pendingZ = value; }
    public int tmpRotation { get => Filled(ref pendingRotation, rotation); set => pendingRotation = value; }

    static int Filled(ref int pending, int stored) => pending = Or(pending, stored);
    static int Or(int pending, int stored) => pending == Unset ? stored : pending;

    public int GetCurrentRotation() => Or(pendingRotation, rotation);
    public bool NeedSave() => (Or(pendingX, x), Or(pendingZ, z), GetCurrentRotation()) != (x, z, rotation);
    public void CheckNeedSaveAndReset() => (x, z, rotation) = (tmpX, tmpZ, tmpRotation);
    public void Reset() => (tmpX, tmpZ, tmpRotation) = (x, z, rotation);

    /// <summary>Takes over a newer record, except for the furniture's numbers.</summary>
    public void Update(UserFurniture newer)
    {
        (itemId, level, x, z, rotation) = (newer.itemId, newer.level, newer.x, newer.z, newer.rotation);
        Reset();
        if (hp != newer.hp)
        {
            hp = newer.hp;
            EventConstants.MESSAGE_BUILDINGMENU_REFRESH_HP.Send(unitId);
        }
        (inItem1, inItem2, inItem3, inItem4, inItem5, outItem, beginTime, endTime, fuelBeginTime, fuelEndTime, isBeginCountDown, formulaId) = newer.Work;
        (nextStartTime, nextStartTimeClient, speedFormulaIds) = (newer.nextStartTime, 0, newer.speedFormulaIds);
    }

    internal (string, string, string, string, string, string, int, int, int, int, bool, int) Work =>
        (inItem1, inItem2, inItem3, inItem4, inItem5, outItem, beginTime, endTime, fuelBeginTime, fuelEndTime, isBeginCountDown, formulaId);

    internal ItemConfig? Item => ItemConfig.GetConfig((uint)itemId);
    internal FurnitureConfig? Row => Item is { } item ? FurnitureConfig.GetConfig(item.RelatedId) : null;

    public List<int> PlaceCond => [.. (Row?.PlaceCond ?? "").Split(';').Select(Number).Where(floor => floor != Nothing)];

    public float objRange => Row?.ObjRange ?? 1;
    public float opCircleDiameter => Row?.OpCircleDiameter ?? 1;
    public uint relatedId => Rows.Found(Item, itemId)?.RelatedId ?? 0;
    public uint totalWeight => FurnitureConfig.GetConfig(relatedId)?.Weight ?? 0;
    public uint currentWeight => FurnitureItemMgr.Instance.GetItemsLoadByFurnitureID(furnitureId);

    public int m_FirstItemID => Slot(inItem1).Item;
    public int m_FirstItemCount => Slot(inItem1).Count;
    public int m_SecondItemID => Slot(inItem2).Item;
    public int m_SecondItemCount => Slot(inItem2).Count;
    public int m_ThirdItemID => Slot(inItem3).Item;
    public int m_ThirdItemCount => Slot(inItem3).Count;
    public int m_FourthItemID => Slot(inItem4).Item;
    public int m_FourthItemCount => Slot(inItem4).Count;
    public int m_FifthItemID => Slot(inItem5).Item;
    public int m_FifthItemCount => Slot(inItem5).Count;
    public int m_ProductItemID => Slot(outItem).Item;
    public int m_ProductItemCount => Slot(outItem).Count;

    /// <summary>The contents of the five slots for materials and the one for the product; -1 twice for an empty one.</summary>
    internal (int Item, int Count)[] Slots => [Slot(inItem1), Slot(inItem2), Slot(inItem3), Slot(inItem4), Slot(inItem5), Slot(outItem)];

    static (int Item, int Count) Slot(string? text) => text?.Split(',') is [var item, var count] ? (Number(item), Number(count)) : (Nothing, Nothing);
    static int Number(string text) => int.TryParse(text, CultureInfo.InvariantCulture, out var number) ? number : Nothing;
}

public partial class UserFurnitureOpt
{
    public int nextStartTimeClient;
}
