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

    /// <summary>The record as the server would send it.</summary>
    internal UserHero Copy() => ProtoBuf.Serializer.DeepClone(this);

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
