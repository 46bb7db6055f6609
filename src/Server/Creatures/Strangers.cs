namespace Nerrin.Server;

/// <summary>Enemies that look like players. Where a player is alone, his client controls them.</summary>
static class Strangers
{
    public static bool Is(EnemyConfig row) => row.EntityType == (int)Jq.Game.EntityType.Robot;

    /// <summary>
    /// The hero that the stranger looks like, dressed as "EquipList" says, which may also name his food. His clothes don't affect fights: there, only
    /// the values of his enemy row count.
    /// </summary>
    public static UserHero HeroOf(Creature creature)
    {
        var hero = new UserHero
        {
            heroId = (int)ConfigLoader.GetJobConfigByIndex(0).Id, userId = creature.Id, level = creature.Row.Level, hp = (int)creature.Hp,
        };
        foreach (var row in ItemCount.Parse(creature.Row.EquipList).Select(entry => ItemConfig.GetConfig((uint)entry.Item)).OfType<ItemConfig>().Where(row => Outfit.Fits((int)row.Id, (int)row.Type)))
            Outfit.Set(hero, (int)row.Type, new UserEquipment { itemId = (int)row.Id });
        return hero;
    }
}
