namespace common;

// Taking over what the server pushed, and handing it on to the hero's unit.
public partial class UserHero
{
    /// <summary>An equipment change during a cast or a gather waits for its end before it changes the animations.</summary>
    public bool IsChangeEquip;

    /// <summary>Keeps name, owner and time of birth.</summary>
    public void Update(UserHero userHero)
    {
        heroId = userHero.heroId;
        heroExp = userHero.heroExp;
        level = userHero.level;
        hp = userHero.hp;
        hunger = userHero.hunger;
        thirst = userHero.thirst;
        dirty = userHero.dirty;
        state = userHero.state;
        TakeEquipment(userHero);
        SyncHeroBuff();
    }

    void TakeEquipment(UserHero from)
    {
        // TODO UserHero.UpdateEquipMeshRenderer: redraw each worn position, from the old item to the new one
        (equipSlot1, equipSlot1ItemId) = (from.equipSlot1, from.equipSlot1ItemId);
        (equipSlot2, equipSlot2ItemId) = (from.equipSlot2, from.equipSlot2ItemId);
        (equipSlot3, equipSlot3ItemId) = (from.equipSlot3, from.equipSlot3ItemId);
        (equipSlot4, equipSlot4ItemId) = (from.equipSlot4, from.equipSlot4ItemId);
        (equipSlot5, equipSlot5ItemId) = (from.equipSlot5, from.equipSlot5ItemId);
        (equipSlot6, equipSlot6ItemId) = (from.equipSlot6, from.equipSlot6ItemId);
        equipSlot7 = from.equipSlot7;
        equipSlot8 = from.equipSlot8;
        UpdateEquipSlotList();
        // TODO UserHero.UpdateActionEquipId
    }

    /// <summary>Name, health and speed as the scene shows them. Of the player's own heroes only the main one has a unit.</summary>
    public void SyncHeroBuff()
    {
        if (Unit is not { } unit) return;
        if (IsMine)
        {
            if (heroId != GameDataMgr.Instance.myProfile?.mainHeroId) return;
            ((PlayerUnit)unit).userHeroData = this;
        }
        unit.ClientData.Hp = hp;
        unit.ClientData.MaxHp = hpMax;
        unit.ClientData.Speed = GetMoveSpeed();
        unit.ClientData.Name = name;
    }
}
