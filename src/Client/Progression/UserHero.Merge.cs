namespace common;

// Taking over what the server pushed, and handing it on to the hero's unit.
public partial class UserHero
{
    /// <summary>An equipment change during a cast or a gather waits for its end before it changes the animations.</summary>
    public bool IsChangeEquip;

    /// <summary>Keeps name and owner.</summary>
    public void Update(UserHero userHero)
    {
        (heroId, heroExp, level, hp) = (userHero.heroId, userHero.heroExp, userHero.level, userHero.hp);
        (hunger, thirst, dirty, state) = (userHero.hunger, userHero.thirst, userHero.dirty, userHero.state);
        // TODO UserHero.UpdateEquipMeshRenderer: redraw each changed position
        (equipSlot1, equipSlot1ItemId) = (userHero.equipSlot1, userHero.equipSlot1ItemId);
        (equipSlot2, equipSlot2ItemId) = (userHero.equipSlot2, userHero.equipSlot2ItemId);
        (equipSlot3, equipSlot3ItemId) = (userHero.equipSlot3, userHero.equipSlot3ItemId);
        (equipSlot4, equipSlot4ItemId) = (userHero.equipSlot4, userHero.equipSlot4ItemId);
        (equipSlot5, equipSlot5ItemId) = (userHero.equipSlot5, userHero.equipSlot5ItemId);
        (equipSlot6, equipSlot6ItemId) = (userHero.equipSlot6, userHero.equipSlot6ItemId);
        (equipSlot7, equipSlot8) = (userHero.equipSlot7, userHero.equipSlot8);
        UpdateEquipSlotList();
        // TODO UserHero.UpdateActionEquipId
        SyncHeroBuff();
    }

    /// <summary>Name, health and speed as the scene shows them.</summary>
    public void SyncHeroBuff()
    {
        var game = GameDataMgr.Instance;
        var unit = IsMine ? game.myPlayerUnit : game.GetUnit((ulong)userId) as PlayerUnit;
        if (unit == null || IsMine && heroId != game.myProfile?.mainHeroId) return;
        if (IsMine) unit.userHeroData = this;
        (unit.ClientData.Hp, unit.ClientData.MaxHp, unit.ClientData.Speed, unit.ClientData.Name) = (hp, hpMax, GetMoveSpeed(), name);
    }
}
