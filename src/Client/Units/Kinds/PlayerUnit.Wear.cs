using common;
using Mox.Network;
using response;
using static Mox.Manager.EQUIP_POS;

namespace Mox.Units;

// Wear in the fights that the client settles itself. It goes the way of the server's pushes, so that nobody else needs to know.
public partial class PlayerUnit
{
    public void OnAttackToReduceDurable(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill) Wear((int)skill.SelfDurableReduce, EQUIP_POS_WEAPON);
    }

    public void OnDefenceToReduceDurable(uint skillId)
    {
        if (SkillConfig.GetConfig(skillId) is { } skill)
            Wear((int)skill.TargetDurableReduce, EQUIP_POS_HAT, EQUIP_POS_CLOTHES, EQUIP_POS_TROUSERS, EQUIP_POS_SHOES);
    }

    void Wear(int loss, params EQUIP_POS[] positions)
    {
        if (!State.IsMe || userHeroData is not { } hero) return;
        var pushes = new ServerPushImpl();
        var broken = new EquipBrokenInfo { playerId = (long)Pid };
        var removed = new EquipmentRemoveResp();
        UserHero? after = null;
        foreach (var pos in positions)
        {
            if (EquipmentMgr.Instance.GetEquipById(hero.GetEquipSlotId((int)pos)) is not { } piece) continue;
            if (ItemConfig.GetConfig((uint)piece.itemId) is { Durable: false }) continue;
            if (piece.durability - loss is > 0 and var left)
            {
                pushes.OnReceiveEquipmentUpdate(new UserEquipment { equipId = piece.equipId, itemId = piece.itemId, durability = left });
                continue;
            }
            (after ??= hero.Copy()).SetEquipSlot(pos, 0, 0);
            broken.equipItemIdList.Add(piece.itemId);
            removed.equipIdList.Add(piece.equipId);
        }
        if (after == null) return;
        pushes.OnReceiveEquipmentPutonOrTakeoff(after);
        pushes.OnReceiveEquipmentBroken(broken);
        pushes.OnReceiveEquipmentRemove(removed);
    }
}
