namespace Mox.Manager;

/// <summary>The positions where a hero wears things.</summary>
public enum EQUIP_POS
{
    EQUIP_POS_HAT = 1,
    EQUIP_POS_CLOTHES,
    EQUIP_POS_TROUSERS,
    EQUIP_POS_SHOES,
    EQUIP_POS_BAG,
    EQUIP_POS_WEAPON,

    /// <summary>The second weapon.</summary>
    EQUIP_POS_FUSHOU,

    /// <summary>The food that the hero eats next. This position holds the id of an item; all others hold the id of a piece of equipment.</summary>
    EQUIP_POS_FOOD,
}

/// <summary>The values of a hero, with the numbers that the tables use for them.</summary>
public enum HeroAttrib
{
    HP = 1, MaxHp, MeleeAttack, RangAttack, MeleeDefense, RangeDefnse, EXP,
    Hunger, MaxHunger, Thirsty, MaxThirsty, MaxWeight, SpeedMove, Smelly,
}

/// <summary>Has no members, since a hero's record calculates his values itself.</summary>
public sealed class HeroAttrMgr : Singleton<HeroAttrMgr>;
