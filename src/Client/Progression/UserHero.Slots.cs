using static Mox.Manager.EQUIP_POS;

namespace common;

// What the hero wears. Each position has the id of a piece of equipment, and the id of the item that the piece is.
public partial class UserHero
{
    /// <summary>The positions that count for the hero's values and his look.</summary>
    static readonly EQUIP_POS[] Worn =
        [EQUIP_POS_HAT, EQUIP_POS_CLOTHES, EQUIP_POS_TROUSERS, EQUIP_POS_SHOES, EQUIP_POS_BAG, EQUIP_POS_WEAPON];

    readonly List<int> _equipSlotList = [];

    /// <summary>The ids of the pieces from hat to weapon; 0 where he wears nothing.</summary>
    public List<int> EquipSlotList
    {
        get
        {
            if (_equipSlotList.Count == 0) UpdateEquipSlotList();
            return _equipSlotList;
        }
    }

    public void UpdateEquipSlotList()
    {
        _equipSlotList.Clear();
        foreach (var pos in Worn) _equipSlotList.Add(GetEquipSlotId((int)pos));
    }

    public int GetEquipSlotId(int pos) => (EQUIP_POS)pos switch
    {
        EQUIP_POS_HAT => equipSlot1,
        EQUIP_POS_CLOTHES => equipSlot2,
        EQUIP_POS_TROUSERS => equipSlot3,
        EQUIP_POS_SHOES => equipSlot4,
        EQUIP_POS_BAG => equipSlot5,
        EQUIP_POS_WEAPON => equipSlot6,
        EQUIP_POS_FUSHOU => equipSlot7,
        EQUIP_POS_FOOD => equipSlot8,
        _ => 0,
    };

    /// <summary>The item at a position. For the second weapon it is 0, since the record doesn't say.</summary>
    public int GetEquipSlotItemId(EQUIP_POS pos) => pos switch
    {
        EQUIP_POS_HAT => equipSlot1ItemId,
        EQUIP_POS_CLOTHES => equipSlot2ItemId,
        EQUIP_POS_TROUSERS => equipSlot3ItemId,
        EQUIP_POS_SHOES => equipSlot4ItemId,
        EQUIP_POS_BAG => equipSlot5ItemId,
        EQUIP_POS_WEAPON => equipSlot6ItemId,
        EQUIP_POS_FOOD => equipSlot8,
        _ => 0,
    };

    internal void SetEquipSlot(EQUIP_POS pos, int equipId, int itemId)
    {
        switch (pos)
        {
            case EQUIP_POS_HAT: (equipSlot1, equipSlot1ItemId) = (equipId, itemId); break;
            case EQUIP_POS_CLOTHES: (equipSlot2, equipSlot2ItemId) = (equipId, itemId); break;
            case EQUIP_POS_TROUSERS: (equipSlot3, equipSlot3ItemId) = (equipId, itemId); break;
            case EQUIP_POS_SHOES: (equipSlot4, equipSlot4ItemId) = (equipId, itemId); break;
            case EQUIP_POS_BAG: (equipSlot5, equipSlot5ItemId) = (equipId, itemId); break;
            case EQUIP_POS_WEAPON: (equipSlot6, equipSlot6ItemId) = (equipId, itemId); break;
        }
    }

    public bool HasEquip(int itemId) =>
        itemId > 0 && (Array.Exists(Worn, pos => GetEquipSlotItemId(pos) == itemId) || Piece(EQUIP_POS_FUSHOU)?.itemId == itemId);

    /// <summary>The piece at a position. Null for other players' heroes, whose pieces this client doesn't know.</summary>
    response.UserEquipment? Piece(EQUIP_POS pos) => IsMine && GetEquipSlotId((int)pos) is > 0 and var id ? EquipmentMgr.Instance.GetEquipById(id) : null;

    /// <summary>The weapon's row in the equipment table; 0 with bare hands.</summary>
    internal uint WeaponId => EquipRowId(EQUIP_POS_WEAPON);

    uint EquipRowId(EQUIP_POS pos) => GetEquipSlotItemId(pos) is > 0 and var item ? ItemConfig.GetConfig((uint)item)?.RelatedId ?? 0 : 0;

    /// <summary>The sum of one column over the pieces at those positions. Things without an equipment row add nothing.</summary>
    float Sum(ReadOnlySpan<EQUIP_POS> positions, Func<EquipConfig, float> column)
    {
        var sum = 0f;
        foreach (var pos in positions)
            if ((IsMine ? Piece(pos)?.relatedId ?? 0 : EquipRowId(pos)) is not 0 and var id && EquipConfig.GetConfig(id) is { } row) sum += column(row);
        return sum;
    }
}
