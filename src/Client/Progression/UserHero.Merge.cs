namespace common;

// Takes over a hero's record from the server, and passes it on to his unit.
public partial class UserHero
{
    /// <summary>Whether the hero's weapon has changed while he was casting or gathering. His animations change only when he has finished.</summary>
    public bool IsChangeEquip;

    /// <summary>Takes over everything but name, owner and time of birth.</summary>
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
        foreach (var pos in Worn)
        {
            UpdateEquipMeshRenderer(from.GetEquipSlotItemId(pos), GetEquipSlotItemId(pos), pos, (ulong)userId);
            SetEquipSlot(pos, from.GetEquipSlotId((int)pos), from.GetEquipSlotItemId(pos));
        }
        equipSlot7 = from.equipSlot7;
        equipSlot8 = from.equipSlot8;
        UpdateEquipSlotList();
        UpdateActionEquipId();
    }

    /// <summary>A copy of the record, as the server would send it.</summary>
    internal UserHero Copy() => ProtoBuf.Serializer.DeepClone(this);

    /// <summary>Gives the hero's unit his name, health and speed. Of the player's own heroes only the main one has a unit.</summary>
    public void SyncHeroBuff()
    {
        if (Unit is not { } unit) return;
        if (IsMine)
        {
            if (heroId != Data.myProfile?.mainHeroId) return;
            ((PlayerUnit)unit).userHeroData = this;
        }
        unit.ClientData.Hp = hp;
        unit.ClientData.MaxHp = hpMax;
        unit.ClientData.Speed = GetMoveSpeed();
        unit.ClientData.Name = name;
    }
}
