namespace Mox.Manager;

// Puts equipment on and takes it off. The server doesn't answer these requests, but sends the changed hero.
public partial class HeroMgr
{
    const uint EquipmentCategory = 2, WeaponType = 6;
    const uint PlainIdleAction = 1001;

    public void PutonEquipment(int heroId, int pos, int equipId, int itemSource, int optType) =>
        SendPutonEquipment(heroId, pos, equipId, itemSource, optType);

    public void TakeoffEquipment(int heroId, int pos, int equipId) => SendTakeoffEquipment(heroId, pos, equipId);

    public void SwapEquipment(int heroId, int equipId) =>
        Data.SendData(new EquipReq { heroId = heroId, equipmentId = equipId }, ClientRequestId.SWAP_EQUIPMENT);

    void SendPutonEquipment(int heroId, int pos, int equipId, int itemSource, int optType)
    {
        var piece = pos is >= 1 and < (int)EQUIP_POS.EQUIP_POS_FOOD ? EquipmentMgr.Instance.GetEquipById(equipId) : null;
        if (piece != null && ItemConfig.GetConfig((uint)piece.itemId) is { UseAudios: { Length: > 0 } sound }) AudioManager.Instance.PlayPlayerAudio(sound);
        var request = new EquipReq { heroId = heroId, position = pos, equipmentId = equipId, itemSource = itemSource, optType = optType };
        Data.SendData(request, ClientRequestId.PUTON_EQUIPMENT);
    }

    void SendTakeoffEquipment(int heroId, int pos, int equipId) =>
        Data.SendData(new EquipReq { heroId = heroId, position = pos, equipmentId = equipId }, ClientRequestId.TAKEOFF_EQUIPMENT);

    public void HandleEquipmentPutonOrTakeoff(UserHero? rec)
    {
        if (rec == null || Stored(rec) is not { } stored) return;
        var isDressed = Enumerable.Range((int)EQUIP_POS.EQUIP_POS_HAT, 4).Any(slot => rec.GetEquipSlotId(slot) is not 0 and var worn && worn != stored.GetEquipSlotId(slot));
        stored.Update(rec);
        if (!IsOwn(rec)) return;
        if (isDressed) RemarkWhenSeen(ChatConfig.DRESS_UP);
        NoteStrength();
        EventConstants.MESSAGE_HERO_EQUIP_UPDATE.Send(stored.heroId);
        EquipmentMgr.Instance.CheckEquipTip(false);
        Data.myPlayerUnit?.ChangeIdleActionAnim(PlainIdleAction);
        stored.ResetWeaponMeshRender(Data.myId, false);
    }

    const uint WeaponBreaks = 53300404, ClothesTear = 53300405;

    /// <summary>Shows that a unit's equipment has broken, with one sound for weapons and one for clothes, however many pieces there are.</summary>
    public void HandleEquipmentBroken(EquipBrokenInfo info)
    {
        if (Data.playerUnits.GetUnit((ulong)info.playerId) is not BaseUnit { CanUseRes: true } unit) return;
        bool weapon = false, tool = false, clothes = false;
        foreach (var id in info.equipItemIdList)
        {
            if (ItemConfig.GetConfig((uint)id) is not { Categry: EquipmentCategory } item) continue;
            if (item.Type == WeaponType) (weapon, tool) = (true, tool || IsTool(id));
            else clothes = true;
        }
        if (weapon) EffectMgr.Instance.PlayEffectsForUnit(unit, WeaponBreaks, unit.LocalPosition, true, 0, 0);
        if (clothes) EffectMgr.Instance.PlayEffectsForUnit(unit, ClothesTear, unit.LocalPosition, true, 0, 0);
        if (weapon) AudioManager.Instance.PlayPlaced(tool ? CommonAudioConstants.TOOLS_BREAK : CommonAudioConstants.OTHER_WEAPON_BREAK, unit.PlayerObj);
        if (!clothes) return;
        AudioManager.Instance.PlayPlaced(CommonAudioConstants.OTHER_CLOTHES_BREAK, unit.PlayerObj);
        AudioManager.Instance.PlayPlayerAudio(CommonAudioConstants.PLAYER_CLOTHES_BREAK, unit.PlayerObj);
    }

    /// <summary>Whether some resource can only be gathered with that item.</summary>
    public static bool IsTool(int item) => GatherConfig.All.Any(row => GatherCondition.Of(row) is { Kind: GatherCondition.Tool } need && need.Ids.Contains(item));
}
