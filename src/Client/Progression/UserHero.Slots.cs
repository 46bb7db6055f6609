namespace Mox.Manager
{
    /// <summary>Where a hero wears things. The eighth holds food, by its item id.</summary>
    public enum EQUIP_POS
    {
        EQUIP_POS_HAT = 1, EQUIP_POS_CLOTHES, EQUIP_POS_TROUSERS, EQUIP_POS_SHOES, EQUIP_POS_BAG, EQUIP_POS_WEAPON, EQUIP_POS_FUSHOU, EQUIP_POS_FOOD,
    }
}

namespace common
{
    using Mox.Manager;

    // What a hero wears: instance ids, and the items they are.
    public partial class UserHero
    {
        readonly List<int> _equipSlotList = [];

        /// <summary>The instances in the positions 1 to 6; 0 where nothing is.</summary>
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
            for (var pos = 1; pos <= 6; pos++) _equipSlotList.Add(GetEquipSlotId(pos));
        }

        public int GetEquipSlotId(int pos) => pos switch
        {
            1 => equipSlot1, 2 => equipSlot2, 3 => equipSlot3, 4 => equipSlot4, 5 => equipSlot5, 6 => equipSlot6, 7 => equipSlot7, 8 => equipSlot8, _ => 0,
        };

        /// <summary>The record holds no item for the second weapon.</summary>
        public int GetEquipSlotItemId(EQUIP_POS pos) => (int)pos switch
        {
            1 => equipSlot1ItemId, 2 => equipSlot2ItemId, 3 => equipSlot3ItemId, 4 => equipSlot4ItemId, 5 => equipSlot5ItemId, 6 => equipSlot6ItemId,
            8 => equipSlot8, _ => 0,
        };

        public bool HasEquip(int itemId)
        {
            if (itemId <= 0) return false;
            for (var pos = 1; pos <= 6; pos++) if (GetEquipSlotItemId((EQUIP_POS)pos) == itemId) return true;
            return false; // TODO EquipmentMgr.GetEquipById: the second weapon, equipSlot7
        }
    }
}
