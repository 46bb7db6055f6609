/*
 * Builds the list of feature objects that make up a running server, from two fixed groups. A
 * feature's place in its array fixes its place in the result, so moving a line here also moves the
 * moment at which its hooks run. A new feature that looks up table rows, as Casts does with
 * SkillConfig, belongs in the second group, since the first must also work where there are no
 * tables.
 */
namespace Nerrin.Server;

/// <summary>All features of the server, in the order in which their hooks are called.</summary>
static class Features
{
    /// <summary>
    /// Without a folder the result is the basic group alone; with one, the basic features still
    /// come first, so Logins leads and Equipment follows Buildings. A basic feature therefore can't
    /// count on one from the tables being there, while Deaths, for example, can rely on Places and
    /// Neighbors. Each call makes new objects, so two results share no feature.
    /// </summary>
    public static IEnumerable<Feature> For(GameRules rules) => rules.Folder == null ? Basic() : [.. Basic(), .. OfTables()];

    /// <summary>Features that know the world from <see cref="GameRules"/> alone, so that a test can make up a world for them.</summary>
    static Feature[] Basic() =>
    [
        new Logins(),
        new Notices(),
        new Heroes(),
        new Bags(),
        new Places(),
        new Moves(),
        new Neighbors(),
        new Energy(),
        new Marches(),
        new Pets(),
        new Buildings(),
    ];

    /// <summary>Features that read the tables themselves.</summary>
    static Feature[] OfTables() =>
    [
        new Equipment(),
        new FirstFood(),
        new Supplies(),
        new Needs(),
        new Bindings(),
        new Shares(),
        new Names(),
        new Refreshments(),
        new Recipes(),
        new Fights(),
        new Reports(),
        new Quarrels(),
        new Casts(),
        new Deaths(),
        new Draughts(),
        new Duels(),
        new ElbowRoom(),
        new Creatures(),
        new Ambushes(),
        new Hunts(),
        new Sieges(),
        new Onslaughts(),
        new PetCare(),
        new Expeditions(),
        new Vehicles(),
        new Bodies(),
        new RaidTimers(),
        new Explorations(),
        new Drawings(),
        new Clans(),
        new Friends(),
        new ClanApplications(),
        new ClanRewards(),
        new ClanRaids(),
        new Chats(),
        new Rankings(),
        new Queues(),
        new Furnishings(),
        new Visits(),
        new Chests(),
        new PlanBoxes(),
        new Workbenches(),
        new Rests(),
        new Spots(),
        new Resources(),
        new Gathering(),
        new Boxes(),
        new Meadows(),
        new Baskets(),
        new Loots(),
        new Gifts(),
        new PlannedDrops(),
        new Shelter(),
        new Shop(),
        new Counter(),
        new Payments(),
        new FirstWeek(),
        new Adverts(),
        new Guides(),
        new Quests(),
    ];
}
