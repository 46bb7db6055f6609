namespace Mox.Units;

// Wears out weapons and armour in fights that this client resolves itself. It reports the wear as if the server had sent it.
public partial class PlayerUnit
{
    public void OnAttackToReduceDurable(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill) Wear(BlowCost.OfAttacker(skill));
    }

    public void OnDefenceToReduceDurable(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill) Wear(BlowCost.OfVictim(skill));
    }

    void Wear(BlowCost cost)
    {
        if (!State.IsMe || userHeroData is not { } hero) return;
        var pushes = new ServerPushImpl();
        var broken = new EquipBrokenInfo { playerId = (long)Pid };
        var removed = new EquipmentRemoveResp();
        UserHero? after = null;
        for (var pos = cost.From; pos <= cost.To; pos++)
        {
            if (EquipmentMgr.Instance.GetEquipById(hero.GetEquipSlotId(pos)) is not { } piece || !BlowCost.Wears(piece.itemId)) continue;
            if (piece.durability - cost.Loss is > 0 and var left)
            {
                pushes.OnReceiveEquipmentUpdate(new UserEquipment { equipId = piece.equipId, itemId = piece.itemId, durability = left });
                continue;
            }
            (after ??= hero.Copy()).SetEquipSlot((EQUIP_POS)pos, 0, 0);
            broken.equipItemIdList.Add(piece.itemId);
            removed.equipIdList.Add(piece.equipId);
        }
        if (after == null) return;
        pushes.OnReceiveEquipmentPutonOrTakeoff(after);
        pushes.OnReceiveEquipmentBroken(broken);
        pushes.OnReceiveEquipmentRemove(removed);
    }
}
