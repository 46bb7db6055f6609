using static Mox.Manager.EQUIP_POS;

namespace Mox.Game;

// Lists what the hero's page offers for a position. If "equipSortFun" is 1, the piece that he wears there comes first; if it is 0, it is sorted among the others.
public partial class PlayerItemManager
{
    /// <summary>The item type of supplies: what can be eaten, drunk or otherwise used up.</summary>
    internal const uint SupplyType = 2;

    const int AmongTheRest = 0, WornFirst = 1;

    /// <summary>The supplies in the bag, with one entry for each kind.</summary>
    public List<PackItem> GetAllCommonItemsForRolePanel(int equipSlot8ItemId, int equipSortFun)
    {
        if (equipSortFun is not (AmongTheRest or WornFirst)) return [];
        var first = equipSortFun == WornFirst ? equipSlot8ItemId : 0;
        var choices = commonItems.Where(entry => entry.m_ItemType == SupplyType && entry.m_ItemID != first).DistinctBy(entry => entry.m_ItemID).ToList();
        ResetDataOrder(choices);
        if (first > 0 && GetItem(first) is { } chosen) choices.Insert(0, chosen);
        return choices;
    }

    public List<UserEquipment> GetEquipmentsForRolePanel(int pos, int equipSortFun)
    {
        if (HeroMgr.Instance.RequireMainHero() is not { } hero || equipSortFun is not (AmongTheRest or WornFirst)) return [];
        const int Weapon = (int)EQUIP_POS_WEAPON, SecondWeapon = (int)EQUIP_POS_FUSHOU;
        var isWeapon = pos is Weapon or SecondWeapon;
        var wornId = hero.GetEquipSlotId(pos);
        var otherWeapon = isWeapon ? hero.GetEquipSlotId(Weapon + SecondWeapon - pos) : 0;

        var equipment = EquipmentMgr.Instance;
        var choices = equipItems.Select(entry => equipment.GetEquipById(entry.m_EquipUUID)).OfType<UserEquipment>()
            .Where(piece => piece.pos == (isWeapon ? Weapon : pos) && piece.equipId != otherWeapon && piece.equipId != wornId).ToList();
        var worn = wornId >= 1 ? equipment.GetEquipById(wornId) : null;
        if (worn != null && equipSortFun == AmongTheRest) choices.Add(worn);
        choices.Sort(EquipmentMgr.SortEquipment);
        if (worn != null && equipSortFun == WornFirst) choices.Insert(0, worn);
        return choices;
    }
}
