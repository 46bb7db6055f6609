namespace Mox.Manager;

/// <summary>Where a hero wears things.</summary>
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

    /// <summary>Holds the id of an item, where all others hold the id of an instance.</summary>
    EQUIP_POS_FOOD,
}

/// <summary>The values of a hero, as tables number them.</summary>
public enum HeroAttrib
{
    HP = 1, MaxHp, MeleeAttack, RangAttack, MeleeDefense, RangeDefnse, EXP,
    Hunger, MaxHunger, Thirsty, MaxThirsty, MaxWeight, SpeedMove, Smelly,
}

/// <summary>Keeps nothing: a hero's record works out his values itself.</summary>
public sealed class HeroAttrMgr : Singleton<HeroAttrMgr>;
