using static Mox.Manager.EQUIP_POS;

namespace Mox.Manager;

// Marks an empty position with a dot when the bag holds something for it. The settings keep a flag for each position: 1 with a dot, 0 without.
public partial class EquipmentMgr
{
    const int AnyPosition = -1, FirstPosition = (int)EQUIP_POS_HAT, LastPosition = (int)EQUIP_POS_FOOD;

    readonly Dictionary<int, int> _canShowTip = [];

    /// <param name="pos">The position; −1 asks whether any position has a dot.</param>
    public int CanShowTip(int pos) => pos == AnyPosition ? (_canShowTip.ContainsValue(1) ? 1 : 0) : _canShowTip.GetValueOrDefault(pos);

    /// <summary>Removes the dot, since the player has seen it. The next change of equipment may bring it back.</summary>
    public void OnEquipSlotClick(int pos)
    {
        Keep(pos, 0);
        EventConstants.MESSAGE_HERO_EQUIP_CAN_EQUIO_STATE_UPDATE.Send();
    }

    /// <param name="isLogin">Whether to use the saved flags, if there are any.</param>
    public void CheckEquipTip(bool isLogin)
    {
        if (isLogin && LoadTips()) return;
        var changed = false;
        for (var pos = FirstPosition; pos <= LastPosition; pos++)
        {
            var flag = CheckCanShowTipByPos(pos);
            if (_canShowTip.TryGetValue(pos, out var before) && before == flag) continue;
            Keep(pos, flag);
            changed = true;
        }
        if (changed) EventConstants.MESSAGE_HERO_EQUIP_CAN_EQUIO_STATE_UPDATE.Send();
    }

    public int CheckCanShowTipByPos(int pos)
    {
        if (HeroMgr.Instance.RequireMainHero() is not { } hero || hero.GetEquipSlotId(pos) != 0) return 0;
        var bag = PlayerItemManager.Instance;
        var fitting = pos == (int)EQUIP_POS_FUSHOU ? (int)EQUIP_POS_WEAPON : pos;
        var hasSomething = pos == (int)EQUIP_POS_FOOD
            ? bag.CommonItems.Exists(entry => entry is { m_ItemType: PlayerItemManager.SupplyType, m_ItemTotalCount: > 0 })
            : bag.EquipItems.Exists(entry => entry.m_ItemType == fitting);
        return hasSomething ? 1 : 0;
    }

    /// <summary>Loads the saved flags. Only changes are saved, and every position starts with a dot, so a missing flag means 1.</summary>
    bool LoadTips()
    {
        var anyStored = false;
        for (var pos = FirstPosition; pos <= LastPosition; pos++)
        {
            anyStored |= Prefs.HasKey(TipKey(pos));
            _canShowTip[pos] = Prefs.GetInt(TipKey(pos), 1);
        }
        return anyStored;
    }

    void Keep(int pos, int flag) => Prefs.SetInt(TipKey(pos), _canShowTip[pos] = flag);

    static string TipKey(int pos) => $"equiptip{Data.myId}_{pos}";
}
