namespace Nerrin.Server;

/// <summary>The slots in a hero's record for what he wears and eats. The first seven hold a piece of equipment; the last names a kind of food in the bag.</summary>
static class Outfit
{
    public const int Hat = 1, Shoes = 4, Weapon = 6, SecondWeapon = 7, Food = 8;

    /// <summary>The durability of a piece that has no row in the equipment table.</summary>
    const int DefaultDurability = 100;

    public static int At(UserHero hero, int position) => position switch
    {
        1 => hero.equipSlot1, 2 => hero.equipSlot2, 3 => hero.equipSlot3, 4 => hero.equipSlot4,
        5 => hero.equipSlot5, 6 => hero.equipSlot6, 7 => hero.equipSlot7, 8 => hero.equipSlot8,
        _ => 0,
    };

    public static void Set(UserHero hero, int position, UserEquipment? piece)
    {
        var held = (piece?.equipId ?? 0, piece?.itemId ?? 0);
        switch (position)
        {
            case 1: (hero.equipSlot1, hero.equipSlot1ItemId) = held; break;
            case 2: (hero.equipSlot2, hero.equipSlot2ItemId) = held; break;
            case 3: (hero.equipSlot3, hero.equipSlot3ItemId) = held; break;
            case 4: (hero.equipSlot4, hero.equipSlot4ItemId) = held; break;
            case 5: (hero.equipSlot5, hero.equipSlot5ItemId) = held; break;
            case 6: (hero.equipSlot6, hero.equipSlot6ItemId) = held; break;
            case 7: hero.equipSlot7 = held.Item1; break;
        }
    }

    /// <summary>The slot in which the hero wears the piece; 0 if he doesn't.</summary>
    public static int PositionOf(UserHero hero, UserEquipment piece) =>
        Enumerable.Range(Hat, SecondWeapon).FirstOrDefault(position => At(hero, position) == piece.equipId);

    public static bool Fits(int item, int position) =>
        ItemConfig.GetConfig((uint)item) is { Categry: Bags.EquipmentCategory } row && row.Type == (position == SecondWeapon ? Weapon : position);

    /// <summary>The sum of one column of the equipment table over everything that the hero is wearing, except the second weapon.</summary>
    public static int Sum(UserHero hero, Func<EquipConfig, int> column) => Worn(hero).Sum(column);

    public static float Sum(UserHero hero, Func<EquipConfig, float> column) => Worn(hero).Sum(column);

    static IEnumerable<EquipConfig> Worn(UserHero hero) =>
        new[] { hero.equipSlot1ItemId, hero.equipSlot2ItemId, hero.equipSlot3ItemId, hero.equipSlot4ItemId, hero.equipSlot5ItemId, hero.equipSlot6ItemId }
            .Select(Row).OfType<EquipConfig>();

    public static EquipConfig? Row(int item) => ItemConfig.GetConfig((uint)item) is { } row ? EquipConfig.GetConfig(row.RelatedId) : null;

    public static int Durability(int item) => (int?)Row(item)?.Durable ?? DefaultDurability;
}
